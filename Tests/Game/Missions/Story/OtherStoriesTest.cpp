/*
 * Plays missions of the Farrowind and Glenmorvy worlds through a StoryWorld, with small work
 * functions that win each one the short way. PlayThrough starts the world, then activates each
 * listed mission, does its work and waits for the results before it goes on. The other tests check
 * that a death can fail a mission, and that opening the missions page again does not bring the
 * enemies in twice.
 */
#include "DoTheJob.h"
#include "Engine/Store/Preferences.h"
#include "Game/Front/Screens/Missions/MissionWindow.h"
#include "Game/Missions/Story/MissionTarget.h"
#include "Game/Town/People/PlayerAI.h"
#include "Game/Town/Shell/Character/Health.h"
#include "StoryWorld.h"

#include <gtest/gtest.h>

using namespace std::chrono_literals;

namespace {

using Work = std::function<void(Mission&)>;

// Each work stands in for the player's, and must win the mission of its id. An endless job must follow the story.
void PlayThrough(StoryWorld& world, const std::vector<std::pair<int, Work>>& story)
{
    GameManager::DisableTutorials() = true;
    world.Start();
    for (const auto& [id, work] : story) {
        SCOPED_TRACE(id);
        world.Controller().ActivateMission(id);
        world.Run(2s);
        // Catches a mission that ends by itself, which would make the work below prove nothing.
        ASSERT_FALSE(world.Current().isCompleted);
        work(world.Current());
        ASSERT_TRUE(world.WaitFor<ResultsWindow>(20));
        // The ids may skip, as Farrowind's list goes from 1 to 3, because ActivateMission also
        // sets the current one. A win adds one to it, so 3 must lead to 4.
        ASSERT_EQ(world.Controller().CurrentMission(), id + 1);
        world.Window<ResultsWindow>().ButtonNormal();
        world.Run(2s);
    }
    // One past the last valid index, so that no wired mission is left and the controller has to
    // turn to a generic one.
    world.Controller().SetCurrentMission(static_cast<int>(world.Controller().missions.size()));
    world.Controller().ActiveCurrentMissionAssets();
    world.Run(1s);
    EXPECT_TRUE(world.Controller().currentGenericMission);
}

void DoItsJob(Mission& mission)
{
    DoTheJob(mission.missionDetails);
}

void FellEnemies(Mission& mission)
{
    for (const PlayerAI* enemy : mission.Object().GetComponentsInChildren<PlayerAI>())
        enemy->Object().GetComponent<Health>()->TakeDamage(1000, AttackType::MMA, Vector3::Up(), true);
}

void GoToTarget(Mission& mission)
{
    Player::Instance->Teleport(mission.Object().GetComponentInChildren<MissionTarget>()->Object().Position());
}

} // namespace

// The arrest needs a player.
TEST(LongStories, FarrowindsMissionsEndAsTheyAreWired)
{
    StoryWorld world("Farrowind", "FirstShift");
    PlayThrough(world, {{0, GoToTarget}, {1, FellEnemies}, {3, FellEnemies}});
}

TEST(LongStories, FarrowindsArrestFailsWhenTheSuspectDies)
{
    StoryWorld world("Farrowind", "FirstShift");
    GameManager::DisableTutorials() = true;
    world.Start();
    world.Controller().ActivateMission(2);
    world.Run(2s);
    FellEnemies(world.Current());
    ASSERT_TRUE(world.WaitFor<ResultsWindow>());
    // A lost mission leaves the number where it was; a win would have made it 3.
    EXPECT_EQ(world.Controller().CurrentMission(), 2);
}

TEST(LongStories, GlenmorvysMissionsEndAsTheyAreWired)
{
    StoryWorld world("Glenmorvy", "FirstDay");
    PlayThrough(world, {{0, DoItsJob}, {1, DoItsJob}, {2, DoItsJob}, {3, DoItsJob}});
}

TEST(LongStories, TheMissionsButtonSilencesThePhoneAndNeverBeginsALiveMissionAnew)
{
    StoryWorld world("Farrowind", "FirstShift");
    Preferences::SetText("TutorialState", "None");
    Preferences::SetInt("CurrentMission", 3);
    world.Start();
    ASSERT_TRUE(world.WaitFor<PhoneHUD>());
    // Only the second round meets a mission whose page was opened and closed before. Five enemies
    // in both rounds mean that none were added.
    for (int time = 0; time < 2; time++) {
        world.Press(Key::J);
        EXPECT_TRUE(world.Window<MissionWindow>().IsVisible());
        EXPECT_TRUE(world.Window<PhoneHUD>().IsHidden());
        EXPECT_EQ(world.Current().Object().GetComponentsInChildren<PlayerAI>().size(), 5);
        world.Press(Key::Escape);
    }
}
