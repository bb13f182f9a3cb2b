/*
 * Follows the hints and tutorials that lead a player from his first steps to the job list, and
 * checks that each appears at its time and goes for good once obeyed. A test starts a world, adds
 * a story of idle missions, spawns the tutorial's prefab and lets time run between inputs.
 * Progress is kept in Preferences, so a stage is chosen by writing it before the tutorial is
 * spawned. Hints also compete with one another: the phone, the upgrade cards and an active mission
 * each hold back the pointer to the next job.
 */
#include "Engine/Physics/Colliders/BoxCollider.h"
#include "Engine/Store/Preferences.h"
#include "Game/Base/ButtonHands.h"
#include "Game/Base/Economy/UpgradeController.h"
#include "Game/Base/Economy/VehicleCatalogue.h"
#include "Game/Base/Economy/Wallet.h"
#include "Game/Front/Screens/Menus/MainMenuWindow.h"
#include "Game/Front/Screens/Missions/MissionSequences.h"
#include "Game/Front/Screens/Missions/MissionsWindow.h"
#include "Game/Front/Screens/Missions/PhoneHUD.h"
#include "Game/Front/Screens/Play/GameplayWindow.h"
#include "Game/Front/Tutorials/DemolitionConstructionManager.h"
#include "Game/Front/Tutorials/DuskmereManager.h"
#include "Game/Front/Tutorials/TutorialManager.h"
#include "Game/Missions/MissionController.h"
#include "Game/Missions/Story/Mission.h"
#include "Game/Town/Shell/Character/PlayerInteraction.h"
#include "Game/Town/Vehicles/Damage/VehicleHealth.h"
#include "Game/Town/Vehicles/Machines/VehicleDriver.h"
#include "Game/Town/Vehicles/Seats/VehicleSync.h"
#include "ScreenWorld.h"

#include <gtest/gtest.h>

using namespace std::chrono_literals;

namespace {

// Five missions that never end.
MissionController& AddStory(int currentMission = 0)
{
    auto& controller = SceneObject::Create("Missions").AddComponent<MissionController>();
    for (int id = 0; id < 5; id++) {
        SceneObject& object = SceneObject::Create("Mission", &controller.Object());
        // Switched off before the Mission is added, so that the component does not come to life
        // with its object.
        object.SetActive(false);
        auto& mission = object.AddComponent<Mission>();
        // The id equals the index in the list, so missions[2] is also the mission with id 2.
        mission.missionDetails.id = id;
        mission.missionDetails.tittleTextKey = mission.missionDetails.descriptionTextKey = "jobs.title";
        controller.missions.emplace_back(mission);
    }
    // Set after the list is filled. Indices 0 to 4 are missions; 5 lies past the last and means
    // that the story is over.
    controller.SetCurrentMission(currentMission);
    return controller;
}

// Garage, get out, missions, handcuffs, melee, weapons.
std::string Permissions(ScreenWorld& world)
{
    // Reads the window's flags and not what is drawn, so a button may be allowed and still be out
    // of sight. For example, "001000" allows the missions button alone.
    const auto& window = world.Window<GameplayWindow>();
    std::string row;
    for (const bool isAllowed :
        {window.allowShowGarageButton, window.allowShowGetOUTButton, window.allowShowMissionsButton,
            window.allowHandcuffButton, window.allowMeleeBeatButton, window.allowWeaponButton})
        row += isAllowed ? '1' : '0';
    return row;
}

DuskmereManager& AddPoliceTutorial(ScreenWorld& world, const char* state)
{
    // The stage must be stored before the spawn, since the manager takes it up when it comes to
    // life. The second that follows lets it set up the stage.
    Preferences::SetText("TutorialState", state);
    auto& manager = *world.Spawn("Tutorials/FirstDrive").GetComponent<DuskmereManager>();
    world.Run(1s);
    return manager;
}

} // namespace

