#pragma once

#include "Engine/Base/Task.h"

namespace Halvern::TesterGUI {

enum class RemoteFlagState { Unspecified = 0, Enabled = 1, Disabled = 2 };

// Asks the remote configuration whether the console may be used. Once it has answered, the answer stays.
class FirebaseRemoteEnableCheck : public Engine::TaskOwner {
public:
    Engine::Task<RemoteFlagState> CheckIfRemoteDisabled();

private:
    bool didCheck = false;
    RemoteFlagState remoteValue = RemoteFlagState::Unspecified;
};

} // namespace Halvern::TesterGUI
