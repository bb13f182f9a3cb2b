#pragma once

#include "Game/Base/Names.h"
#include "UI/Windows/HudWindow.h"

// Covers the moment before an advertisement, and goes by itself if none comes. Its layer must be OverStandard, which
// keeps it above the mission windows.
class WaitingWindow final : public Halvern::UI::HudWindow {
public:
    float hideAfter = 3; // Seconds of game time.

protected:
    void OnShown() override;
    void OnWillHide() override;

private:
    void GiveUp() { Hide(); }
};
