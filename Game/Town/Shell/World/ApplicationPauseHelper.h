#pragma once

#include "Game/Base/Names.h"

// Joins "paused" and "another program has the focus" into one state.
class ApplicationPauseHelper final : public Component {
public:
    static bool& IsApplicationPaused();
    static Event<bool>& ApplicationPausedEvent();

    void OnApplicationPause(bool isPaused) override { SetPauseState(isPaused); }
    void OnApplicationFocus(bool hasFocus) override { SetPauseState(!hasFocus); }

private:
    static void SetPauseState(bool isPaused);
};
