#pragma once

#include "Engine/Base/Hold.h"
#include "Game/Base/Names.h"
#include "UI/Windows/HudWindow.h"

// Asks the player, between missions, to rate the game. The game stands still while it shows.
class RateMeWindow final : public Halvern::UI::HudWindow, public Halvern::UI::IBackRequestHandler {
public:
    // Remote values can change these three; -1 for a number means never.
    bool ENABLE_RATE_ME = true;
    int FIRST_RATE_ME_POPUP_ATTEMPT = 3;    // A mission's number.
    int RATE_ME_POPUP_ATTEMPT_INTERVAL = 5; // Missions; 0: only the first time.
    bool blockRateMeWindow = false;

    // Both are stored.
    static bool Rated();
    static bool ForceShowRateMeWindow();

    // Once it has said yes, it says so until the window has been shown.
    bool CanShowRateMeWindow() const;
    void IniRateMeWindow();
    void ButtonRate();
    void ButtonLater() { Hide(); }
    void ProcessBackRequest() override { ButtonLater(); }

protected:
    void Initialize() override;
    void OnWillShow() override;
    void OnShown() override;
    void OnHidden() override;

private:
    bool IsDueAt(int mission) const;

    Engine::Hold time;
};
