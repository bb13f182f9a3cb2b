/*
 * Tests the race mission in two settings. RaceGround is a flat collider on which the short tests
 * put cars straight onto the start, the bends and the finish; the long tests drive whole laps
 * through the Town with Hands or keys. ActivateRace makes a race the current bonus mission,
 * StartRace or the player's car crossing the start tunes the cars, and the outcome shows in
 * raceFinished, isCompleted and the stored number of races won. Many checks hang on how long the
 * world runs between two steps, so a changed wait can change what they prove.
 */
#include "Career/Skills/Racing.h"
#include "DrivingKeys.h"
#include "Engine/Base/Random.h"
#include "Engine/Input/Input.h"
#include "Engine/Physics/Colliders/BoxCollider.h"
#include "Engine/Physics/RigidBody.h"
#include "Engine/Store/Preferences.h"
#include "Game/Base/Economy/UpgradeController.h"
#include "Game/Front/Screens/Missions/ResultsWindow.h"
#include "Game/Missions/Hints/IndicatorHintArrow.h"
#include "Game/Missions/IdleMachines.h"
#include "Game/Missions/MissionController.h"
#include "Game/Missions/Races/MissionGenericRacing.h"
#include "Game/Town/Shell/Character/PlayerInteraction.h"
#include "Game/Town/Vehicles/Cars/CarController.h"
#include "Game/Town/Vehicles/Damage/VehicleHealth.h"
#include "Game/Town/Vehicles/Garage/GarageController.h"
#include "Game/Town/Vehicles/Seats/VehicleSync.h"
#include "Game/Town/Vehicles/Traffic/CarAI.h"
#include "Game/Town/Vehicles/Traffic/TrafficController.h"
#include "ScreenWorld.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <array>

using namespace std::chrono_literals;

namespace {

constexpr int Turbo = 5; // Among the upgrades.

PlayerInteraction& Me()
{
    return *Player::Instance->playerInteraction;
}

// Live, as the bonus mission.
MissionGenericRacing& ActivateRace(TestWorld& world, const char* name = "Missions/Race")
{
    // A world that already has a controller, such as the Town, keeps it.
    if (!MissionController::Ins)
        SceneObject::Create("Missions").AddComponent<MissionController>();
    world.RunFrames(3);
    MissionController& controller = *MissionController::Ins;
    // Replaces the whole list, so the race is the one bonus mission that can be activated.
    controller.bonusMissions = {world.Spawn(name).GetComponent<MissionGenericRacing>()};
    controller.ActivateMission(MissionDetails::FirstBonusId);
    // Taken from the controller, because the live mission need not be the object spawned above.
    // Calling this again in the same world replaces the live race, and references to the earlier
    // one must not be relied on.
    return *controller.currentGenericMission->Object().GetComponent<MissionGenericRacing>();
}

// The race on bare ground, with the player in his car.
class RaceGround : public GameWorld {
public:
    // Leaves the player seated in the race's car with the race not yet started; tests that need
    // him on foot take him out first.
    RaceGround()
    {
        SceneObject::Create("Ground").AddComponent<BoxCollider>().SetSize({600, 0.01f, 600});
        Spawn("Samples/Stage");
        Run(0.2s);
        race = ActivateRace(*this);
        RunFrames(2);
        race->playerCar->Object().GetComponent<VehicleSync>()->RequestEntering(0, Me(), false, true);
        Run(0.6s);
    }

    // The path must exist below metaOBJ, since the result is dereferenced unchecked.
    SceneObject& Part(const std::string& path) const { return *race->metaOBJ->Find(path); }
    // Sets the car down on the spot and runs the world for a moment, so that the crossing is
    // noticed.
    void Bring(const Ref<CarController>& car, const std::string& path)
    {
        car->Object().SetPosition(Part(path).Position());
        Run(0.1s);
    }
    // Without these bends the finish counts as a short cut and the race is lost.
    void GoRoundAllBends()
    {
        for (const char* bend : {"First Bend", "Second Bend", "Third Bend", "Last Bend"})
            Bring(race->playerCar, bend);
    }