TEST(TutorialSteps, ThePhoneWaitsUntilHeHasWalkedAndTheHintsGoWithTheFirstMission)
{
    ScreenWorld world;
    world.Start();
    MissionController& story = AddStory();
    world.Spawn("Tutorials/FirstSteps", Player::Instance->Object().Position());
    world.Run(6s);
    EXPECT_TRUE(world.Shows("GameplayWindow/Hints/Walk"));
    EXPECT_FALSE(world.Shows("GameplayWindow/Shortcuts/Jobs"));
    EXPECT_TRUE(world.Window<PhoneHUD>().IsHidden());
    // Hiding a step that is not the current one must not end the tutorial.
    TutorialManager::HideStep(std::string(TutorialStep::TakeFirstMission));
    EXPECT_TRUE(TutorialManager::IsTutorialActive());

    // The walk hint needs real movement; the phone follows some time after it, hence the longer
    // wait once the key is released.
    Input::Press(Key::W);
    world.Run(1s);
    Input::Release(Key::W);
    world.Run(2.5s);
    EXPECT_FALSE(world.Shows("GameplayWindow/Hints/Walk"));
    EXPECT_TRUE(world.Shows("GameplayWindow/Hints/Phone"));
    EXPECT_TRUE(world.Window<PhoneHUD>().IsVisible());

    // As when the world is loaded anew after a fall into the river.
    world.Spawn("Tutorials/FirstSteps", Player::Instance->Object().Position());
    world.Run(0.5s);
    story.ActivateMission(0);
    EXPECT_FALSE(world.Shows("GameplayWindow/Hints/Phone"));
    // The tutorial ended with the first mission, so a late call for an early step must not wake
    // it.
    TutorialManager::ShowStep(std::string(TutorialStep::UseJoystick));
    EXPECT_FALSE(TutorialManager::IsTutorialActive());
}

TEST(TutorialSteps, TheHintForSteeringGoesOnceHeDrives)
{
    ScreenWorld world;
    world.Start();
    const SceneObject& machine = world.Spawn("Vehicles/Machines/SkidSteer", {0, 0, 10});
    // Seats the player directly, without the walk to the door or its animation.
    Player::Instance->SetInsideVehicle(*machine.GetComponent<VehicleDriver>());
    world.Run(5s);
    EXPECT_TRUE(world.Shows("GameplayWindow/Steering/Hint"));
    Input::Press(Key::W);
    world.Run(1.1s);
    EXPECT_FALSE(world.Shows("GameplayWindow/Steering/Hint"));
    Input::Release(Key::W);
    // Standing still again must not bring the hint back.
    world.Run(1s);
    EXPECT_FALSE(world.Shows("GameplayWindow/Steering/Hint"));
}

TEST(TutorialSteps, WhereNobodyCallsAHintLeadsToTheJobList)
{
    ScreenWorld world;
    // The tutorial of the upgrade cards goes before the hint to the next job, so it is marked as
    // done here.
    Preferences::SetInt("IsUpgradeButtonsTutorialCompleted", 1);
    world.Start();
    MissionController& story = AddStory(2);
    // Without a call nothing would tell the player of this mission, which is the case the hint is
    // for.
    story.missions[2]->missionDetails.skipPhone = true;
    world.Run(0.2s);
    MissionSequences::Ins->StartNextMission(4); // As after a win: at the start of the game there is a call.
    world.Run(4s);
    // The hint leaves some time first: it is absent 4 s after the request and present after 10 s.
    EXPECT_FALSE(world.Shows("GameplayWindow/Hints/NextJob"));
    world.Run(6s);
    EXPECT_TRUE(world.Shows("GameplayWindow/Hints/NextJob"));
    story.ActivateMission(2);
    EXPECT_FALSE(world.Shows("GameplayWindow/Hints/NextJob"));
}

TEST(TutorialSteps, TheHintAtTheNextJobGivesWayToItsCall)
{
    ScreenWorld world;
    Preferences::SetInt("IsUpgradeButtonsTutorialCompleted", 1);
    world.Start();
    AddStory(1);
    // This mission does have a call. The hint is awaited first, so that its absence below is the
    // work of the phone and not of a hint that had yet to come.
    ASSERT_TRUE(world.RunUntil([&] { return world.Shows("GameplayWindow/Hints/NextJob"); }));
    world.Open<PhoneHUD>();
    EXPECT_FALSE(world.Shows("GameplayWindow/Hints/NextJob"));
}

TEST(TutorialSteps, TheFirstRaceBringsTheMoneyForTurboOnce)
{
    ScreenWorld world;
    world.Start();
    // Raised by hand, the event tells listeners that the player got into a vehicle. No race is
    // active yet, so it brings no money.
    PlayerInteraction::PlayerInOutVehicleEvent().Raise(true);
    EXPECT_EQ(Wallet::MoneyAmount(), 0);

    Preferences::SetInt("IsBonusMissionActive", 5);
    const float price = UpgradeController::Instance->GetCost("turbo");
    PlayerInteraction::PlayerInOutVehicleEvent().Raise(true);
    PlayerInteraction::PlayerInOutVehicleEvent().Raise(true);
    // The gift is the price without its fraction plus 50, and the second boarding adds nothing.
    // Buying turbo therefore leaves exactly 50.
    EXPECT_EQ(Wallet::MoneyAmount(), static_cast<int>(price) + 50);
    world.RunFrames(2);
    EXPECT_TRUE(world.Shows("GameplayWindow/Hints/Turbo"));

    world.Click("GameplayWindow/Turbo");
    EXPECT_EQ(Wallet::MoneyAmount(), 50);
    EXPECT_FALSE(world.Shows("GameplayWindow/Hints/Turbo"));
}

