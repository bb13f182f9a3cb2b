#include "Engine/Application/Application.h"
#include "Engine/Bridge/Bridge.h"
#include "Engine/StandIns/StandInScreen.h"
#include "Engine/Types/Types.h"

#include <map>
#include <memory>
#include <string>

// What the application is to a phone: the activity on its screen, and the packages beside it. A desktop has none, so it
// looks like a fresh phone on which this application was installed by hand.
namespace Engine {
namespace {

using Bridge::Arguments;
using Bridge::Object;

std::shared_ptr<Object> MakePackageManager()
{
    const auto none = [](Arguments) { return Bridge::Value(); };
    return std::make_shared<Object>("android.content.pm.PackageManager",
        std::map<std::string, Object::Method>{
            {"getLaunchIntentForPackage", none}, // Of an installed package.
            {"getInstallerPackageName", none},   // The store that a package came from.
        });
}

// Another program's screen, which an intent names.
Bridge::Value Start(Arguments arguments)
{
    const auto intent = Bridge::ToObject(Bridge::Argument(arguments, 0));
    StandInScreen::Show({.title = Bridge::ToText(intent->Call("toString"))});
    return {};
}

std::shared_ptr<Object> MakeActivity()
{
    return std::make_shared<Object>("com.vantor.player.VantorPlayerActivity",
        std::map<std::string, Object::Method>{
            {"getPackageName", [](Arguments) { return Application::Identifier(); }},
            {"getPackageManager", [](Arguments) { return MakePackageManager(); }}, {"startActivity", Start},
            {"getIntentExtras", [](Arguments) { return Bridge::Value(); }}, // What a notification was opened with.
        });
}

struct VantorPlayerStandIn final : Object {
    VantorPlayerStandIn()
        : Object("com.vantor.player.VantorPlayer", {{"currentActivity", [](Arguments) { return MakeActivity(); }}})
    {
    }
};

} // namespace

void DescribeActivityStandIn(Types& types)
{
    types.Add<VantorPlayerStandIn>("com.vantor.player.VantorPlayer").Base<Object>();
}

} // namespace Engine
