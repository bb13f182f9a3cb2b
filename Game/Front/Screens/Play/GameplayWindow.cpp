/*
 * Runs the main play screen: which buttons, hints and amounts are on view at any moment. Most
 * controls are not switched by events but chosen afresh on each frame in OnUpdate, from the
 * mission count, the vehicle, the aim and the allow flags, so switching one of them from elsewhere
 * lasts only until the next frame. Events handle what happens once: getting in or out, the start
 * of a race, a banner. The cards of the main menu are folded out when the window is shown and
 * folded away when the player aims, gets in or leaves the window.
 */
#include "Game/Front/Screens/Play/GameplayWindow.h"

#include "Engine/Canvas/Layout/LayoutRect.h"
#include "Engine/Canvas/Picture.h"
#include "Engine/Types/Types.h"
#include "Game/Base/ButtonHands.h"
#include "Game/Base/Economy/StoredValue.h"
#include "Game/Base/Economy/VehicleCatalogue.h"
#include "Game/Base/Economy/Wallet.h"
#include "Game/Base/Switching.h"
#include "Game/Base/Windows.h"
#include "Game/Front/Monetisation/QuixPluginsBinding.h"
#include "Game/Front/Screens/Kit/EffectWrapper.h"
#include "Game/Missions/Hints/MissionPath.h"
#include "Game/Missions/MissionController.h"
#include "Game/Missions/Races/MissionGenericRacing.h"
#include "Game/Town/Items/PlayerInventoryModule.h"
#include "Game/Town/Shell/Character/Health.h"
#include "Game/Town/Shell/Character/Player.h"
#include "Game/Town/Shell/Character/PlayerInteraction.h"
#include "Game/Town/Shell/Controls/GameInput.h"
#include "Game/Town/Shell/World/GameManager.h"
#include "Game/Town/Shell/World/MultiProjectTypeConfig.h"
#include "Game/Town/Vehicles/Pads/HoldProgress.h"
#include "UI/Controls/Label.h"
#include "UI/Effects/Effect.h"

#include <algorithm>
#include <utility>

using Halvern::Effects::Effect;

namespace {

// Seconds.
constexpr float SteeringDelay = 0.5f;
constexpr float PromptTime = 15;
constexpr float CountingTime = 0.3f;

const StoredFlag MissionsHandHasServed{"ShowedFirstMissionTutorialStep1"};

// Wrappers are optional, so a layout may leave out any of them.
void SetState(const Ref<EffectWrapper>& wrapper, bool isShown)
{
    if (wrapper)
        wrapper->SetState(isShown);
}

// ChooseHints calls this on every frame, so it acts only when the effect's own state differs from
// the wanted one. After a stop the effect is also reset, so that what it animates is not left
// halfway.
void KeepPlaying(const Ref<Effect>& effect, bool plays)
{
    if (!effect || effect->IsPlaying() == plays)
        return;
    if (plays)
        return effect->Play();
    effect->Stop();
    effect->ResetEffect();
}

} // namespace

bool GameplayWindow::TutorialHandMovingOutVehicleButtonShowed()
{
    return ButtonHands::GetOutHasServed().Get();
}

void GameplayWindow::SetTutorialHandMovingOutVehicleButtonShowed(bool value)
{
    ButtonHands::GetOutHasServed().Set(value);
}

// The flag is only read here; ShowTutorial keeps its hand hidden once it is set.
bool GameplayWindow::ShowedFirstMissionTutorialStep1()
{
    return MissionsHandHasServed.Get();
}

// The caller gets the shared flag itself, not a copy, so writing to the result switches the hint
// that ChooseHints shows.
bool& GameplayWindow::showTutorialHandMovingOutVehicleButton()
{
    return ButtonHands::Current().getOut;
}

bool& GameplayWindow::showTutorialHandcuffButton()
{
    return ButtonHands::Current().handcuff;
}