    Ref<MissionGenericRacing> race;
};

// Braking follows torque at ten to one, so its tolerance is ten times as wide too.
void ExpectTuning(const CarController& car, float speed, float torque)
{
    EXPECT_NEAR(car.maxSpeedKMH, speed, 0.01f);
    EXPECT_NEAR(car.motorForce, torque, 0.1f);
    EXPECT_NEAR(car.brakingForce, 10 * torque, 1);
}

// Ends with the race, or after two minutes.
void DriveLap(TestWorld& world, MissionGenericRacing& race, Hands hands = {})
{
    // The hands are this function's own copy, and the pilot and the racing skill are built on that
    // copy.
    Pilot pilot(hands);
    Racing racing(hands, pilot, race);
    for (int frame = 0; frame < 6000 && !race.raceFinished; frame++) {
        // A new decision is made only when the hands are free, but what they do is committed in
        // each frame.
        if (!hands.AreBusy())
            racing.Work({});
        hands.Commit();
        world.RunFrames(1);
    }
    hands.Commit();
}

bool WinsByTheArrow(int seed)
{
    ScreenWorld world("Brevantor", "Town");
    world.Start();
    // Seeded after the start, so the chance in the race itself depends on the given number.
    Engine::Random::SetSeed(static_cast<std::uint64_t>(seed));
    UpgradeController::Instance->IncreaseUpgrade(Turbo, 1);
    MissionGenericRacing& race = ActivateRace(world);
    SceneObject& car = race.playerCar->Object();
    car.GetComponent<VehicleSync>()->RequestEntering(0, Me(), true, true);
    world.Run(1s);
    const auto& arrow = *Player::Instance->Object().GetComponentInChildren<IndicatorHintArrow>(true);
    for (int frame = 0; frame < 6000 && !race.raceFinished; frame++) {
        // Aims at a point one unit from the car in the direction of the arrow, so the arrow is the
        // sole guide to the course.
        const float turn = DrivingKeys::TurnTo(car, car.Position() + arrow.Object().Forward());
        DrivingKeys::Hold(1, DrivingKeys::SignOf(turn, 4));
        world.RunFrames(1);
    }
    // Lets go of the keys, also when the time ran out before the race ended.
    DrivingKeys::Hold(0, 0);
    return MissionGenericRacing::ComplatedRacesCount() == 1;
}

} // namespace

// The expected values rise with the place in the list: 55 km/h and 500 for the first, 57.5 and 650
// for the second, 60 and 800 for the third. The different speeds are what spreads them out.
TEST(Race, RivalsStandFrozenUntilThePlayerCrossesTheStartAndThenSpreadOut)
{
    RaceGround ground;
    const auto& rivals = ground.race->rivals;
    EXPECT_TRUE(rivals[0]->Body()->IsKinematic());
    ground.Bring(ground.race->playerCar, "Start");
    for (int i = 0; i < 3; i++) {
        const auto place = static_cast<float>(i);
        ExpectTuning(*rivals[i], 55 + 2.5f * place, 500 + 150 * place);
        EXPECT_EQ(rivals[i]->Object().GetComponent<CarAI>()->desiredSpeed, 55 + 2.5f * place);
    }
    ground.Run(1s);
    EXPECT_GT(rivals[0]->currentSpeed, 10);
}

TEST(Race, SendsAwayWhatHeCameInAsHeBoardsItsCar)
{
    RaceGround ground;
    // The bare ground has no such component, and it is what clears the way here.
    SceneObject::Create("Guide").AddComponent<IdleMachines>();
    Me().InstantExitVehicle();
    SceneObject& tipper = ground.Spawn("Vehicles/Machines/Tipper", {100, 0.2f, -100});
    const auto& garage = *ground.Spawn("Vehicles/Garage", {120, 0, -100}).GetComponent<GarageController>();
    ground.Run(3s);
    // Read after three seconds, when the tipper has come to rest.
    const Vector3 home = tipper.Position();
    SceneObject& hisCar = *garage.vehclesInstance.front();
    // Set by hand, as he does not board this car in the test.
    hisCar.GetComponent<VehicleSync>()->wasUsed = true;
    const SceneObject& raceCar = ground.race->playerCar->Object();
    // The four vehicles stand in a row ahead of the race's car, 10, 17, 24 and 31 units away, so
    // that they do not overlap.
    tipper.SetPosition(raceCar.ToWorld({0, 0, 10}));
    hisCar.SetPosition(raceCar.ToWorld({0, 0, 17}));
    // Held by reference, which becomes empty when the car is destroyed; that is how the end tells
    // the stolen car from the untouched one.
    const Ref<SceneObject> stolen = ground.Spawn("Vehicles/Cars/Hatchback", raceCar.ToWorld({0, 0, 24}));
    const Ref<SceneObject> untouched = ground.Spawn("Vehicles/Cars/Hatchback", raceCar.ToWorld({0, 0, 31}));
    ground.RunFrames(2);
    stolen->GetComponent<VehicleSync>()->RequestEntering(0, Me(), false, true);
    ground.Run(1s);
    EXPECT_GT(Distance(tipper.Position(), home), 50) << "Only the car of the race clears its way.";
    raceCar.GetComponent<VehicleSync>()->RequestEntering(0, Me(), false, true);
    ground.Run(1s);
    EXPECT_LT(Distance(tipper.Position(), home), 1);
    // Asks the garage for its car again, so the check does not depend on the earlier object still
    // being there.
    EXPECT_LT(Distance(garage.vehclesInstance.front()->Position(), garage.vehicles.front()->Position()), 1);
    EXPECT_FALSE(stolen);
    EXPECT_TRUE(untouched);
    EXPECT_EQ(&Me().Ride()->Body(), &raceCar);
}

