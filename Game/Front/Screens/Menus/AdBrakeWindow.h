#pragma once

#include "Engine/Base/Hold.h"
#include "Game/Base/Names.h"
#include "UI/Windows/HudWindow.h"

namespace Halvern::UI {
class Label;
}

// For five seconds before a forced advertisement, offers money for watching a video instead. Each break, watched or
// not, makes the next offer larger.
class AdBrakeWindow final : public Halvern::UI::HudWindow {
public:
    Ref<Halvern::UI::Label> timerLabel;
    Ref<Halvern::UI::Label> earningsLabel; // Its first parameter is the offer.
    bool changeTimeScale = true;           // The game stands still while it shows.

    // From TryShow until the offer is paid or has run out.
    static bool& IsAdShowing();
    // Money on top of three default rewards. Stored.
    static int AdBreakRewardBonus();
    static void SetAdBreakRewardBonus(int value);

    void TryShow(); // While it shows, its countdown begins anew.
    // The countdown waits for the video's end.
    void EarningsButton();
    void GrantingsReward();

    void OnUpdate() override;

protected:
    void OnWillShow() override;
    void OnWillHide() override;

private:
    static constexpr float FullTimer = 6;

    void HearOfVideo(bool wasWatched);
    void ShowOffer();
    void EndBreak();

    float timer = FullTimer; // Seconds of real time.
    bool isOver = false;
    bool isVideoAsked = false;
    Engine::Hold time;
};