// Not at its waking, which waits for the first show: the player may sit in a vehicle by then.
void GameplayWindow::Initialize()
{
    // The three have different masters afterwards: the wheel follows getting in and out, the hand
    // is chosen in ChooseHints, and the prompt waits for ShowTutorialGirlPrompt.
    SetAllActive({steeringWheelHUD, tutorialHandMovingOutVehicleButton, tutorialGirlPromptContainer}, false);
    Listen(PlayerInteraction::PlayerInOutVehicleEvent(),
        [this](bool playerIN) { PlayerInteraction_PlayerInOutVehicleEvent(playerIN); });
    // Turbo that is bought from then on does nothing for the race, and its button covers the car.
    Listen(MissionGenericRacing::OnRaceStartedEvent(), [this] { UpgradeVehicleButtonState(false); });
    // Remembered until the next OnShown, which then leaves the cards folded.
    Listen(VehicleCatalogue::OnUseVehicleEvent(), [this](const VehicleParameter&) { goesToVehicle = true; });
    Listen(QuixPluginsBinding::BannerDisplayEvent(), [this] { MakeRoomForBanner(true); });
    Listen(QuixPluginsBinding::BannerHideEvent(), [this] { MakeRoomForBanner(false); });
    // A player who got in before this window listened has sent his event already, so the wheel is
    // switched on here, without the usual delay.
    if (PlayerInteraction::PlayerInVehicle())
        EnableVehicleSteering();
    WindowWithUpgrades::Initialize();
}

// It lies along the lower edge, and would take the taps on the lower panel.
void GameplayWindow::MakeRoomForBanner(bool isThere) const
{
    // On a parent of 1920 by 1080 the window's lower edge rises by 0.12 * 1080 = 129.6. When the
    // banner goes, the offset returns to 0.
    constexpr float height = 0.12f; // Of the shorter side of the screen.
    const auto* screen = Object().Parent() ? Object().Parent()->GetComponent<LayoutRect>() : nullptr;
    auto* own = Object().GetComponent<LayoutRect>();
    if (screen && own)
        own->SetOffsets({0, isThere ? height * std::min(screen->Size().x, screen->Size().y) : 0}, {});
}

void GameplayWindow::OnWillShow()
{
    SetState(resourcesHUDEffectWrapper, false);
    // Cleared here and again in OnWillHide, so that a half-filled ring from before does not linger
    // on the screen.
    HoldProgress::Current().GetInVehicleProgressValue = 0;
    // What has changed meanwhile was counted by the window that lay here.
    moneyAmount.Jump(Wallet::MoneyAmount(), moneyAmountLabel.Get());
    redDiamondsAmount.Jump(Wallet::RedDiamondsAmount(), redDiamondsAmountLabel.Get());
    // One pass before the window is seen puts every control in its right state. It comes after the
    // jumps, so the amounts have nothing left to count.
    OnUpdate();
    WindowWithUpgrades::OnWillShow();
}

void GameplayWindow::OnShown()
{
    // Who holds a key already has set out, and the cards would lie over his way, or over the car that he has chosen.
    const bool hasSetOut = std::exchange(goesToVehicle, false) || (GameInput::Ins && GameInput::Ins->isMovingInput());
    // Reading goesToVehicle also clears it, so choosing a vehicle keeps the cards folded for one
    // showing only.
    if (hasSetOut)
        HideMainMenuUI();
    else
        ShowMainMenuUI();
    WindowWithUpgrades::OnShown();
}

void GameplayWindow::OnWillHide()
{
    HoldProgress::Current().GetInVehicleProgressValue = 0;
    HideMainMenuUI();
    // ShowNextMissionTutorial switches this on and nothing on the frame's path switches it off, so
    // it stays until the window hides.
    SetActive(startNextMissionTutorial, false);
    WindowWithUpgrades::OnWillHide();
}

void GameplayWindow::OnUpdate()
{
    // Aiming folds the cards away. Without the first test the hiding would be repeated on every
    // frame of the aim.
    if (upgradeButtonState && GameInput::Ins && GameInput::Ins->aim)
        HideMainMenuUI();
    ChooseControls();
    ChooseHints();
    ShowAmounts();
}

