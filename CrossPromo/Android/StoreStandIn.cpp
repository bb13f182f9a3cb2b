#include "Engine/Bridge/Bridge.h"
#include "Engine/StandIns/StandInScreen.h"
#include "Engine/Types/Types.h"

#include <string>

namespace Halvern::CrossPromo {
namespace {

using Engine::Bridge::Argument;
using Engine::Bridge::Arguments;
using Engine::Bridge::Object;

// In place of the plug-in that opens a phone's stores and apps: says what would be seen there, and opens nothing.
struct StoreStandIn final : Object {
    StoreStandIn()
        : Object("com.thornlake.crosspromotion.Store",
              {{"Open", [](Arguments arguments) { return Tell("A phone would now open its store at", arguments, 1); }},
                  {"OpenDeeplinkWithIntent",
                      [](Arguments arguments) { return Tell("A phone would now open", arguments, 1); }},
                  {"OpenAppDirectly",
                      [](Arguments arguments) { return Tell("A phone would now start the app", arguments, 0); }}})
    {
    }

private:
    // Static because the lambdas that call it capture nothing. place counts from zero: the first
    // two methods show their second argument, OpenAppDirectly its first.
    static Engine::Bridge::Value Tell(const char* what, Arguments arguments, std::size_t place)
    {
        Engine::StandInScreen::Show(
            {.title = what, .text = ToText(Argument(arguments, place)), .buttons = {"Back to the game"}});
        return {};
    }
};

} // namespace

void DescribeStoreStandIn(Engine::Types& types)
{
    types.Add<StoreStandIn>("com.thornlake.crosspromotion.Store").Base<Object>();
}

} // namespace Halvern::CrossPromo
