/*
 * Plays the generic missions, which go on after the story: fights, demolition and construction.
 * EndlessWorld empties the story list and leaves one generic mission; Activate writes the saved
 * counters first and then starts it, because they decide its size, its place and its toughness.
 * The tests then win or lose, by play or by raising the event that play would raise, and read the
 * outcome from the results window and the number of missions completed.
 */
#include "Engine/Navigation/NavigationMesh.h"
#include "Engine/Store/Preferences.h"
#include "Game/Base/Economy/UpgradeController.h"
#include "Game/Front/Screens/Missions/ResultsWindow.h"
#include "Game/Missions/Construction/ConstructionBuildingController.h"
#include "Game/Missions/Demolition/DemolitionBuilding.h"
#include "Game/Missions/Generic/EnemyForces.h"
#include "Game/Missions/Generic/MissionDemolition.h"
#include "Game/Missions/Hints/MissionPath.h"
#include "Game/Missions/MissionController.h"
#include "Game/Town/People/AIWaypointSystem.h"
#include "Game/Town/People/CombatZone.h"
#include "Game/Town/Shell/Character/Health.h"
#include "Game/Town/Shell/Weapons/Weapon.h"
#include "Game/Town/Shell/Weapons/WeaponsController.h"
#include "Game/Town/Vehicles/Machines/VehicleDriver.h"
#include "Game/Town/Vehicles/Machines/VehicleStats.h"
#include "ScreenWorld.h"
#include "Wrecker.h"

#include <gtest/gtest.h>

using namespace std::chrono_literals;

namespace {

// A world whose story is over and whose only generic mission is this one.
class EndlessWorld : public ScreenWorld {
public:
    // The mission is put in by hand, so the lists last only as long as this controller; a test
    // that loads the world anew has to start from ScreenWorld instead.
    explicit EndlessWorld(const std::string& mission, const std::string& world = "Lawn")
        : ScreenWorld("Brevantor", world)
    {
        Start();
        if (!MissionController::Ins)
            SceneObject::Create("Missions").AddComponent<MissionController>();
        RunFrames(3);
        MissionController::Ins->missions.clear();
        MissionController::Ins->genericMissions = {Spawn("Missions/" + mission).GetComponent<MissionGenericBase>()};
    }

    // After so many generic missions, so many of them of this kind.
    MissionGenericBase& Activate(int played = 0, int won = 0)
    {
        // The suffix keeps the count of each controller apart, as in
        // "CurrentGenericMission_Quarry". Both counters must be written before the assets are
        // activated, or the mission starts from the old ones.
        Preferences::SetInt("CurrentGenericMission" + MissionController::Ins->missionControllerSuffix, played);
        MissionController::Ins->genericMissions.front()->SetUsedVariants(won);
        MissionController::Ins->ActiveCurrentMissionAssets();
        RunFrames(3);
        return *MissionController::Ins->currentGenericMission;
    }
    // The amount must be exactly 1, so this suits a world in which one mission is won, and it
    // tells a win from a loss, which shows the same window.
    bool EndsInAWin() { return RunUntil(&ResultsWindow::IsShown) && MissionController::MissionsCompletedAmount() == 1; }
};

// This is the zone's own list and not a copy, so it is valid only as long as the fight's
// container.
const std::vector<Ref<PlayerAI>>& EnemiesOf(const MissionGenericBase& fight)
{
    return fight.container->GetComponent<CombatZone>()->guards;
}

Health& HealthOf(const Ref<PlayerAI>& enemy)
{
    return *enemy->Object().GetComponent<Health>();
}

} // namespace

TEST(GenericMissions, FightsGrowWithTheMissionsPlayed)
{
    EndlessWorld world("ShootOut");
    // The numbers fit five enemies and half a one more for each mission played, with halves going
    // to the even number: 12.5 gives 12 and 15.5 gives 16. At 90 that would be 50, so the 20 is a
    // ceiling.
    for (const auto [played, enemies] : {std::pair{0, 5u}, {15, 12u}, {21, 16u}, {90, 20u}})
        EXPECT_EQ(EnemiesOf(world.Activate(played)).size(), enemies) << played;
    // The loop above ended with 90 missions played, so these are the enemies of the largest fight:
    // damage from 20 to 28, health from 100 to 200.
    for (const Ref<PlayerAI>& enemy : EnemiesOf(*MissionController::Ins->currentGenericMission)) {
        EXPECT_NEAR(enemy->Object().GetComponent<WeaponsController>()->currentWeapon->damage, 24, 4);
        EXPECT_NEAR(HealthOf(enemy).currentHealth, 150, 50);
    }
}

TEST(GenericMissions, EachEnemyHasAPlaceOfHisOwn)
{
    for (const char* name : {"Brawl", "ShootOut"}) {
        EndlessWorld world(name);
        // Ninety missions give the shoot-out its full 20 enemies, which is when places would run
        // short.
        const std::vector<Ref<PlayerAI>>& enemies = EnemiesOf(world.Activate(90));
        for (const Ref<PlayerAI>& one : enemies) {
            // Each is also compared with himself, at distance 0, and the first half of the
            // condition lets that pass.
            for (const Ref<PlayerAI>& other : enemies)
                EXPECT_TRUE(one == other || Distance(one->Object().Position(), other->Object().Position()) > 0.5f);
        }
    }
}