TEST(PoliceTutorial, WhoLosesTheFirstCarWalksTheRest)
{
    ScreenWorld world("Farrowind");
    world.Start();
    AddStory();
    DuskmereManager& tutorial = AddPoliceTutorial(world, "FirstDrive");
    world.Run(3s);
    ASSERT_TRUE(PlayerInteraction::PlayerInVehicle());
    // Far more damage than the car is meant to survive. The drive can then no longer be finished,
    // and the tutorial has to go on to the walking stage by itself.
    tutorial.tutorialFirstDriveCar->Object().GetComponent<VehicleHealth>()->TakeDamage(100000, false, false);
    world.Run(25s);
    EXPECT_EQ(DuskmereManager::TutorialState(), "UseJoystick");
    EXPECT_TRUE(tutorial.tutorialWalkContainer->IsActive());
}

TEST(PoliceTutorial, TheFirstCarLeavesAGapInWhichItIsWedged)
{
    ScreenWorld world("Farrowind");
    world.Start();
    AddStory();
    const Ref<VehicleSync> car = AddPoliceTutorial(world, "FirstDrive").tutorialFirstDriveCar;
    world.Run(3s);
    ASSERT_TRUE(PlayerInteraction::PlayerInVehicle());
    const Vector3 gap = car->Object().Position() + Vector3::Forward() * 30;
    car->Object().SetPosition(gap);
    // One wall stands behind the car and one ahead. Each is 1 thick with its centre 3.2 away, so
    // the inner faces are 2.7 from the middle and the car has 5.4 to stand in.
    for (const float side : {-1.0f, 1.0f}) {
        SceneObject& wall = SceneObject::Create("Wall");
        wall.SetPosition(gap + Vector3::Forward() * (3.2f * side));
        wall.AddComponent<BoxCollider>().SetSize({4, 4, 1});
    }
    // Forward and then backward, three seconds each. It does not matter which of them frees the
    // car, as the distance at the end is measured without a direction.
    for (const Key key : {Key::W, Key::S}) {
        Input::Press(key);
        world.Run(3s);
        Input::Release(key);
    }
    EXPECT_GT(Distance(car->Object().Position(), gap), 10);
}

TEST(PoliceTutorial, EachStageAllowsItsButtons)
{
    ScreenWorld world("Farrowind");
    world.Start();
    MissionController& story = AddStory();
    DuskmereManager& tutorial = AddPoliceTutorial(world, "FirstDrive");
    world.Run(3s);
    EXPECT_TRUE(PlayerInteraction::PlayerInVehicle());
    EXPECT_TRUE(world.Shows("GameplayWindow/Prompt"));
    // During the drive no button is allowed; the player is to follow the prompt.
    EXPECT_EQ(Permissions(world), "000000");

    // Putting the car at the goal spares the drive and ends the stage as an arrival would.
    tutorial.tutorialFirstDriveCar->Object().SetPosition({-46, 0.1f, 0}); // To the square.
    world.RunFrames(5);
    EXPECT_FALSE(world.Shows("GameplayWindow/Prompt"));
    // The hand that points at getting out is separate from the window's permissions, which still
    // read "000000" afterwards.
    EXPECT_TRUE(ButtonHands::Current().getOut);
    world.Press(Key::G);
    world.Run(3s);
    EXPECT_EQ(DuskmereManager::TutorialState(), "UseJoystick");
    EXPECT_EQ(Permissions(world), "000000");
    EXPECT_TRUE(world.Window<PhoneHUD>().IsHidden());
    EXPECT_TRUE(world.Shows("GameplayWindow/Hints/Walk"));
    // Any walking removes the hint, but the stage itself stays until HideTutorial is called for
    // it.
    Input::Press(Key::S);
    world.Run(2s);
    Input::Release(Key::S);
    EXPECT_FALSE(world.Shows("GameplayWindow/Hints/Walk"));
    EXPECT_EQ(DuskmereManager::TutorialState(), "UseJoystick");

    // Ends the walking stage. After a pause the missions button is allowed and the phone comes up
    // by itself.
    tutorial.HideTutorial("UseJoystick");
    world.Run(3.1s);
    EXPECT_EQ(Permissions(world), "001000");
    EXPECT_TRUE(world.Window<PhoneHUD>().IsVisible());
    EXPECT_FALSE(world.Shows("GameplayWindow/Hints/FirstJob")) << "It would lie behind the phone.";

    story.ActivateMission(0);
    EXPECT_EQ(Permissions(world), "111111");

    SceneObject& suspect = SceneObject::Create("Suspect");
    // Narrows the permissions again, although the mission had opened all six: getting out,
    // missions and handcuffs remain.
    tutorial.ShowTutorialHandcuffButton(&suspect);
    EXPECT_EQ(Permissions(world), "011100");
    // The hint depends on the distance to the suspect: out of reach at 3 m, within it at 2 m. The
    // 2.5 below merely tells the two cases apart.
    for (const float metres : {3.0f, 2.0f}) {
        suspect.SetPosition(Player::Instance->Object().Position() + Vector3::Right() * metres);
        world.Run(0.6s);
        EXPECT_EQ(world.Shows("GameplayWindow/Hints/Handcuffs"), metres < 2.5f);
    }
}