TEST(Race, BeginsWithAWholeCarWhichNobodyMendsOnTheWay)
{
    RaceGround ground;
    SceneObject& car = ground.race->playerCar->Object();
    auto& health = *car.GetComponent<VehicleHealth>();
    // Takes 60 of the 100 points while he is outside and seats him again. Before the start
    // boarding restores them, so 100 is expected; after StartRace the damage stays and 40 are
    // left.
    const auto boardAgain = [&] {
        Me().InstantExitVehicle();
        ground.RunFrames(2);
        health.TakeDamage(60, false, false);
        car.GetComponent<VehicleSync>()->RequestEntering(0, Me(), false, true);
        ground.RunFrames(2);
    };
    boardAgain();
    EXPECT_EQ(health.currentHealth, 100);
    ground.race->StartRace();
    boardAgain();
    EXPECT_EQ(health.currentHealth, 40);
}

TEST(Race, NobodyPushesItsCarAwayBeforeHeBoardsIt)
{
    RaceGround ground;
    Me().InstantExitVehicle();
    // A fresh race, whose car he has not boarded yet.
    SceneObject& car = ActivateRace(ground).playerCar->Object();
    ground.Run(1s);
    const Vector3 start = car.Position();
    SceneObject& other = ground.Spawn("Vehicles/Cars/Hatchback", car.ToWorld({0, 0, 8}));
    other.SetRotation(car.Rotation());
    // Rolls at 15 units a second towards the car from 8 units ahead. Ending less than 6 from the
    // start shows that it came closer, while the car itself may not give way by more than 0.1.
    other.GetComponent<RigidBody>()->SetVelocity(-car.Forward() * 15);
    ground.Run(2s);
    EXPECT_LT(Distance(other.Position(), start), 6);
    EXPECT_LT(Distance(car.Position(), start), 0.1f);
    car.GetComponent<VehicleSync>()->RequestEntering(0, Me(), false, true);
    ground.RunFrames(2);
    // Drives backwards, away from the other car, to show that boarding sets the car free again.
    DrivingKeys::Hold(-1, 0);
    ground.Run(2s);
    DrivingKeys::Hold(0, 0);
    EXPECT_GT(Distance(car.Position(), start), 1);
}

TEST(Race, BeginsInTheCarThatComesWithIt)
{
    RaceGround ground;
    Me().InstantExitVehicle();
    const Ref<CarController> own = ground.Spawn("Vehicles/Cars/Hatchback", {0, 0, 30}).GetComponent<CarController>();
    ground.RunFrames(2);
    own->Object().GetComponent<VehicleSync>()->RequestEntering(0, Me(), false, true);
    ground.Run(0.6s);
    // The player does cross the start, but in a car that is not the race's own.
    ground.Bring(own, "Start");
    EXPECT_FALSE(ground.race->raceStarded);
}

TEST(Race, ASingleRivalIsTheSlowestAndAnEarlyStartDoesNotFreezeHim)
{
    RaceGround ground;
    // Keeps the last rival, who would have been the fastest of three. Alone he is first in the
    // list and gets 55 and 500.
    ground.race->rivals = {ground.race->rivals.back()};
    ground.race->Object().SetActive(false);
    ground.race->Object().SetActive(true);
    // Follows the switching on without a frame between, so nothing that the race does later on
    // waking may freeze the rival again.
    ground.race->StartRace();
    ground.Run(1s);
    ExpectTuning(*ground.race->rivals[0], 55, 500);
    EXPECT_GT(ground.race->rivals[0]->currentSpeed, 10);
}