void GameplayWindow::ChooseControls() const
{
    // This number opens the controls by degrees. At 0 the weapon, melee and achievements buttons
    // are off; from 1 they may show; from 2 the handcuff, garage and character shop buttons may
    // follow. The allow flags can hold some of them back for longer, but cannot bring one forward.
    const int mission = IMissions::Behind();
    const bool drives = PlayerInteraction::PlayerInVehicle();
    const bool aims = GameInput::Ins && GameInput::Ins->aim;
    const bool hasHandsFree = !drives && !aims;
    const bool isVehicleTitle = MultiProjectTypeConfig::ItsVehicleTitle();
    const PlayerInteraction* player = PlayerInteraction::OfThePlayer();

    // In a vehicle title the mission number alone decides, and allowShowGetOUTButton is not asked.
    SetActive(getOUTButton, drives && (isVehicleTitle ? mission > 1 : allowShowGetOUTButton));
    if (isVehicleTitle)
        SetActive(showMainMenuWindowButton, mission > 1);
    // Being in a vehicle is not enough: the brake also needs the player to have a myVehicle, as
    // DesktopControls does for its brake key.
    SetActive(brakeButton, drives && player && player->myVehicle());
    SetActive(movingJoystick, !drives);
    // DesktopControls lets the right mouse button aim only while this joystick is active, so the
    // condition governs the mouse as well as the finger.
    SetActive(shootingJoystick, !drives && PlayerInventoryModule::ShootingAllowed());
    SetActive(crosshair, !drives && aims);
    SetActive(meleeBeatButton, hasHandsFree && mission > 0 && allowMeleeBeatButton);
    SetActive(handcuffButton, hasHandsFree && mission > 1 && allowHandcuffButton);
    // Unlike the melee and handcuff buttons, this one stays while the player aims.
    SetActive(weaponButton, !drives && mission > 0 && allowWeaponButton);
    SetActive(achievementsButton, mission > 0);
    SetActive(garageButton, mission > 1 && allowShowGarageButton);
    SetActive(characterShopButton, hasHandsFree && mission > 1);
    SetActive(emoteButton, hasHandsFree);
}

void GameplayWindow::ChooseHints() const
{
    // Without a controller no mission counts as waiting, so neither the dot nor the effect draws
    // the eye.
    const bool isMissionWaiting = MissionController::Ins && !MissionController::Ins->IsMissionInitialized();
    // The hand has to be asked for through the shared flag, and it no longer counts as the first
    // time once the stored flag says that it has served.
    const bool isFirstTime = showTutorialHandMovingOutVehicleButton() && !TutorialHandMovingOutVehicleButtonShowed();
    // Inside a vehicle there are two reasons for the hand: the first lesson in getting out, or a
    // mission under way whose path goes on by foot.
    SetActive(tutorialHandMovingOutVehicleButton,
        PlayerInteraction::PlayerInVehicle() && (isFirstTime || (!isMissionWaiting && MissionPath::MustGetOut())));
    SetActive(newMissionAttentionDot, isMissionWaiting);
    // Whether the effect's object is there depends on the tutorial, whether it plays on a waiting
    // mission. The object is switched first, so that the effect is not started on one that is
    // about to go.
    if (missionsButtonEffect)
        missionsButtonEffect->Object().SetActive(allowShowMissionsButton);
    KeepPlaying(missionsButtonEffect, isMissionWaiting);
    SetActive(tutorialHandcuffButton, showTutorialHandcuffButton());
    KeepPlaying(tutorialHandcuffButtonEffect, showTutorialHandcuffButton());
}

void GameplayWindow::ShowAmounts()
{
    // The player and his health module may be missing; the bar then keeps its last fill.
    if (healthBar && Player::Instance && Player::Instance->healthModule)
        healthBar->fillAmount = Clamp01(Player::Instance->healthModule->normalizedCurrentHealth());
    // The shown figure runs after the wallet instead of leaping to it, so a payment can be seen to
    // count up. The jumps in OnWillShow skip this for changes made while the window was away.
    moneyAmount.Follow(Wallet::MoneyAmount(), moneyAmountLabel.Get(), CountingTime, Clock::FrameTime());
    redDiamondsAmount.Follow(
        Wallet::RedDiamondsAmount(), redDiamondsAmountLabel.Get(), CountingTime, Clock::FrameTime());
    // The label is tested first, so the new number is not marked as shown while there is nothing
    // to show it on. The text is then rewritten only when the number has changed.
    if (const int tickets = Wallet::TicketsAmount();
        ticketsAmountLabel && std::exchange(ticketsAmount, tickets) != tickets)
        ticketsAmountLabel->SetContent(tickets);
}