TEST(PoliceTutorial, OneHintAtATimeLeadsToTheNextJob)
{
    ScreenWorld world("Farrowind");
    MissionController::SetPlayerMissionsAttempts(1); // Upgrades are due.
    world.Start();
    AddStory(1);
    AddPoliceTutorial(world, "None");
    auto& window = world.Window<GameplayWindow>();
    // Hiding and showing the window acts out a return to the game, on which the hints are chosen
    // anew.
    window.Hide();
    world.Run(1s);
    window.Show();
    window.ShowMainMenuUI();
    world.Run(3s);
    // Both hints are due now, and the upgrade cards come first.
    EXPECT_TRUE(world.Shows("Upgrades/Engine/Tutorial"));
    EXPECT_FALSE(world.Shows("GameplayWindow/Hints/NextJob"));

    // Buying a level finishes the tutorial of the cards, and the waiting hint takes its place at
    // once.
    world.Click("Upgrades/Engine");
    EXPECT_FALSE(world.Shows("Upgrades/Engine/Tutorial"));
    EXPECT_TRUE(world.Shows("GameplayWindow/Hints/NextJob"));
    world.Open<PhoneHUD>();
    EXPECT_FALSE(world.Shows("GameplayWindow/Hints/NextJob"));
}

TEST(PoliceTutorial, AfterARestartInAnyStageAMissionCanBeTaken)
{
    // Each stage gets a world of its own, so nothing done in one round helps the next.
    for (const std::string state : {"UseJoystick", "MissionButton", "HandcuffButton", "None"}) {
        SCOPED_TRACE(state);
        ScreenWorld world("Farrowind");
        world.Start();
        MissionController& story = AddStory();
        AddPoliceTutorial(world, state.c_str());
        world.Run(3s);
        // The two early stages point at the missions button; in the other two the phone has to
        // appear without being asked.
        const bool pointsAtMissions = state == "UseJoystick" || state == "MissionButton";
        EXPECT_EQ(world.Shows("GameplayWindow/Hints/FirstJob"), pointsAtMissions);
        if (!pointsAtMissions)
            EXPECT_TRUE(world.RunUntil([&] { return world.Window<PhoneHUD>().IsVisible(); }, 2));
        world.Open<PhoneHUD>();
        EXPECT_FALSE(world.Shows("GameplayWindow/Hints/FirstJob"));

        // J accepts the mission on the open phone. Whatever the stage was, that must also end the
        // tutorial.
        world.Press(Key::J);
        EXPECT_TRUE(story.IsMissionInitialized());
        EXPECT_FALSE(DuskmereManager::IsTutorialActive());
    }
}