TEST(Race, EveryWinCostsThePlayersCarAFullTurbo)
{
    struct Case {
        float turbo;
        int racesWon;
        float speed;
        float torque;
    };
    // Without wins a turbo of 6 gives the full 70 and 900. One win uses that up and leaves 55 and
    // 500, and three wins do not push it lower. Of a turbo of 9 one win leaves a part, worth 57.5
    // and 650.
    for (const auto [turbo, racesWon, speed, torque] :
        {Case{0, 0, 55, 500}, Case{6, 0, 70, 900}, Case{6, 1, 55, 500}, Case{9, 1, 57.5f, 650}, Case{6, 3, 55, 500}}) {
        RaceGround ground;
        // A flat curve gives the same turbo at whatever level the upgrade has.
        UpgradeController::Instance->GetUpgrade("turbo")->upgradeCurve = Curve::EaseInOut(0, turbo, 1, turbo);
        MissionGenericRacing::SetComplatedRacesCount(racesWon);
        ground.race->StartRace();
        // A second start must change nothing: were the cars tuned again with 50 wins, the case
        // with full turbo would lose its 70.
        MissionGenericRacing::SetComplatedRacesCount(50);
        ground.race->StartRace();
        ExpectTuning(*ground.race->playerCar, speed, torque);
        EXPECT_EQ(ground.race->missionDetails.failTextKey == "mission.race.failed", speed < 70)
            << "More turbo would not help.";
    }
}

TEST(Race, ItsCarObeysTurboAloneAndTheTopLevelIsAlwaysEnough)
{
    RaceGround ground;
    // Raises the upgrades before turbo in the list, none of which may show in the race's car.
    for (int upgrade = 0; upgrade < Turbo; upgrade++)
        UpgradeController::Instance->IncreaseUpgrade(upgrade, 50);
    UpgradeController::Instance->IncreaseUpgrade(Turbo, Upgrade::TopLevel);
    MissionGenericRacing::SetComplatedRacesCount(150);
    ground.race->StartRace();
    // Leaves time for anything that would tune the car again while it is being driven.
    ground.Run(4s);
    ExpectTuning(*ground.race->playerCar, 70, 900);
}

TEST(Race, KeepsItsTextForTheLossWhereItHasNoneForWhoHasTurbo)
{
    RaceGround ground;
    ground.race->failTextKeyWithTurbo.clear();
    UpgradeController::Instance->IncreaseUpgrade(Turbo, 2);
    ground.race->StartRace();
    // Shows that he has full turbo, the case in which the other text would be used if there were
    // one.
    EXPECT_EQ(ground.race->playerCar->maxSpeedKMH, 70);
    EXPECT_EQ(ground.race->missionDetails.failTextKey, "mission.race.failed");
}

TEST(Race, IsLostWithItsCarAlsoBeforeTheStart)
{
    RaceGround ground;
    // The start has not been crossed. A loss sets isCompleted just as a win does, so the flag
    // means that the mission is over.
    ground.race->playerCar->Object().GetComponent<VehicleHealth>()->DestroyVehicle();
    ground.Run(3s);
    EXPECT_TRUE(ground.race->isCompleted);
}