void GameplayWindow::ShowMainMenuUI()
{
    if (GameInput::Ins)
        GameInput::Ins->ChangelWeaponWheelInput(false); // It would lie over the cards.
    SetState(downPanelEffect, true);
    SetState(resourcesHUDEffect, true);
    UpgradeButtonsState(true);
    SetState(showMainMenuUIButton, false);
}

// The exact reverse of ShowMainMenuUI, apart from the weapon wheel, which is left as it is. The
// button that brings the cards back appears as they go.
void GameplayWindow::HideMainMenuUI()
{
    SetState(downPanelEffect, false);
    SetState(resourcesHUDEffect, false);
    UpgradeButtonsState(false);
    SetState(showMainMenuUIButton, true);
}

void GameplayWindow::UpgradeVehicleButtonState(bool state)
{
    // Off and on again, for what the button does when it appears.
    SetActive(upgradeVehicleButton, false);
    // Turbo is sold nowhere else, and no race is won without it.
    SetActive(
        upgradeVehicleButton, state && (MissionController::IsBonusMissionActive() || MissionGenericRacing::IsLive()));
}

void GameplayWindow::PlayerInteraction_PlayerInOutVehicleEvent(bool playerIN)
{
    // Also after the race has ended, or its button would stay.
    UpgradeVehicleButtonState(playerIN);
    // The wheel comes half a second after getting in. Getting out sooner, say after 0.2 seconds,
    // has to cancel the waiting call, or the wheel would appear for a player on foot.
    if (playerIN) {
        HideMainMenuUI();
        return CallLater(&GameplayWindow::EnableVehicleSteering, SteeringDelay);
    }
    CancelCall(&GameplayWindow::EnableVehicleSteering);
    SetActive(steeringWheelHUD, false);
}

void GameplayWindow::EnableVehicleSteering()
{
    SetActive(steeringWheelHUD, true);
}

void GameplayWindow::ShowTutorialGirlPrompt(const std::string& messageKey)
{
    // The text is set before the container shows, so the previous message does not flash up.
    if (tutorialGirlPromptLabel)
        tutorialGirlPromptLabel->SetText(messageKey);
    SetActive(tutorialGirlPromptContainer, true);
    // Each prompt gets its full time: with one at 0 seconds and another at 10, the second stays
    // until 25. Were the first call left waiting, it would hide the second prompt at 15.
    CancelCall(&GameplayWindow::HideTutorialGirlPrompt);
    CallLater(&GameplayWindow::HideTutorialGirlPrompt, PromptTime);
}

void GameplayWindow::HideTutorialGirlPrompt()
{
    SetActive(tutorialGirlPromptContainer, false);
}

void GameplayWindow::ShowTutorial()
{
    // This is decided once for each call, not on each frame, so setting the flag later does not
    // take the hand away by itself.
    SetActive(tutorialHandOpenMissionWindowButton, !ShowedFirstMissionTutorialStep1());
}

void GameplayWindow::ShowNextMissionTutorial() const
{
    SetActive(startNextMissionTutorial, true);
}

void GameplayWindow::OnTutorialStepStart(const TutorialStep& step)
{
    // Learning the joystick takes the missions button's effect away, and the step of the first
    // mission brings it back. Other steps leave the flag alone.
    if (step.name == TutorialStep::UseJoystick || step.name == TutorialStep::TakeFirstMission)
        allowShowMissionsButton = step.name == TutorialStep::TakeFirstMission;
}

void GameplayWindow::OnTutorialStepEnd(const TutorialStep& step)
{
    // Either step gives the flag back at its end, so the effect is not lost if the step for the
    // first mission does not follow.
    if (step.name == TutorialStep::UseJoystick || step.name == TutorialStep::TakeFirstMission)
        allowShowMissionsButton = true;
}

