/*
 * Runs a group of upgrade buttons: it offers one for a video when none can be bought, pulses those
 * that can, and leads the player through the upgrade tutorial. OnEnabled starts the pulsing and a
 * delayed ShowTutorial, which shows the object of the stored step. An upgrade by any button then
 * moves the index on through NextTutorial, until the steps run out and completion is stored.
 * Progress is kept in stored values, while the flag for a tutorial on screen belongs to the
 * current world.
 */
#include "Game/Front/Screens/Upgrades/UIUpgradeButtonsController.h"

#include "Engine/Objects/World.h"
#include "Engine/Types/Types.h"
#include "Game/Base/Economy/StoredValue.h"
#include "Game/Base/Economy/UpgradeController.h"
#include "Game/Base/Economy/Wallet.h"
#include "Game/Base/Switching.h"
#include "Game/Base/Windows.h"
#include "Game/Front/Monetisation/QuixPluginsBinding.h"
#include "Game/Front/Screens/Menus/MainMenuWindow.h"
#include "Game/Front/Screens/Upgrades/UIUpgradeButton.h"
#include "Game/Missions/MissionController.h"
#include "Game/Town/Shell/World/GameManager.h"
#include "UI/Effects/Effect.h"

#include <algorithm>
#include <utility>

namespace {

constexpr int TutorialMoney = 100;

// Seconds.
constexpr float TutorialDelay = 0.5f;
constexpr float PulseTime = 0.5f;
constexpr float PulseRest = 1; // Before and after each round.

const StoredValue<int> TutorialIndex{"UpgradeButtonTutorialIndex"};
const StoredValue<int> StepsGiven{"UpgradeButtonTutorialGifts"}; // Steps whose money has been given.
const StoredFlag TutorialCompleted{"IsUpgradeButtonsTutorialCompleted"};

// Reached through the current world, so IsShowing answers for that world and needs no particular
// controller.
struct Statics {
    bool isShowing = false;
};

void SetShowing(bool value)
{
    World::Current().Room<Statics>().isShowing = value;
}

} // namespace

bool UIUpgradeButtonsController::IsShowing()
{
    return World::Current().Room<Statics>().isShowing;
}

int UIUpgradeButtonsController::UpgradeButtonTutorialIndex()
{
    return TutorialIndex.Get();
}

bool UIUpgradeButtonsController::IsTutorialCompleted()
{
    // Switched-off tutorials count as completed here, but nothing is stored, so the real progress
    // stays as it was.
    return TutorialCompleted.Get() || GameManager::DisableTutorials();
}

// Any button will do: otherwise the tutorial's money could be spent on the others again and again.
void UIUpgradeButtonsController::OnWake()
{
    Listen(UpgradeController::OnUpgradeIncreased(), [this](const std::string&) {
        // Upgrades also happen while this group is off or no step is on screen, and those must not
        // use up a step.
        if (IsActiveAndEnabled() && IsShowing())
            NextTutorial();
    });
}

void UIUpgradeButtonsController::OnEnabled()
{
    // This comes first because it also stops tutorialDelay, and would stop the new one if called
    // after it.
    HideTutorial();
    StartRoutine(PulseInTurn());
    tutorialDelay = StartRoutine(ShowTutorialSoon());
}

void UIUpgradeButtonsController::OnDisabled()
{
    StopRoutines();
    HideTutorial();
}

void UIUpgradeButtonsController::OnUpdate()
{
    if (QuixPluginsBinding::IsInReviewMode()) {
        // Offers made earlier are withdrawn too, and the return keeps new ones from being made.
        for (const Ref<UIUpgradeButton>& button : upgradeButtons)
            button->isForVideo = false;
        return;
    }
    // A button offered for video counts as one that can be bought. Once one is picked, the search
    // therefore ends here, and the offer stays on that button until it is used or lapses.
    if (std::ranges::any_of(upgradeButtons, [](const auto& button) { return button->CanBuy(); }))
        return;
    std::vector<Ref<UIUpgradeButton>> candidates = upgradeButtons;
    // A finished upgrade has no level left to give for a video. If all are finished, nothing is
    // picked.
    std::erase_if(candidates, [](const auto& button) { return button->IsAtTopLevel(); });
    if (!candidates.empty())
        Random::Pick(candidates)->isForVideo = true;
}

