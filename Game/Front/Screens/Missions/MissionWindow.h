#pragma once

#include "Game/Front/Screens/Missions/MissionPages.h"
#include "UI/Windows/FreeWindow.h"

class Window_Confetti;
namespace Halvern::Effects {
class Effect;
}

// Describes the mission that has just begun. It can also sum one up and pay for it, in place of the results page.
class MissionWindow final : public Halvern::UI::FreeWindow, public Halvern::UI::IBackRequestHandler {
public:
    static float& RewardMultiplier();
    static float GetMissionReward(float multiplier)
    {
        return MissionPages::MoneyReward(multiplier, RewardMultiplier());
    }
    static int GetDiamondReward() { return MissionPages::DiamondReward(); }
    // For a button of the game scene, which cannot name the world's mission controller.
    static void ShowHideMission();

    void ShowCurrentMission(const MissionDetails* details);
    void ShowMissionSummary(bool won);
    void ButtonNormal();
    void ButtonVideoAd();
    void AddVideoReward();
    // The summary stays.
    void VideoAdCancelOrFail() { }
    void ProcessBackRequest() override;

    Ref<Picture> missionIcon;
    Ref<Halvern::UI::Label> descriptionLabel;
    Ref<Halvern::UI::Label> winTextLabel; // Tells of a loss too.
    Ref<Halvern::UI::Label> failTextLabel;
    float missionRewardVideoMultiplier = 3;
    Ref<SceneObject> okButton;
    Ref<SceneObject> getRewardButton;
    Ref<SceneObject> getRewardVideoMultiplierButton;
    Ref<Halvern::Effects::Effect> getRewardButtonAnim;
    MissionPages::Labels normalRewardLabel;
    MissionPages::Labels videoMultiplierRewardLabel;
    Ref<Halvern::UI::Label> normalDiamondLabel;
    Ref<Halvern::UI::Label> videoDiamondLabel;
    Ref<Window_Confetti> winConfetti;
    Ref<SceneObject> tutorialHand;
    Ref<SceneObject> videoFreeContainer; // Tells that the video button needs a video.

protected:
    void Initialize() override;
    void OnWillShow() override;
    void OnShown() override;

private:
    void Clear();
    void ShowIcon(const MissionDetails* details) const;
    void OfferRewardButton();
    // False when it is paid already, or not by this window.
    bool Pay(float multiplier, int diamondFactor);

    bool paysForMission = false; // It shows a summary.
    MissionPages::RewardVideo video;
    RoutineHandle rewardButtonDelay;
};