TEST(QuarryTutorial, TheCrawlersMoneyComesOnceAndThePromptEndsWhenItIsSpent)
{
    for (const bool buysIt : {true, false}) {
        ScreenWorld world("Glenmorvy");
        world.Start();
        // With the step before it marked as done, the tutorial goes straight to the crawler.
        Preferences::SetInt("Demolition_GetInSkidSteer_TutorialCompleted", 1);
        AddStory(3).ActivateMission(3);
        world.Spawn("Tutorials/FirstDay");
        // Each return from the menu runs the step again. The sum must be 300 both times, not 600
        // after the second.
        for (int time = 0; time < 2; time++) {
            world.Open<MainMenuWindow>();
            world.Open<GameplayWindow>();
            world.Run(0.5s);
            EXPECT_EQ(Wallet::MoneyAmount(), 300);
            EXPECT_TRUE(world.Shows("GameplayWindow/Prompt"));
        }

        // Buying the crawler ends the prompt, but so does spending a single coin on anything: the
        // step watches the money and must not wait for a purchase that may no longer be
        // affordable.
        if (buysIt)
            VehicleCatalogue::TryBuy(*VehicleCatalogue::GetVehicleParameters("Bulldozer Caterpillar"));
        else
            Wallet::TrySpendMoney(1);
        world.Run(0.6s);
        EXPECT_FALSE(world.Shows("GameplayWindow/Prompt"));
        EXPECT_TRUE(DemolitionConstructionManager::IsTutorialStepCompleted("GetInCaterpillarBulldozer"));
    }
}

TEST(QuarryTutorial, AfterTheStoryAHintLeadsToTheJobList)
{
    ScreenWorld world("Glenmorvy");
    world.Start();
    Preferences::SetInt("Demolition_GetInSkidSteer_TutorialCompleted", 1);
    MissionController& story = AddStory(4);
    world.Spawn("Tutorials/FirstDay");
    // Mission 4 is the last of the five, so the story still has a job to give. With 5 it is over,
    // and the hint points at the job list instead.
    for (const int mission : {4, 5}) {
        story.SetCurrentMission(mission);
        world.Open<MainMenuWindow>();
        world.Open<GameplayWindow>();
        world.Run(1s);
        EXPECT_EQ(world.Shows("GameplayWindow/Hints/NextJob"), mission == 5);
    }
    // A mission already under way silences the hint even after the story.
    story.SetMissionInitialized(true);
    world.Open<MainMenuWindow>();
    world.Open<GameplayWindow>();
    world.Run(1s);
    EXPECT_FALSE(world.Shows("GameplayWindow/Hints/NextJob"));
}

TEST(MainMenu, InsistsOnTheFirstMissionAndOffersUpgradesAfterAnAttempt)
{
    ScreenWorld world("Glenmorvy");
    world.Start();
    AddStory();
    auto& menu = world.Open<MainMenuWindow>();
    EXPECT_TRUE(world.Shows("MainMenuWindow/FirstJob"));
    EXPECT_FALSE(world.Shows("MainMenuWindow/Upgrades"));
    // Until the first mission is taken, neither Start nor Escape leads out of the menu.
    world.Click("MainMenuWindow/Start");
    world.Press(Key::Escape);
    EXPECT_TRUE(menu.IsVisible());

    world.Click("MainMenuWindow/Jobs");
    world.Window<MissionsWindow>().ActivateMission(0);
    world.Run(2s);
    // The missions of this story never end, so the attempt is recorded by hand. The menu is then
    // opened again to take it into account.
    MissionController::SetPlayerMissionsAttempts(1);
    world.Open<MainMenuWindow>();
    EXPECT_FALSE(world.Shows("MainMenuWindow/FirstJob"));
    EXPECT_TRUE(world.Shows("MainMenuWindow/Upgrades"));
    world.Click("MainMenuWindow/Start");
    EXPECT_TRUE(world.Window<GameplayWindow>().IsVisible());
}

TEST(MainMenu, MarksTheWheelFromMissionFourWithFiveDiamonds)
{
    ScreenWorld world("Glenmorvy");
    world.Start();
    MissionController& story = AddStory();
    Preferences::SetInt("IsUpgradeButtonsTutorialCompleted", 1);
    // Both conditions are needed: ten diamonds do not help at mission 3, nor does mission 4 with
    // four. The first entry spells out the tuple, which gives the whole list its type.
    for (const auto& [mission, diamonds, isMarked] : {std::tuple{3, 10, false}, {4, 4, false}, {4, 5, true}}) {
        story.SetCurrentMission(mission);
        Wallet::SetRedDiamondsAmount(diamonds);
        // Going through the game window makes each round open the menu afresh, with the new
        // mission and diamonds.
        world.Open<GameplayWindow>();
        world.Open<MainMenuWindow>();
        world.Run(0.5s);
        EXPECT_EQ(world.Shows("MainMenuWindow/Wheel/Dot"), isMarked);
    }
}