Routine UIUpgradeButtonsController::PulseInTurn()
{
    // Buttons and effects are paired by index, so 4 buttons with 3 effects pulse just the first 3.
    // With none of either the routine ends at once.
    const std::size_t count = std::min(upgradeButtons.size(), upgradeButtonsEffects.size());
    while (count > 0) {
        co_await Seconds(PulseRest);
        for (std::size_t i = 0; i < count; i++) {
            const Ref<Halvern::Effects::Effect> effect = upgradeButtonsEffects[i];
            // Asked at each turn, so a button that became too dear since the last round is stopped
            // here and does not hold up the others for PulseTime.
            if (upgradeButtons[i]->CanBuy()) {
                if (!effect->IsPlaying())
                    effect->Play();
                co_await Seconds(PulseTime);
            } else if (effect->IsPlaying()) {
                effect->Stop();
                effect->ResetEffect();
            }
            co_await NextFrame();
        }
        // With the rest at the head of the loop this makes 2 s between two rounds.
        co_await Seconds(PulseRest);
    }
}

Routine UIUpgradeButtonsController::ShowTutorialSoon()
{
    co_await NextFrame();
    co_await Seconds(TutorialDelay);
    // At the start the menu learns only with the world whether it points at the first mission.
    co_await Until([] { return !FindWindow<MainMenuWindow>() || MissionController::Ins; });
    co_await NextFrame();
    // Looked up again, since the menu may have come or gone during the waits. The step waits for
    // another enabling if the menu is pointing at the first mission.
    if (const auto* menu = FindWindow<MainMenuWindow>(); !menu || !menu->startFirstMissionTutorialShowing)
        ShowTutorial();
}

void UIUpgradeButtonsController::ShowTutorial()
{
    if (GameManager::DisableTutorials())
        return;
    // Takes the previous step's object away before the next is shown.
    HideTutorial();
    if (IsTutorialCompleted())
        return;
    const auto step = static_cast<std::size_t>(UpgradeButtonTutorialIndex());
    // With 3 objects the indices 0 to 2 show a step, and 3 marks the tutorial as completed.
    if (step >= upgradeButtonsTutorial.size())
        return TutorialCompleted.Set(true);
    SetShowing(true);
    // Once for each step, since it can be spent on other things.
    if (std::cmp_less_equal(StepsGiven.Get(), step)) {
        // Holds the number of steps paid so far: at step 1 a stored 1 passes the test and becomes
        // 2, and showing step 1 again then gives nothing.
        StepsGiven.Set(static_cast<int>(step) + 1);
        // Raises the wallet to the sum, not by it: 30 becomes 100, while 250 stays 250.
        Wallet::SetMoneyAmount(std::max(Wallet::MoneyAmount(), TutorialMoney));
    }
    SetActive(upgradeButtonsTutorial[step], true);
}

void UIUpgradeButtonsController::NextTutorial()
{
    // Stored before ShowTutorial reads it back, so a later start goes on from the new step.
    TutorialIndex.Set(TutorialIndex.Get() + 1);
    ShowTutorial();
}

void UIUpgradeButtonsController::HideTutorial()
{
    SetAllActive(upgradeButtonsTutorial, false);
    tutorialDelay.Stop();
    // From here on upgrades no longer move the tutorial, until ShowTutorial sets the flag again.
    SetShowing(false);
}

void DescribeUIUpgradeButtonsController(Engine::Types& types)
{
    types.Add<UIUpgradeButtonsController>("UIUpgradeButtonsController")
        .Base<Component>()
        .Field("upgradeButtons", &UIUpgradeButtonsController::upgradeButtons)
        .Field("upgradeButtonsEffects", &UIUpgradeButtonsController::upgradeButtonsEffects)
        .Field("upgradeButtonsTutorial", &UIUpgradeButtonsController::upgradeButtonsTutorial)
        .Operation("ShowTutorial", &UIUpgradeButtonsController::ShowTutorial)
        .Operation("NextTutorial", &UIUpgradeButtonsController::NextTutorial)
        .Operation("HideTutorial", &UIUpgradeButtonsController::HideTutorial);
}
