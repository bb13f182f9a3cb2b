#pragma once

#include "Engine/Base/Hold.h"
#include "Game/Front/Screens/Missions/MissionPages.h"
#include "UI/Windows/HudWindow.h"

class VideoMultiplierAnimationBase;
class Window_Confetti;

// The page at the end of a mission, won or lost. It pays once: plainly, or more for a video.
class ResultsWindow final : public Halvern::UI::HudWindow, public Halvern::UI::IBackRequestHandler {
public:
    static bool IsShown();

    static float GetMissionReward(float multiplier) { return MissionPages::MoneyReward(multiplier); }
    // What so many levels of turbo cost.
    static float GetBonusMissionReward(int lvl);
    static int GetDiamondReward() { return MissionPages::DiamondReward(); }
    static std::string GetSummaryText(bool missionCompleted) { return MissionPages::SummaryText(missionCompleted); }

    // Ignored while an outcome is pending.
    void ShowResultPage(bool won);
    void ButtonNormal();
    void ButtonVideoAd();
    void AddVideoReward();
    // The page stays.
    void VideoAdCancelOrFail() { }
    void ProcessBackRequest() override { ButtonNormal(); }

    void OnUpdate() override;

    // Each of the single references may be none.
    Ref<Window_Confetti> winParticles;
    Ref<SceneObject> winContainer;
    Ref<SceneObject> failContainer;
    std::vector<Ref<SceneObject>> winElements;
    std::vector<Ref<SceneObject>> failElements;
    Ref<Halvern::UI::Label> summaryTextLabel;
    Ref<Halvern::UI::Label> failTextLabel;
    Ref<Halvern::UI::Label> missionTimeLabel;
    Ref<Halvern::UI::Label> bonusRewardLabel; // Diamonds that the vehicle titles pay for every page.
    Ref<Halvern::UI::Label> normalDiamondLabel;
    Ref<Halvern::UI::Label> videoDiamondLabel;
    MissionPages::Labels normalRewardLabels;
    MissionPages::Labels videoMultiplierRewardLabels;
    Ref<SceneObject> getVideoRewardButton;
    Ref<SceneObject> getRewardButton;
    std::vector<Ref<SceneObject>> offer; // Gives way to the payment.
    Ref<SceneObject> payment;
    Ref<Halvern::UI::Label> paymentLabel;
    Ref<SceneObject> tutorialHand;
    Ref<SceneObject> videoIcon;
    Ref<SceneObject> freeRewardKey; // On while the video button is the only one, and so the main button.
    Ref<VideoMultiplierAnimationBase> videoMultiplierAnimation;
    Ref<SceneObject> racePicture; // Takes its place after a race.
    Ref<Picture> missionIcon;
    float missionRewardVideoMultiplier = 3; // A needle overwrites it.

protected:
    void Initialize() override;
    void OnShown() override;
    void OnWillHide() override;
    void OnHidden() override;

private:
    void PayTitleBonus() const;
    void OfferButtons();
    void ShowOutcome() const;
    void ShowMissionTime() const;
    float NormalReward() const;
    float VideoReward() const;
    enum class Reward { Plain, Video };

    // The page stays until the wallet on it has counted the money. False when it is paid already.
    bool Pay(Reward reward);
    void LeaveAfter(Reward reward);

    MissionPages::RewardVideo video;
    bool isBonusMission = false;
    RoutineHandle collectButtonDelay;
    Engine::Hold pause;
};