TEST(Race, IsWonOnceWhateverElseCrossesTheLineAndIsClearedAwayLater)
{
    RaceGround ground;
    MissionGenericRacing& race = *ground.race;
    ground.Bring(race.playerCar, "Start");
    ground.GoRoundAllBends();
    // The bends are done, so the van is the one thing here that could end the race by mistake.
    SceneObject& stray = ground.Spawn("Vehicles/Cars/Van", ground.Part("Finish").Position());
    ground.Run(0.1s);
    Destroy(&stray);
    EXPECT_FALSE(race.raceFinished);

    race.rivals[0]->Object().SetPosition(ground.Part("Finish").ToWorld({0, 0, -15}));
    ground.Bring(race.playerCar, "Finish");
    // Both calls come after the win and must neither undo it nor count it twice.
    race.MissionFailed();
    race.MissionCompleted();
    EXPECT_EQ(Preferences::GetInt("ComplatedRacesCount"), 1);
    EXPECT_TRUE(race.isCompleted);
    EXPECT_FALSE(race.rivals[0]->Object().GetComponent<CarAI>()->canDrive) << "He would push the winner on.";

    // The rivals must still be there after 14.5 s and gone one second later, which puts the
    // clearing away at about 15 s after the finish. The player's car stays and can be driven.
    ground.Run(14.5s);
    EXPECT_TRUE(race.rivals[0]->Object().IsActiveInTree());
    ground.Run(1s);
    EXPECT_FALSE(race.rivals[0]->Object().IsActiveInTree());
    EXPECT_FALSE(race.metaOBJ->IsActiveInTree());
    EXPECT_TRUE(race.playerCar->canDrive && race.playerCar->Object().IsActiveInTree());
}

TEST(Race, IsLostToARivalAndByAShortCut)
{
    for (const bool takesShortCut : {false, true}) {
        RaceGround ground;
        MissionGenericRacing& race = *ground.race;
        ground.Bring(race.playerCar, "Start");
        if (!takesShortCut)
            ground.GoRoundAllBends();
        // Either the player reaches the finish without the bends, or a rival gets there first
        // although the player has done them.
        ground.Bring(takesShortCut ? race.playerCar : race.rivals[1], "Finish");
        // A completion reported after the loss must not turn it into a win. The mission ends
        // within the next two seconds, and the number of wins stays at zero.
        race.MissionCompleted();
        EXPECT_TRUE(race.raceFinished);
        EXPECT_FALSE(race.isCompleted);
        ground.Run(2s);
        EXPECT_TRUE(race.isCompleted);
        EXPECT_EQ(MissionGenericRacing::ComplatedRacesCount(), 0);
    }
}

TEST(Race, TheNextMissionTakesThePlayerOutOfTheCarAndTheCarAway)
{
    RaceGround ground;
    const Ref<CarController> car = ground.race->playerCar;
    // Activating the same id again replaces the live race, which empties the reference to its car.
    MissionController::Ins->ActivateMission(MissionDetails::FirstBonusId);
    ground.Run(0.5s);
    EXPECT_FALSE(car);
    EXPECT_FALSE(Me().inVehicle());
    const Vector3 before = Me().Object().Position();
    // Walking proves that he has control on foot again and is not just out of the seat.
    Input::Press(Key::W);
    ground.Run(0.5s);
    EXPECT_GT(Distance(Me().Object().Position(), before), 1);
}

TEST(LongRace, InTheTownItIsWonWithTurboAndLostWithoutAndTheTrafficReturns)
{
    struct Case {
        const char* race;
        int course;
        bool hasTurbo;
    };
    // Adds up the two cases without turbo, of which one at most may be won.
    int winsWithout = 0;
    for (const auto [name, course, hasTurbo] :
        {Case{"Missions/Race", 0, true}, Case{"Missions/Race", 0, false}, Case{"Missions/Rematch", 0, true},
            Case{"Missions/Rematch", 2, true}, Case{"Missions/Rematch", 2, false}}) {
        SCOPED_TRACE(Format("{0} {1} {2}", name, course, hasTurbo));
        ScreenWorld world("Brevantor", "Town");
        Preferences::SetInt("TutorialMoneyGivenUpgradeVehicle", 1);
        // Stored before the world starts; the number picks the course.
        Preferences::SetInt("102_UsedVariants", course);
        world.Start();
        UpgradeController::Instance->IncreaseUpgrade(Turbo, hasTurbo ? 1 : 0);
        MissionGenericRacing& race = ActivateRace(world, name);
        // He is put beside the car rather than seated by a request as on RaceGround.
        Player::Instance->Teleport(race.playerCar->Object().ToWorld({-1.8f, 0.1f, 0}));
        world.Run(1s);

        DriveLap(world, race);

        EXPECT_TRUE(race.raceFinished);
        const int wins = MissionGenericRacing::ComplatedRacesCount();
        if (hasTurbo)
            EXPECT_EQ(wins, 1);
        else
            EXPECT_LE(winsWithout += wins, 1) << "Who makes no mistake may win one.";
        EXPECT_LE(TrafficController::Instance->ActiveCarCount(), 1) << "Only the first can be back.";
        // The traffic need not be back at once, but it has to return before the wait runs out.
        EXPECT_TRUE(world.RunUntil([] { return TrafficController::Instance->ActiveCarCount() > 0; }));
        EXPECT_TRUE(world.RunUntil(&ResultsWindow::IsShown));
        // A lost race must not count as a completed mission.
        EXPECT_EQ(MissionController::MissionsCompletedAmount(), wins);
    }
}