TEST(GenericMissions, AFightIsWonWhenItsLastEnemyFalls)
{
    for (const char* name : {"Brawl", "ShootOut"}) {
        EndlessWorld world(name);
        const MissionGenericBase& fight = world.Activate();
        for (const Ref<PlayerAI>& enemy : EnemiesOf(fight)) {
            world.Run(0.6s);
            EXPECT_FALSE(fight.isCompleted);
            // A blow and not a shot, because a bullet loses the brawl. The check before it shows
            // that the fight is still open while even one enemy stands.
            HealthOf(enemy).TakeDamage(200, AttackType::MMA, {}, true);
        }
        EXPECT_TRUE(world.EndsInAWin());
        // The win has raised the same counter that Activate sets, so the next fight takes the next
        // variant.
        EXPECT_EQ(fight.UsedVariants(), 1);
    }
}

TEST(GenericMissions, AnEnemyWhoIsThrownOnAFootpathDoesNotStrollAway)
{
    for (const char* name : {"Brawl", "ShootOut"}) {
        EndlessWorld world(name);
        const MissionGenericBase& fight = world.Activate();
        SceneObject& enemy = EnemiesOf(fight).front()->Object();
        enemy.SetPosition({20, 0, 20});
        world.Spawn("Worlds/Footpath", enemy.Position());
        world.Run(1s);
        // His waypoint must still be one of the fight's own, although a footpath now lies right
        // under him.
        const auto& post = enemy.GetComponent<PlayerAI>()->currentWaypoint;
        EXPECT_TRUE(post->Object().IsBelow(*fight.container));
    }
}

TEST(GenericMissions, TheWayLeadsRoundTheWallsOfAShootOut)
{
    EndlessWorld world("ShootOut");
    // The world is already running, with someone walking in it, before the walls appear, so the
    // way has to take them in afterwards.
    world.Spawn("Characters/Pedestrian", {20, 0, 20});
    world.RunFrames(1);
    const SceneObject& wall = *world.Activate().container->Find("Front Cover");
    world.Run(1s);
    // From two metres on one side of the wall to two on the other. In the wall's own coordinates
    // the first turn must lie more than two metres to the side, so the way goes round its end and
    // not through it.
    const Vector3 turn = Engine::NavigationMesh::NextTurn(wall.ToWorld({0, 0, -2}), wall.ToWorld({0, 0, 2})).value();
    EXPECT_GT(std::abs(wall.ToLocal(turn).x), 2);
}

TEST(GenericMissions, ABulletInABoxerLosesTheBrawl)
{
    EndlessWorld world("Brawl");
    Health& boxer = HealthOf(EnemiesOf(world.Activate()).back());
    boxer.TakeDamage(10, AttackType::MMA, {}, true);
    // The same damage as the bullet below and still no loss, so it is the type of attack that
    // decides. After the loss the mission stays initialized and nothing is added to the completed
    // ones.
    EXPECT_FALSE(world.RunUntil(&ResultsWindow::IsShown, 1));
    boxer.TakeDamage(10, AttackType::Gun, {}, true);
    EXPECT_TRUE(world.RunUntil(&ResultsWindow::IsShown, 1));
    EXPECT_EQ(MissionController::MissionsCompletedAmount(), 0);
    EXPECT_TRUE(MissionController::Ins->IsMissionInitialized());
}

TEST(GenericMissions, AHouseMovesFromPlotToPlotGrowsTougherAndWinsByFalling)
{
    EndlessWorld world("PullDown", "Quarry");
    // Eight played and four won. The plots take turns, so with three of them the fourth win leads
    // to variant 4 % 3 = 1, while the container's name carries the 4 itself.
    const auto& mission = static_cast<MissionDemolition&>(world.Activate(8, 4));
    EXPECT_EQ(mission.container->Name(), "MissionDemolition_4");
    EXPECT_LT(Distance(MissionPath::missionPosition(), mission.variants[1]->Position()), 0.01f);
    // About 3066.7, so more than half as much again as the 2000 it starts from.
    EXPECT_NEAR(mission.demolitionBuilding->totalBuildingDurability, 2000 + 2000 * 16 / 30.0f, 1);
    // Stands for the fall of the house, so that the win is tested without a machine.
    mission.demolitionBuilding->OnBuildingDemolishedEvent.Raise();
    EXPECT_TRUE(world.EndsInAWin());
}

TEST(GenericMissions, AMissionOfSeveralStepsIsWonByTheLast)
{
    EndlessWorld world("PutUp", "Quarry");
    MissionGenericBase& mission = world.Activate();
    // The call below uses up the first step and leaves the mission open; the completed building
    // supplies the second.
    mission.stepsToComplete = 2;
    mission.MissionCompleted();
    EXPECT_FALSE(mission.isCompleted);
    ConstructionBuildingController::CurrentConstruction->OnBuildingCompletedEvent.Raise();
    EXPECT_TRUE(world.EndsInAWin());
}