void DescribeGameplayWindow(Engine::Types& types)
{
    // The quoted names stand apart from the C++ members, so renaming a member does not change the
    // name it is registered under.
    types.Add<GameplayWindow>("GameplayWindow")
        .Base<Halvern::UI::StandardWindow>()
        .Field("getOUTButton", &GameplayWindow::getOUTButton)
        .Field("weaponButton", &GameplayWindow::weaponButton)
        .Field("achievementsButton", &GameplayWindow::achievementsButton)
        .Field("garageButton", &GameplayWindow::garageButton)
        .Field("characterShopButton", &GameplayWindow::characterShopButton)
        .Field("emoteButton", &GameplayWindow::emoteButton)
        .Field("showMainMenuWindowButton", &GameplayWindow::showMainMenuWindowButton)
        .Field("movingJoystick", &GameplayWindow::movingJoystick)
        .Field("shootingJoystick", &GameplayWindow::shootingJoystick)
        .Field("crosshair", &GameplayWindow::crosshair)
        .Field("meleeBeatButton", &GameplayWindow::meleeBeatButton)
        .Field("handcuffButton", &GameplayWindow::handcuffButton)
        .Field("steeringWheelHUD", &GameplayWindow::steeringWheelHUD)
        .Field("brakeButton", &GameplayWindow::brakeButton)
        .Field("upgradeVehicleButton", &GameplayWindow::upgradeVehicleButton)
        .Field("newMissionAttentionDot", &GameplayWindow::newMissionAttentionDot)
        .Field("tutorialHandMovingOutVehicleButton", &GameplayWindow::tutorialHandMovingOutVehicleButton)
        .Field("tutorialHandOpenMissionWindowButton", &GameplayWindow::tutorialHandOpenMissionWindowButton)
        .Field("startNextMissionTutorial", &GameplayWindow::startNextMissionTutorial)
        .Field("tutorialHandcuffButton", &GameplayWindow::tutorialHandcuffButton)
        .Field("tutorialGirlPromptContainer", &GameplayWindow::tutorialGirlPromptContainer)
        .Field("healthBar", &GameplayWindow::healthBar)
        .Field("moneyAmountLabel", &GameplayWindow::moneyAmountLabel)
        .Field("redDiamondsAmountLabel", &GameplayWindow::redDiamondsAmountLabel)
        .Field("ticketsAmountLabel", &GameplayWindow::ticketsAmountLabel)
        .Field("tutorialGirlPromptLabel", &GameplayWindow::tutorialGirlPromptLabel)
        .Field("upgradeButtonsAnimation", &GameplayWindow::upgradeButtonsAnimation)
        .Field("missionsButtonEffect", &GameplayWindow::missionsButtonEffect)
        .Field("tutorialHandcuffButtonEffect", &GameplayWindow::tutorialHandcuffButtonEffect)
        .Field("downPanelEffect", &GameplayWindow::downPanelEffect)
        .Field("resourcesHUDEffect", &GameplayWindow::resourcesHUDEffect)
        .Field("resourcesHUDEffectWrapper", &GameplayWindow::resourcesHUDEffectWrapper)
        .Field("showMainMenuUIButton", &GameplayWindow::showMainMenuUIButton)
        .Field("OnUpgradeButtonShowed", &GameplayWindow::OnUpgradeButtonShowed)
        .Field("OnUpgradeButtonHidden", &GameplayWindow::OnUpgradeButtonHidden)
        .Field("showUpgradeButtonsAfterAttempts", &GameplayWindow::showUpgradeButtonsAfterAttempts)
        .Field("allowShowGarageButton", &GameplayWindow::allowShowGarageButton)
        .Field("allowShowGetOUTButton", &GameplayWindow::allowShowGetOUTButton)
        .Field("allowShowMissionsButton", &GameplayWindow::allowShowMissionsButton)
        .Field("allowHandcuffButton", &GameplayWindow::allowHandcuffButton)
        .Field("allowMeleeBeatButton", &GameplayWindow::allowMeleeBeatButton)
        .Field("allowWeaponButton", &GameplayWindow::allowWeaponButton)
        .Operation("ShowMainMenuUI", &GameplayWindow::ShowMainMenuUI)
        .Operation("HideMainMenuUI", &GameplayWindow::HideMainMenuUI)
        .Operation("StartGameplayButton", &GameplayWindow::StartGameplayButton)
        .Operation("UpgradeButtonsState", &GameplayWindow::UpgradeButtonsState)
        .Operation("UpgradeVehicleButtonState", &GameplayWindow::UpgradeVehicleButtonState)
        .Operation("ShowTutorialGirlPrompt", &GameplayWindow::ShowTutorialGirlPrompt)
        .Operation("HideTutorialGirlPrompt", &GameplayWindow::HideTutorialGirlPrompt)
        .Operation("ShowTutorial", &GameplayWindow::ShowTutorial);
}