TEST(LongRace, AThumbWinsItWhereverItComesDownOnTheWheel)
{
    // Three places for the thumb, one of them the exact centre, where the grip itself gives no
    // direction.
    for (const Vector2 grip : {Vector2{0, 0.8f}, Vector2{}, Vector2{0.6f, -0.6f}}) {
        SCOPED_TRACE(Format("{0} {1}", grip.x, grip.y));
        ScreenWorld world("Brevantor", "Town");
        world.SetScreen(1200, 540);
        world.Start();
        UpgradeController::Instance->IncreaseUpgrade(Turbo, 1);
        MissionGenericRacing& race = ActivateRace(world);
        Player::Instance->Teleport(race.playerCar->Object().ToWorld({-1.8f, 0.1f, 0}));
        world.Run(1s);
        Hands hands;
        hands.UseThumbs(grip);
        DriveLap(world, race, hands);
        EXPECT_EQ(MissionGenericRacing::ComplatedRacesCount(), 1);
    }
}

// The seeds are tried in turn until one wins, so the test takes longest when it fails.
TEST(LongRace, WhoSteersByTheArrowAloneWinsIt)
{
    // He sees no rivals, so it is chance whether he gets past them.
    EXPECT_TRUE(std::ranges::any_of(std::array{1, 2, 3}, WinsByTheArrow));
}

TEST(Race, OffersTurboUntilTheStartAlsoAsAGenericMission)
{
    ScreenWorld world;
    world.Start();
    auto& controller = SceneObject::Create("Missions").AddComponent<MissionController>();
    // Given as a generic mission, with no bonus in the controller, so the offer cannot depend on
    // the way ActivateRace sets things up.
    controller.genericMissions = {world.Spawn("Missions/Rematch").GetComponent<MissionGenericRacing>()};
    world.RunFrames(3);
    controller.ActiveCurrentMissionAssets();
    world.RunFrames(2);
    EXPECT_FALSE(world.Shows("GameplayWindow/Turbo"));
    Scenes::FindFirst<VehicleSync>()->RequestEntering(0, Me(), false, true);
    world.Run(1s);
    EXPECT_TRUE(world.Shows("GameplayWindow/Turbo"));
    Scenes::FindFirst<MissionGenericRacing>()->StartRace();
    // Looked at without running a frame, so the offer has to end with StartRace itself.
    EXPECT_FALSE(world.Shows("GameplayWindow/Turbo"));
}

TEST(LongRace, TheTrafficStaysAwayOnlyWhileHeIsReadyOrRaces)
{
    ScreenWorld world("Brevantor", "Town");
    world.Start();
    MissionGenericRacing& race = ActivateRace(world);
    SceneObject& car = race.playerCar->Object();
    const auto board = [&] { car.GetComponent<VehicleSync>()->RequestEntering(0, Me(), false, true); };
    const Vector3 start = car.Position();
    // The last way must stay last: activating the mission again takes away the race and the car
    // that the other entries and the loop refer to.
    const std::pair<const char*, std::function<void()>> waysToLeave[] = {
        {"He gets out.", [] { Me().InstantExitVehicle(); }},
        {"He drives away.", [&] { car.SetPosition(start - Vector3::Right() * 100); }},
        {"He takes on something else.",
            [&] {
                race.StartRace();
                MissionController::Ins->ActivateMission(MissionDetails::FirstBonusId);
            }},
    };
    for (const auto& [how, leave] : waysToLeave) {
        SCOPED_TRACE(how);
        // Undoes the driving away, so that boarding happens at the start each time.
        car.SetPosition(start);
        board();
        world.Run(3s);
        // Three seconds after boarding the streets must be empty, or the return of the traffic
        // below would prove nothing.
        EXPECT_EQ(TrafficController::Instance->ActiveCarCount(), 0);
        leave();
        EXPECT_TRUE(world.RunUntil([] { return TrafficController::Instance->ActiveCarCount() > 0; }));
    }
}
