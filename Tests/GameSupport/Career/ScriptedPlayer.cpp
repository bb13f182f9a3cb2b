/*
 * Decides in each frame what the player does and passes it on to his hands. Decide goes down a
 * list in order of urgency, from advertisements and open windows through errands and travel to the
 * arrow that shows the way, and the first item that finds something to do takes the frame. The
 * reader, shopper, pilot and skill share one Hands, whose input takes effect when Act commits it.
 */
#include "Career/ScriptedPlayer.h"

#include "Career/Me.h"
#include "Engine/Objects/Scene.h"
#include "Game/Base/MissionOutcome.h"
#include "Game/Base/Windows.h"
#include "Game/Front/Screens/Kit/KeyCap.h"
#include "Game/Front/Screens/Missions/PhoneHUD.h"
#include "Game/Front/Screens/Missions/ResultsWindow.h"
#include "Game/Front/Screens/Play/GameplayWindow.h"
#include "Game/Front/Screens/Play/LoadingWindow.h"
#include "Game/Front/Tutorials/TutorialManager.h"
#include "Game/Missions/MissionController.h"
#include "Game/Town/Shell/Character/Player.h"
#include "Game/Town/Shell/World/SceneLoader.h"
#include "Game/Town/Shell/World/TriggerChangeScene.h"
#include "Game/Town/Vehicles/Machines/VehicleDriver.h"

// A character outside 0 to 2 makes at() throw.
ScriptedPlayer::ScriptedPlayer(int character)
    : reader(hands, std::array{Key::Digit1, Key::Digit2, Key::Digit3}.at(static_cast<std::size_t>(character)))
    , newMission(MissionController::OnMissionActivatedEvent().Subscribe([this](int) {
        // FollowArrow then chooses a skill for the new mission.
        skill.reset();
        arrow = {}; // Beside a wall it points the same way whatever the goal.
    }))
{
}

void ScriptedPlayer::Act()
{
    const bool isLoading = SceneLoader::IsChangingScene() || !IsWindowHidden<LoadingWindow>();
    // Decide uses the mission controller without asking, so nothing is decided before it exists.
    // The commit below happens in any case.
    if (!isLoading && Player::Instance && MissionController::Ins && !hands.AreBusy())
        Decide();
    hands.Commit();
    isActing = true;
}

void ScriptedPlayer::LetGo()
{
    // Commits once after the last Act, with nothing new decided, and then leaves the input alone
    // for whoever plays next.
    if (std::exchange(isActing, false))
        hands.Commit();
}

void ScriptedPlayer::Decide()
{
    // Taken as busy for now, and put back below if nothing was found to do. Idle since 100, he
    // still reads 100 at 108, and LookForWork can tell that eight seconds have gone by.
    const double idleSince = std::exchange(lastBusy, Clock::Time());
    if (reader.CloseAdvertisement() || shopper.UseWeaponStore() || shopper.UseMainMenu() || reader.Attend())
        return;
    if (MissionOutcome::Current().IsPending()) {
        // The results still wait to be settled, so he does not set off for anything new.
        pilot.Stop();
        return;
    }
    const bool hasJob = MissionController::Ins->IsMissionInitialized();
    // In a mission he only buys a weapon that it calls for; the other errands wait until he is
    // free.
    if ((hasJob ? shopper.ArmForGunfight() : shopper.RunErrands()) || Travel())
        return;
    if (!IsWindowHidden<PhoneHUD>() && hands.TapIfOffered(Key::Return))
        return;
    if (const std::optional<Arrow::Goal> goal = arrow.Read())
        return FollowArrow(*goal);
    lastBusy = idleSince;
    if (!hasJob)
        LookForWork();
}

bool ScriptedPlayer::Travel()
{
    // Once he is in the wanted world this is false, and ordinary work goes on.
    if (destination.empty() || MissionController::Ins->Object().Scene()->Name() == destination)
        return false;
    // Only machines are let through.
    if (!Me::Car() || pilot.GetOut())
        pilot.GoTo(Scenes::FindFirst<TriggerChangeScene>()->Object().Position(), 0);
    return true;
}

// The phone rings only once the lower panel has gone. Where it stays silent, the list has the next job.
void ScriptedPlayer::LookForWork()
{
    // Counts from lastBusy, so any frame with something to do starts the wait again.
    constexpr double patience = 8;
    if (TutorialManager::IsTutorialActive() && TutorialManager::CurrentStep() == TutorialStep::UseJoystick)
        hands.Steer({1, 0});
    else if (FindWindow<GameplayWindow>()->upgradeButtonState)
        hands.TapIfOffered(Key::Tab);
    else if (Clock::Time() > lastBusy + patience)
        hands.TapIfOffered(Key::J);
    else
        pilot.Stop();
}

void ScriptedPlayer::FollowArrow(const Arrow::Goal& goal)
{
    if (goal.machine)
        return Board(*goal.machine);
    if (!MissionController::Ins->IsMissionInitialized()) {
        // A lesson in driving ends when he may get out.
        if (!Me::Car() || !KeyCap::IsOffered(Key::G) || pilot.GetOut())
            pilot.GoTo(goal.place, 0.5f);
        return;
    }
    // Chosen at the first arrow of a mission and kept until the next mission is activated, so it
    // can carry its state from frame to frame.
    if (!skill)
        skill = Skill::Choose(hands, pilot);
    skill->Work(goal.place);
}

// Where he may not get out yet, he drives onto the pad.
void ScriptedPlayer::Board(const VehicleDriver& machine)
{
    const SceneObject& pad = *machine.inGameButtonHighlight;
    if (Me::Machine() == &machine)
        return;
    // Without an offer to get out he drives to within 2 m of the pad; otherwise he gets out and
    // walks to within 0.5 m. The pad's parent is named as the target, so that he does not go round
    // it.
    if (Me::Machine() && !KeyCap::IsOffered(Key::G))
        pilot.GoTo(pad.Position(), 2, pad.Parent());
    else if (pilot.GetOut())
        pilot.GoTo(pad.Position(), 0.5f, pad.Parent());
}
