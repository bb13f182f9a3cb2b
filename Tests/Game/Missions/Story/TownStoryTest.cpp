/*
 * Plays the story of the town of Brevantor from the first mission to the last and looks at some of
 * its missions more closely. The fixture holds the world, the work that wins each mission and,
 * when pictures are wanted, an application that draws. The long test goes through the missions in
 * order; the others cover the phone, the thief, the guards, the way to the quarry and a site
 * finished before a reload.
 */
#include "DoTheJob.h"
#include "Engine/Application/Application.h"
#include "Engine/Input/Input.h"
#include "Engine/Render/Screenshot.h"
#include "Engine/Store/Preferences.h"
#include "Game/Base/MissionOutcome.h"
#include "Game/Front/Screens/Menus/RateMeWindow.h"
#include "Game/Missions/Hints/MissionPath.h"
#include "Game/Missions/Story/MissionPart.h"
#include "Game/Town/People/PlayerAI.h"
#include "Game/Town/Shell/Character/Health.h"
#include "Game/Town/Shell/World/SceneLoader.h"
#include "Game/Town/Vehicles/Damage/VehicleHealth.h"
#include "StoryWorld.h"

#include <gtest/gtest.h>

#include <cstdlib>
#include <memory>
#include <stdexcept>

using namespace std::chrono_literals;

namespace {

// With SAVE_STORY=folder it leaves pictures to look at.
class LongTownStory : public testing::Test {
protected:
    void Photograph(const std::string& name) const
    {
        if (folder)
            Engine::SavePicture(std::string(folder) + "/" + name + ".png");
    }
    static void FellEnemies()
    {
        for (const PlayerAI* enemy : StoryWorld::Current().Object().GetComponentsInChildren<PlayerAI>())
            enemy->Object().GetComponent<Health>()->TakeDamage(1000, AttackType::MMA, Vector3::Up(), true);
    }
    // Stands in for the player's work; the sites have tests of their own.
    void DoTheWork(int id);

    // The order of these members matters: application is chosen by folder, and world is built
    // after the application and destroyed before it.
    const char* folder = std::getenv("SAVE_STORY");
    std::unique_ptr<Engine::Application> application = folder
        ? std::make_unique<Engine::Application>(Engine::ApplicationOptions{.isHeadless = true, .drawsHeadless = true})
        : nullptr;
    StoryWorld world{"Brevantor", "Town"};
};

void LongTownStory::DoTheWork(int id)
{
    switch (id) {
    case 3:
        return FellEnemies();
    case 6:
        // The mission has two parts, and reporting both of them is what ends it.
        world.Current().MissionPartCompleted(0);
        return world.Current().MissionPartCompleted(1);
    case 7:
        // The guards keep near {49, 0, 15}, so this puts the player about two metres from their
        // post. The mission must still be on after half a second beside them, before they are
        // felled.
        Player::Instance->Teleport({49, 0.2f, 13});
        world.Run(0.5s);
        Photograph("Guards");
        EXPECT_TRUE(world.Controller().IsMissionInitialized());
        return FellEnemies();
    default:
        // Every other mission is worked out from its details. If DoTheJob knows no way, the
        // exception fails the test and names the mission, instead of leaving a long wait for
        // results that cannot come.
        if (!DoTheJob(StoryWorld::Current().missionDetails))
            throw std::runtime_error(Format("Tell DoTheWork how mission {0} is won.", id));
    }
}

} // namespace

TEST_F(LongTownStory, ThePhoneWaitsUntilHeHasWalked)
{
    world.Start();
    // Six seconds of standing still must not bring the phone; the same wait after two short walks
    // must.
    EXPECT_FALSE(world.WaitFor<PhoneHUD>(6));
    world.TakeAStep();
    world.TakeAStep();
    EXPECT_TRUE(world.WaitFor<PhoneHUD>());
}

TEST_F(LongTownStory, TheThiefCirclesTheYardStopsForOneInHisWayAndMustNotBeBlownUp)
{
    world.Start();
    world.Controller().ActivateMission(6);
    const SceneObject& van = *world.Current().missionParts[0]->Object().GetComponent<MissionPath>()->missionTarget;
    // A copy, which stays behind as the starting point while the van drives off.
    const Vector3 start = van.Position();
    // Without this head start the wait below would end at once, because the van is at distance 0
    // from its start.
    world.Run(10s);
    EXPECT_TRUE(world.RunUntil([&] { return Distance(van.Position(), start) < 3; }, 110));

    // This is 25 ahead of the van in its own frame, so right in its way. If he is still more than
    // 3 ahead after eight seconds and has full health, the van has stopped short of him.
    Player::Instance->Teleport(van.ToWorld({0, 0, 25}));
    world.Run(8s);
    EXPECT_GT(van.ToLocal(Player::Instance->Object().Position()).z, 3);
    EXPECT_EQ(Player::Instance->healthModule->normalizedCurrentHealth(), 1);

    van.GetComponent<VehicleHealth>()->DestroyVehicle();
    EXPECT_TRUE(world.WaitFor<ResultsWindow>());
    // The results window comes up for a loss too, so only this count tells that the mission was
    // not won.
    EXPECT_EQ(MissionController::MissionsCompletedAmount(), 0);
}