TEST(LongGenericMissions, TheFirstBrawlIsWonWithBareFistsInEachOfItsPlaces)
{
    for (int place = 0; place < 3; place++) {
        EndlessWorld world("Brawl", "Town");
        // The number of wins picks the place, so the loop visits all three.
        const MissionGenericBase& fight = world.Activate(0, place);
        for (const char* upgrade : {"power", "health"}) // So that he wins without a step back.
            UpgradeController::Instance->GetUpgrade(upgrade)->IncreaseUpgrade(25);
        Player::Instance->Teleport(fight.container->ToWorld({-8, 0.1f, 0}));
        // Never released: he strikes until the window shows, and no other key is pressed.
        Input::Press(Key::Space);
        world.RunUntil(&ResultsWindow::IsShown, 120);
        EXPECT_EQ(MissionController::MissionsCompletedAmount(), 1) << place;
    }
}

TEST(LongGenericMissions, TheExcavatorPullsDownTheFirstHouseOnEachPlot)
{
    for (int plot = 0; plot < 3; plot++) {
        EndlessWorld world("PullDown", "Quarry");
        const auto& mission = static_cast<MissionDemolition&>(world.Activate(0, plot));
        auto& excavator = *Scenes::FindObject("Machines/Excavator")->GetComponent<VehicleDriver>();
        excavator.SetPositionAndRotation(mission.container->ToWorld({0, 0.1f, -14}), mission.container->Rotation());
        Player::Instance->SetInsideVehicle(excavator);
        Wrecker wrecker(excavator.Object(), *mission.demolitionBuilding);
        // Each turn steers once and then runs two frames. If the time runs out the loop just ends,
        // and the check below names the plot.
        for (const double end = Clock::Time() + 180; !mission.isCompleted && Clock::Time() < end; world.RunFrames(2))
            wrecker.Steer();
        EXPECT_TRUE(world.EndsInAWin()) << plot;
    }
}

TEST(LongGenericMissions, TheTipperBringsWhatTheShopNeedsFromTheQuarrysWarehouse)
{
    EndlessWorld world("PutUp", "Quarry");
    const MissionGenericBase& mission = world.Activate();
    auto& tipper = *Scenes::FindObject("Machines/Tipper")->GetComponent<VehicleDriver>();
    world.Run(2s);
    EXPECT_TRUE(tipper.vehicleStats->getInButton->IsActiveInTree());
    Player::Instance->SetInsideVehicle(tipper);
    const Vector3 bay = Scenes::FindObject("Ground/Places/Warehouse/Warehouse/Bay")->Position();
    for (int trip = 0; trip < 8 && !mission.isCompleted; trip++) {
        // The tipper is set down at the bay to load and at the plot to unload, up to 8 seconds
        // each. Eight trips therefore take 128 seconds at most.
        for (const Vector3 stop : {bay, mission.container->ToWorld({0, 0, -9})}) {
            tipper.SetPositionAndRotation(stop, Quaternion::Euler({0, 90, 0}));
            tipper.DisableKinematic();
            world.RunUntil([&] { return mission.isCompleted; }, 8);
        }
    }
    EXPECT_TRUE(world.EndsInAWin());
}

TEST(LongGenericMissions, AfterALossTheWorldIsLoadedAnewWithTheSameMission)
{
    // The count is saved before Start, as a player would bring it along, and the lists are the
    // world's own, so that they are there again after loading.
    ScreenWorld world("Brevantor", "Quarry");
    Preferences::SetInt("CurrentGenericMission_Quarry", 1);
    world.Start();
    const Ref<MissionController> before = MissionController::Ins;
    before->ActiveCurrentMissionAssets();
    before->currentGenericMission->MissionFailed();
    world.Run(5s);
    world.Press(Key::Escape);

    // A reference to the static itself, so it shows the new controller as soon as there is one,
    // while the copy in before turns false when the old one is destroyed. The condition needs
    // both, or it could be met by the controller that has just lost.
    const Ref<MissionController>& after = MissionController::Ins;
    ASSERT_TRUE(world.RunUntil([&] { return !before && after && after->currentGenericMission; }));
    EXPECT_EQ(after->currentGenericMission->missionDetails.id, 111);
    EXPECT_FALSE(after->currentGenericMission->isCompleted);
}

TEST(LongRiver, WhoWadesIntoItLoses)
{
    EndlessWorld world("Brawl", "Town");
    world.Activate();
    // The bank first, where two seconds must do no harm, and then the river bed, 1.8 metres lower.
    Player::Instance->Teleport({50, 0, -82});
    EXPECT_FALSE(world.RunUntil(&ResultsWindow::IsShown, 2));
    Player::Instance->Teleport({50, -1.8f, -92});
    EXPECT_TRUE(world.RunUntil(&ResultsWindow::IsShown, 2));
}
