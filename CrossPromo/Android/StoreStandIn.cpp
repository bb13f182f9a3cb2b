#include "Core/Logging/Log.h"
#include "Engine/Bridge/Bridge.h"
#include "Engine/Types/Types.h"

#include <functional>
#include <string>

namespace Halvern::CrossPromo {
namespace {

using Engine::Bridge::Argument;
using Engine::Bridge::Arguments;
using Engine::Bridge::Object;
using Engine::Bridge::ToText;

// In place of the plug-in that opens a phone's stores and apps: says what would be seen there, and opens nothing.
struct StoreStandIn final : Object {
    StoreStandIn()
        : Object("com.thornlake.crosspromotion.Store",
              {{"Open", &Tell<1>}, {"OpenDeeplinkWithIntent", &Tell<1>}, {"OpenAppDirectly", &Tell<0>}})
    {
    }

private:
    template<std::size_t Place>
    static Engine::Bridge::Value Tell(Arguments arguments)
    {
        Log::InfoFormat("[CP] A phone would open {0} now.", ToText(Argument(arguments, Place)));
        return {};
    }
};

} // namespace

void DescribeStoreStandIn(Engine::Types& types)
{
    types.Add<StoreStandIn>("com.thornlake.crosspromotion.Store").Base<Object>();
}

} // namespace Halvern::CrossPromo
