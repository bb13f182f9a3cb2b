/*
 * Decides whether a promoted game is missing from the device, by asking the package manager and
 * then a list of games added by hand.
 */
#include "CrossPromo/Android/AdFilterAndroid.h"

#include "Core/Logging/Log.h"
#include "CrossPromo/Android/AndroidPackages.h"
#include "Engine/Types/Types.h"

#include <algorithm>

namespace Halvern::CrossPromo {

bool AdFilterAndroid::IsTargetAppNotInstalled(const AdFilterArgs& arguments)
{
    try {
        // The list is searched when the device lacks the game; a match there makes it count as
        // installed.
        return !AndroidPackages::IsInstalled(arguments.bundleId)
            && std::ranges::find(additionalFilter, arguments) == additionalFilter.end();
    } catch (const std::exception& problem) {
        Log::WarningFormat("Caught exception in {0} while attempting to check if an app is installed! Exception {1}",
            "AdFilterAndroid", problem.what());
        // Reached before the list is searched if the package manager throws, so a listed game then
        // counts as not installed too.
        return true;
    }
}

void DescribeAdFilterAndroid(Engine::Types& types)
{
    types.Add<AdFilterAndroid>("Halvern.CrossPromo.Android.AdFilterAndroid").Base<IAdFilter>();
}

} // namespace Halvern::CrossPromo
