#pragma once

#include "Game/Base/Names.h"
#include "Game/Base/TutorialStep.h"
#include "Game/Front/Screens/Upgrades/WindowWithUpgrades.h"
#include "Game/Front/Screens/Widgets/RunningAmount.h"

#include <string>

class EffectWrapper;
namespace Halvern::Effects {
class Effect;
}
namespace Halvern::UI {
class Label;
}

// What lies over the running game. In every frame it chooses the controls that fit the player's situation; in a world
// without missions none is held back for a later one. Each of its references may be none.
class GameplayWindow final : public WindowWithUpgrades, public ITutorialStepReceiver {
public:
    // Stored: the hands that point at the get-out button and at the missions button have served.
    static bool TutorialHandMovingOutVehicleButtonShowed();
    static void SetTutorialHandMovingOutVehicleButtonShowed(bool value);
    static bool ShowedFirstMissionTutorialStep1();
    // Triggers and tutorials ask for a hand by these.
    static bool& showTutorialHandMovingOutVehicleButton();
    static bool& showTutorialHandcuffButton();

    // The lower panel, with the upgrade buttons.
    void ShowMainMenuUI();
    void HideMainMenuUI();
    void StartGameplayButton() { HideMainMenuUI(); }
    void UpgradeVehicleButtonState(bool state);
    void EnableVehicleSteering();
    // A speech bubble, for 15 seconds.
    void ShowTutorialGirlPrompt(const std::string& messageKey);
    void HideTutorialGirlPrompt();
    void ShowTutorial();
    // Beside the missions button, until this window goes.
    void ShowNextMissionTutorial() const;

    void OnTutorialStepStart(const TutorialStep& step) override;
    void OnTutorialStepEnd(const TutorialStep& step) override;
    void OnUpdate() override;

    Ref<SceneObject> getOUTButton;
    Ref<SceneObject> weaponButton;
    Ref<SceneObject> achievementsButton;
    Ref<SceneObject> garageButton;
    Ref<SceneObject> characterShopButton;
    Ref<SceneObject> emoteButton;
    Ref<SceneObject> showMainMenuWindowButton;
    Ref<SceneObject> movingJoystick;
    Ref<SceneObject> shootingJoystick;
    Ref<SceneObject> crosshair;
    Ref<SceneObject> meleeBeatButton;
    Ref<SceneObject> handcuffButton;
    Ref<SceneObject> steeringWheelHUD;
    Ref<SceneObject> brakeButton; // Of cars; job vehicles have none.
    Ref<SceneObject> upgradeVehicleButton;
    Ref<SceneObject> newMissionAttentionDot;
    Ref<SceneObject> tutorialHandMovingOutVehicleButton;
    Ref<SceneObject> tutorialHandOpenMissionWindowButton;
    Ref<SceneObject> startNextMissionTutorial;
    Ref<SceneObject> tutorialHandcuffButton;
    Ref<SceneObject> tutorialGirlPromptContainer;
    Ref<Picture> healthBar;
    Ref<Halvern::UI::Label> moneyAmountLabel;
    Ref<Halvern::UI::Label> redDiamondsAmountLabel;
    Ref<Halvern::UI::Label> ticketsAmountLabel;
    Ref<Halvern::UI::Label> tutorialGirlPromptLabel;
    Ref<Halvern::Effects::Effect> missionsButtonEffect;
    Ref<Halvern::Effects::Effect> tutorialHandcuffButtonEffect;
    Ref<EffectWrapper> downPanelEffect;
    Ref<EffectWrapper> resourcesHUDEffect;        // Comes and goes with the lower panel.
    Ref<EffectWrapper> resourcesHUDEffectWrapper; // Hidden when this window comes.
    Ref<EffectWrapper> showMainMenuUIButton;
    bool allowShowGarageButton = true;
    bool allowShowGetOUTButton = true;
    bool allowShowMissionsButton = true;
    bool allowHandcuffButton = true;
    bool allowMeleeBeatButton = true;
    bool allowWeaponButton = true;

protected:
    void Initialize() override;
    void OnWillShow() override;
    void OnShown() override;
    void OnWillHide() override;

private:
    void PlayerInteraction_PlayerInOutVehicleEvent(bool playerIN);
    void ChooseControls() const;
    void ChooseHints() const;
    void ShowAmounts();
    void MakeRoomForBanner(bool isThere) const;

    RunningAmount moneyAmount;
    RunningAmount redDiamondsAmount;
    int ticketsAmount = 0;
    bool goesToVehicle = false;
};
