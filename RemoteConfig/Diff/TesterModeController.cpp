/*
 * Keeps one flag in the engine's preferences as 1 or 0, with no copy in memory; a stored number
 * other than 1 reads as off.
 */
#include "RemoteConfig/Diff/TesterModeController.h"

#include "Engine/Store/Preferences.h"

namespace Halvern::WebConfigurator {

static constexpr const char* TesterModeKey = "remoteConfigTesterMode";

bool TesterModeController::IsTesterModeEnabled()
{
    return Engine::Preferences::GetInt(TesterModeKey) == 1;
}

void TesterModeController::SetIsTesterModeEnabled(bool value)
{
    Engine::Preferences::SetInt(TesterModeKey, value ? 1 : 0);
}

} // namespace Halvern::WebConfigurator