TEST_F(LongTownStory, TheGuardsOfTheStrongboxLeaveTheYardAlone)
{
    world.Start();
    world.Controller().ActivateMission(7);
    world.Run(30s);
    // Full health after thirty seconds means that no guard has come over to hurt him.
    EXPECT_EQ(Player::Instance->healthModule->normalizedCurrentHealth(), 1);
    for (const PlayerAI* guard : world.Current().Object().GetComponentsInChildren<PlayerAI>())
        EXPECT_LT(Distance(guard->Object().Position(), {49, 0, 15}), 6);
}

TEST_F(LongTownStory, EveryMissionIsEndedByItsSite)
{
    world.Start();
    const SceneObject& gateway = *Scenes::FindObject("Ground/Places")->Find("Way To Quarry");
    bool isGateDown = false;
    for (int id = 0; id < std::ssize(world.Controller().missions); id++) {
        SCOPED_TRACE(id);
        // The check comes before the flag is raised, so it lags by one mission: the way is still
        // expected shut when the mission named Gate is about to begin, and open from the next one
        // on.
        EXPECT_EQ(gateway.IsActive(), isGateDown);
        isGateDown = isGateDown || world.Current().Object().Name() == "Gate";
        world.Controller().ActivateMission(id);
        world.Run(3s);
        ASSERT_FALSE(world.Current().isCompleted);
        DoTheWork(id);
        EXPECT_TRUE(world.RunUntil(&MissionOutcome::IsWinUntold, 0.6)) << "Who dies before wins it again.";
        ASSERT_TRUE(world.WaitFor<ResultsWindow>(20));
        ASSERT_EQ(world.Controller().CurrentMission(), id + 1);
        world.Run(2.5s);
        Photograph("Results " + std::to_string(id));
        world.Window<ResultsWindow>().ButtonNormal();
        world.Run(3s);
        HideWindow<RateMeWindow>();
    }
    EXPECT_TRUE(world.Controller().AllNormalMissionsCompleted());
    EXPECT_TRUE(gateway.IsActive());
}

TEST_F(LongTownStory, WhoLeavesAslantGetsToTheQuarryAndBack)
{
    world.Start();
    SceneLoader::Ins->scenes.emplace_back("Quarry");
    Scenes::FindObject("Ground/Places/Gatehouse/Gatehouse")
        ->GetComponent<DemolitionBuilding>()
        ->AllRubbleDestroyedState();
    world.Run(1s);
    // Sets the player down, turns him and holds the forward key until the scene is there and no
    // change is under way. The key is let go before the world settles, so that he does not walk on
    // in the new scene. The headings 110 and -70 are opposite to each other, and both are 20
    // degrees off a straight line through the gate.
    const auto arrivesIn = [this](const char* scene, Vector3 from, float heading) {
        Player::Instance->SetPositionAndRotation(from, Quaternion::Euler(0, heading, 0));
        Input::Press(Key::W);
        const bool isThere = world.RunUntil([scene] { return Scenes::Find(scene) && !SceneLoader::IsChangingScene(); });
        Input::Release(Key::W);
        world.Settle();
        return isThere;
    };
    EXPECT_TRUE(arrivesIn("Quarry", {176, 0, -3}, 110));
    EXPECT_TRUE(arrivesIn("Town", {-73, 0, 6}, -70));
    EXPECT_LT(Player::Instance->Object().Forward().x, 0) << "Who runs on would be back in the quarry.";
}

TEST_F(LongTownStory, ASiteThatWasDoneBeforeTheGameWasClosedStillWins)
{
    Preferences::SetInt("IsMissionInitialized", 5);
    world.Start();
    // The Ref goes empty when its controller is destroyed. The check at the end thus proves that
    // the level was loaded anew and that the win came from the new controller.
    const Ref<MissionController> first = MissionController::Ins;
    // The site is brought down in the old scene without waiting for a win, so the reloaded one has
    // to find it done and end the mission.
    StoryWorld::Current()
        .missionDetails.missionProgressInterface->GetComponent<DemolitionBuilding>()
        ->SetDemolitionCurrentStep(DemolitionBuilding::Demolished);
    GameManager::Ins->ReloadLevel();
    ASSERT_TRUE(world.WaitFor<ResultsWindow>(20));
    EXPECT_FALSE(first);
    EXPECT_EQ(MissionController::MissionsCompletedAmount(), 1);
}
