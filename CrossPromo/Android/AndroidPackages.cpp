/*
 * Asks Android's package manager about other apps and about the store that installed this one,
 * through the bridge to Java and starting from the player's current activity.
 */
#include "CrossPromo/Android/AndroidPackages.h"

#include "Engine/Application/Application.h"
#include "Engine/Bridge/Bridge.h"

namespace Halvern::CrossPromo::AndroidPackages {
namespace {

namespace Bridge = Engine::Bridge;

std::shared_ptr<Bridge::Object> PackageManager()
{
    const auto activity = Bridge::ToObject(Bridge::Class("com.vantor.player.VantorPlayer")->Call("currentActivity"));
    return Bridge::ToObject(activity->Call("getPackageManager"));
}

} // namespace

bool IsInstalled(const std::string& bundleId)
{
    // Android returns null for a package that is absent, but also for one without an activity to
    // launch or one hidden from this app. A null arrives here as monostate.
    const Bridge::Value intent = PackageManager()->Call("getLaunchIntentForPackage", bundleId);
    return !std::holds_alternative<std::monostate>(intent);
}

std::string InstallerOfThisApplication()
{
    return Bridge::ToText(PackageManager()->Call("getInstallerPackageName", Engine::Application::Identifier()));
}

} // namespace Halvern::CrossPromo::AndroidPackages
