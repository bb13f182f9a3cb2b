/*
 * Sends a simulated player along the hint arrow through the missions of several scenes and fails
 * where he gets stuck. BlindDriver loads a scene, notes where the player and the parked machines
 * stand, and then repeats one pattern: put him somewhere, steer by the arrow frame by frame, and
 * stop at the goal or report what he stands against. The poses he starts from and the one where
 * the last way ended are shared by the legs of a trip, so their order matters. DoesWork and
 * TryBoulders drive until the work itself is done, with a limit of time instead of a goal.
 */
#include "Career/Me.h"
#include "DrivingKeys.h"
#include "Engine/Base/Random.h"
#include "Engine/Objects/Scene.h"
#include "Engine/Physics/Colliders/Collider.h"
#include "Engine/Physics/Physics.h"
#include "Engine/Physics/RigidBody.h"
#include "Engine/Store/Preferences.h"
#include "Game/Base/Economy/UpgradeController.h"
#include "Game/Missions/Cargo/Shredder/DestroyingMachineController.h"
#include "Game/Missions/Cargo/WarehouseController.h"
#include "Game/Missions/Generic/MissionGenericBase.h"
#include "Game/Missions/Ground/ClearArea/ClearAreaController.h"
#include "Game/Missions/Hints/IndicatorHintArrow.h"
#include "Game/Missions/Hints/MissionPath.h"
#include "Game/Missions/Job.h"
#include "Game/Missions/MissionController.h"
#include "Game/Missions/MissionTypes.h"
#include "Game/Missions/Story/Mission.h"
#include "Game/Missions/Story/MissionPart.h"
#include "Game/Town/People/PlayerAI.h"
#include "Game/Town/Shell/Character/PlayerInteraction.h"
#include "Game/Town/Shell/World/RemoteParametersController.h"
#include "Game/Town/Vehicles/Machines/VehicleController.h"
#include "Game/Town/Vehicles/Machines/VehicleDriver.h"
#include "Game/Town/Vehicles/Machines/VehiclesController.h"
#include "Game/Town/Vehicles/Seats/VehicleSync.h"
#include "Game/Town/Vehicles/Tools/TransportingVehicleController.h"
#include "Game/Town/Vehicles/Traffic/TrafficController.h"
#include "GameWorld.h"
#include "Missions/Story/DoTheJob.h"

#include <gtest/gtest.h>

#include <array>
#include <map>

using namespace std::chrono_literals;

namespace {

constexpr double Patience = 2; // Seconds that he may stand still.
// Seconds for one way, however lively he is. It ends a drive in circles, which Patience cannot
// notice because turning counts as moving.
constexpr double LongestWay = 90;
constexpr float TownSpeed = 8; // Metres a second, by car.

struct Pose {
    Vector3 position;
    Quaternion rotation;
};

Pose PoseOf(const SceneObject& object)
{
    return {object.Position(), object.Rotation()};
}

const IndicatorHintArrow& Arrow()
{
    return *Player::Instance->Object().GetComponentInChildren<IndicatorHintArrow>(true);
}

// Degrees, to the right.
float TurnToArrow()
{
    return DrivingKeys::TurnTo(Me::Body(), Me::Body().Position() + Arrow().dir.Flat() * 100);
}

std::vector<Collider*> Touched()
{
    // The sphere sits a metre above the body's origin and is wider for a vehicle, to reach past
    // its hull. Nothing is sifted here, so callers must expect his own colliders in the list.
    return Physics::OverlapSphere(
        Me::Body().ToWorld({0, 1, 0}), Me::Machine() || Me::Car() ? 3.2f : 0.8f, LayerMask::Everything());
}

// A pad or a car's seat may have nothing to touch. To another car, such as one among its rivals, he walks the last
// steps.
bool HasReached(const SceneObject& goal)
{
    // The 18 holds for a car alone. In a machine the limit is 3 as on foot, so a large one may
    // have to arrive by touching something that belongs to the goal.
    return Me::WayTo(goal.Position()) < (Me::Car() ? 18 : 3)
        || std::ranges::any_of(Touched(), [&](const Collider* met) { return met->Object().IsBelow(goal); });
}

// A player without foresight: he steers straight at the arrow, does not look where he goes, and hardly ever reverses.
class BlindDriver {
public:
    // In a title's world, with nobody else about.
    explicit BlindDriver(const char* scene)
        : world(scene)
    {
        world.Spawn("Samples/Stage");
        world.Run(1s);
        MissionController::Ins->OnStartTryLoadMissionSave();
        RemoteParametersController::PedestriansDensity() = 0;
        if (TrafficController::Instance) {
            TrafficController::Instance->density = 0;
            TrafficController::Instance->DisableAllCars();
        }
        // Taken after the second of running and before he drives anything, because later legs
        // start from these poses. The map is keyed by address: a machine that was not listed by
        // now would get a default pose from parked[] in TryMachine.
        start = PoseOf(Player::Instance->Object());
        for (const Ref<VehicleDriver>& machine : Machines())
            parked[machine.Get()] = PoseOf(machine->Object());
    }

    void TryFirstDrive();
    void TryBoulders();
    // With a full truck, where an alley in which no truck can turn lies behind him.
    void TryTurningRound();
    // To its end in two minutes, after the earlier ones. He never lets go of the wheel; only a truck that stands backs
    // off.
    bool DoesWork(int id, const char* machine, int engineLevel);
    void TryStory();
    void TryEndlessJobs();

private:
    // Returns a copy, so a loop may drive and board while the controller changes its own list.
    // Without a controller it is empty and such loops do nothing.
    static std::vector<Ref<VehicleDriver>> Machines()
    {
        return VehiclesController::Instance ? VehiclesController::Instance->vehiclesDrivers
                                            : std::vector<Ref<VehicleDriver>>();
    }
    MissionGenericBase& BeginEndlessJob(int turn);
    static const SceneObject& GoalOf(const MissionGenericBase& mission);
    void TryMission(const MissionDetails& details, const SceneObject& goal);
    void TryOnFoot(const SceneObject& goal, Pose from);
    // Whichever machine the arrow chooses.
    void TryToBoard(Pose from);
    void TryCar(const SceneObject& goal, Pose from);
    void TryStolenCar(Mission& mission);
    void TryMachine(VehicleDriver& machine, std::string_view job, const SceneObject& goal);
    // Turned by so many degrees at the start.
    void TryWay(const std::string& name, const SceneObject& goal, Pose from, std::initializer_list<float> turns);
    // Where he got stuck; empty when he arrived.
    std::string Follow(const SceneObject& goal);
    static void Steer();
    static void Put(Pose pose);

    GameWorld world;
    Pose start;
    std::map<const VehicleDriver*, Pose> parked;
    // Written by TryWay even after a failure, so the next leg then begins where he got stuck.
    Pose arrival; // Where the last way ended.
};

void BlindDriver::Put(Pose pose)
{
    if (VehicleDriver* machine = Me::Machine()) {
        machine->SetPositionAndRotation(pose.position, pose.rotation);
        machine->DisableKinematic();
    } else if (Me::Car()) {
        Me::Body().SetPose(pose.position, pose.rotation);
        // A car keeps its velocity when its pose is set; without this the next way would begin
        // with the speed of the last.
        Me::Body().GetComponent<RigidBody>()->SetVelocity({});
    } else {
        Player::Instance->SetPositionAndRotation(pose.position, pose.rotation);
    }
}

void BlindDriver::Steer()
{
    const float turn = TurnToArrow();
    // Wheels turn it only as it goes.
    const bool rolls = Me::Car() || (Me::Machine() && !Me::Machine()->vehicleController->steeredWheels.empty());
    const bool isHasty = Me::Car() && Me::Speed() > TownSpeed;
    // The condition becomes a throttle of 1 or 0. With the arrow 60 degrees to the right, a truck
    // at speed 2 drives on, since its wheels need the motion to turn it; at 5 it coasts through
    // the bend; a walker or a machine without steered wheels gets no throttle until the arrow is
    // within 20 degrees. A car above TownSpeed coasts even when it heads straight for the goal.
    DrivingKeys::Hold(!isHasty && (std::abs(turn) < 20 || (rolls && Me::Speed() < 3)), DrivingKeys::SignOf(turn, 2));
}

std::string BlindDriver::Follow(const SceneObject& goal)
{
    double movedAt = Clock::Time();
    bool mayBackOff = Me::Car(); // Once, after a bend that was too narrow at his speed.
    Pose last = PoseOf(Me::Body());
    for (const double end = movedAt + LongestWay; Clock::Time() < end; world.RunFrames(1)) {
        const SceneObject& body = Me::Body();
        if (HasReached(goal))
            return {};
        Steer();
        // Measured from the last pose that counted as a movement, not from the last frame, so that
        // slow creeping adds up: at 0.2 metres a frame, the third frame passes the half metre and
        // restarts the patience.
        const bool moves = Distance(body.Position(), last.position) > 0.5f || Angle(body.Rotation(), last.rotation) > 5;
        if (moves) {
            movedAt = Clock::Time();
            last = PoseOf(body);
        } else if (Clock::Time() > movedAt + Patience && std::exchange(mayBackOff, false)) {
            // The exchange is evaluated only once patience has run out, as && stops before it, so
            // the single chance is not spent earlier. Backing off by more than half a metre counts
            // as movement in the next pass and gives him fresh patience.
            DrivingKeys::Hold(-1, 0);
            world.Run(1.5s);
        } else if (Clock::Time() > movedAt + Patience) {
            std::string obstacles;
            for (const Collider* met : Touched()) {
                if (!met->IsTrigger() && !met->Object().IsBelow(body) && met->Object().Position().y > -0.4f)
                    obstacles += " " + met->Object().Path();
            }
            return Format("stands at {0}, {1} before{2}", body.Position().x, body.Position().z, obstacles);
        }
    }
    return Format("still drives about at {0}, {1}", Me::Body().Position().x, Me::Body().Position().z);
}

// Drives the same way once for each turn, from the same pose again. A failure is recorded without
// ending the test, so the other turns and the later legs are still tried.
void BlindDriver::TryWay(
    const std::string& name, const SceneObject& goal, Pose from, std::initializer_list<float> turns)
{
    for (const float turn : turns) {
        Put({from.position, from.rotation * Quaternion::Euler(0, turn, 0)});
        // Follow returns with the keys still held; they are released here so that he begins at
        // rest.
        DrivingKeys::Hold(0, 0);
        world.Run(0.3s);
        const std::string end = Follow(goal);
        if (!end.empty())
            ADD_FAILURE() << name << ", turned by " << turn << ": " << end;
    }
    arrival = PoseOf(Me::Body());
}

// He must have left any vehicle before: Put moves whatever he sits in, and the way would then be
// driven, not walked.
void BlindDriver::TryOnFoot(const SceneObject& goal, Pose from)
{
    TryWay("On foot to " + goal.Path(), goal, from, {0});
}

void BlindDriver::TryToBoard(Pose from)
{
    // He has to stand there for a moment first, because the lit highlight, which shows the arrow's
    // choice, is read afterwards. If no machine is lit, no way is tried.
    Put(from);
    world.Run(0.5s);
    for (const Ref<VehicleDriver>& machine : Machines()) {
        if (machine->inGameButtonHighlight->IsActiveInTree())
            TryOnFoot(*machine->inGameButtonHighlight, from);
    }
}

void BlindDriver::TryCar(const SceneObject& goal, Pose from)
{
    const Ref<SceneObject> car = world.Spawn("Vehicles/Cars/Hatchback", from.position);
    car->GetComponent<VehicleSync>()->RequestEntering(0, *Player::Instance->playerInteraction, true, true);
    world.Run(0.5s);
    TryWay("By car to " + goal.Path(), goal, from, {0});
    DrivingKeys::Hold(0, 0);
    // He is taken back to the start before the car is destroyed, so that he does not sit in it
    // when it goes.
    Player::Instance->Teleport(start.position);
    DestroyNow(car.Get());
}

// He still sits in what he worked with, gets out beside it, catches it on foot, and brings it back.
void BlindDriver::TryStolenCar(Mission& mission)
{
    const Ref<SceneObject> stolen = mission.missionParts.front()->Object().GetComponent<MissionPath>()->missionTarget;
    VehicleDriver& roller = *VehiclesController::Instance->GetVehicleDriver("Road Roller");
    roller.TakePlayer();
    for (const double end = Clock::Time() + LongestWay; Clock::Time() < end && !MissionPath::MustGetOut();
        world.RunFrames(1))
        Steer();
    DrivingKeys::Hold(0, 0);
    EXPECT_TRUE(MissionPath::MustGetOut());
    Player::Instance->playerInteraction->GetOutVehicle();
    world.Run(1s);
    TryOnFoot(*stolen, PoseOf(Player::Instance->Object()));
    roller.SetPositionAndRotation(stolen->ToWorld({0, 0.2f, 8}), stolen->Rotation()); // Where he might have left it.
    stolen->GetComponent<VehicleSync>()->RequestEntering(0, *Player::Instance->playerInteraction);
    world.Run(8s);
    // By now the last part must have become active, and the roller must be back within a metre of
    // its starting position, although it was just put 8 metres in front of the car.
    SceneObject& marker = mission.missionParts.back()->Object();
    EXPECT_TRUE(marker.IsActive());
    EXPECT_LT(Distance(roller.Object().Position(), roller.vehicleStartingPosition), 1) << "It would be in his way.";
    TryWay("In " + stolen->Path(), marker, PoseOf(*stolen), {0});
    DrivingKeys::Hold(0, 0);
    Player::Instance->Teleport(start.position);
    roller.SetStartingPosition();
}

// Makes the round that the job asks of this machine. Without a hold that is one way to the site. A
// truck with building materials goes empty to the warehouse, full to the site and empty back; for
// other loads it goes empty to the goal, full to the shredder and empty back.
void BlindDriver::TryMachine(VehicleDriver& machine, std::string_view job, const SceneObject& goal)
{
    machine.TakePlayer();
    world.Run(0.3s);
    const Pose& bay = parked[&machine];
    TransportingVehicleController* hold = machine.transportingVehicleController.Get();
    const auto tryWay = [&](const char* name, const SceneObject& place, Pose from, bool isFull) {
        if (hold)
            hold->cargoLoadedSize = isFull ? hold->MaxCargoSize() : 0;
        // An exact comparison is enough, since the pose is a copy of the bay's. The straight start
        // comes last, so that arrival is taken from it.
        const bool isParked = from.position == bay.position;
        TryWay(machine.Object().Name() + name, place, from,
            isParked ? std::initializer_list<float>{45, -45, 0} : std::initializer_list<float>{0});
        if (hold)
            hold->cargoLoadedSize = 0;
    };
    const auto turnedTo = [this](const SceneObject& place) {
        // Reads arrival at the moment of the call, so a leg must be asked for right after the one
        // before it. He already faces the next place; turning a truck round is tried in
        // TryTurningRound.
        return Pose{arrival.position, Quaternion::LookRotation((place.Position() - arrival.position).Flat())};
    };
    if (!hold)
        tryWay(" to the site", goal, bay, false);
    else if (job == MissionTypes::TransportConstructionMaterials) {
        const SceneObject& warehouse = WarehouseController::Ins->Object();
        tryWay(" to the warehouse", warehouse, bay, false);
        tryWay(" from there to the site", goal, turnedTo(goal), true);
        tryWay(" back to the warehouse", warehouse, turnedTo(warehouse), false);
    } else {
        const SceneObject& shredder = DestroyingMachineController::Ins->Object();
        tryWay(" to the rubble", goal, bay, false);
        tryWay(" from there to the shredder", shredder, turnedTo(shredder), true);
        tryWay(" back to the rubble", goal, turnedTo(goal), false);
    }
    DrivingKeys::Hold(0, 0);
    Player::Instance->Teleport(start.position);
    machine.SetStartingPosition();
    world.Run(0.3s);
}

void BlindDriver::TryMission(const MissionDetails& details, const SceneObject& goal)
{
    for (const PlayerAI* other : Scenes::FindAll<PlayerAI>()) {
        if (!other->Object().IsBelow(Player::Instance->Object()))
            other->Object().SetActive(false);
    }
    // A type without a job entry needs no machine here, so the goal is tried on foot and then by
    // car from the garage.
    const Job* job = Job::Find(details.missionType);
    if (!job) {
        TryOnFoot(goal, start);
        return TryCar(goal, PoseOf(*Scenes::FindObject("Ground/Places/Garage")));
    }
    TryToBoard(start);
    for (const Ref<VehicleDriver>& machine : Machines()) {
        // The job holds a pointer to a member of the stats, which tells whether a machine suits
        // it. All that suit are tried, not just the one the arrow chose.
        if (machine->vehicleStats.Get()->*job->machine)
            TryMachine(*machine, details.missionType, goal);
    }
    TryToBoard(arrival);
}

void BlindDriver::TryFirstDrive()
{
    const SceneObject& lesson = *Scenes::FindObject("Tutorial");
    lesson.Find("Drive")->SetActive(true);
    TryCar(*lesson.Find("Drive/Square"), PoseOf(*lesson.Find("Car")));
    lesson.Find("Drive")->SetActive(false);
}

// Both machines work in the same world, so activating the mission again has to leave the pit
// uncleared for the second. Standing still is no failure here; only the 120 seconds count.
void BlindDriver::TryBoulders()
{
    constexpr double enough = 120;
    for (const char* machine : {"Skid", "Caterpillar"}) {
        SCOPED_TRACE(machine);
        MissionController::Ins->ActivateMission(1);
        const auto& pit =
            *Scenes::FindObject("Ground/Places/Boulders/Boulder Pit")->GetComponent<ClearAreaController>();
        VehiclesController::Instance->GetVehicleDriver(machine)->TakePlayer();
        for (const double end = Clock::Time() + enough; Clock::Time() < end && !pit.isAreaCleared; world.RunFrames(1))
            Steer();
        DrivingKeys::Hold(0, 0);
        EXPECT_TRUE(pit.isAreaCleared);
    }
}

void BlindDriver::TryTurningRound()
{
    constexpr Vector3 besideTheWarehouse{-59, 0, -25};
    const MissionGenericBase& mission = BeginEndlessJob(1);
    VehicleDriver& tipper = *VehiclesController::Instance->GetVehicleDriver("Tipper");
    tipper.TakePlayer();
    world.Run(1s);
    for (const float heading : {255, 270}) {
        TransportingVehicleController& hold = *tipper.transportingVehicleController;
        hold.cargoLoadedSize = hold.MaxCargoSize();
        // The pose has a default rotation, so the turn is the heading itself: 270 faces along
        // negative x, and 255 is 15 degrees short of that.
        TryWay("Full", GoalOf(mission), {besideTheWarehouse, {}}, {heading});
    }
    DrivingKeys::Hold(0, 0);
}

bool BlindDriver::DoesWork(int id, const char* machine, int engineLevel)
{
    constexpr double enough = 120;
    constexpr float straight = 5; // Degrees.
    UpgradeController::Instance->GetUpgrade("engine")->IncreaseUpgrade(engineLevel);
    MissionController& missions = *MissionController::Ins;
    // Brings the sites to the state in which this mission finds them. For id 3 the missions 0, 1
    // and 2 are done in this order; for id 0 there is nothing to do.
    for (int earlier = 0; earlier < id; earlier++) {
        missions.ActivateMission(earlier);
        missions.SetMissionInitialized(false);
        DoTheJob(missions.missions[static_cast<std::size_t>(earlier)]->missionDetails);
        world.Run(6s);
    }
    missions.ActivateMission(id);
    world.Run(1s);
    MissionDetails& job = *missions.GetCurrentMissionDetails();
    const Ref<VehicleDriver> driven = VehiclesController::Instance->GetVehicleDriver(machine);
    driven->TakePlayer();
    const double begin = Clock::Time();
    double movedAt = begin;
    Vector3 place;
    while (Clock::Time() < begin + enough && job.GetProgress() < 1) {
        DrivingKeys::Hold(1, DrivingKeys::SignOf(TurnToArrow(), straight));
        world.Run(0.1s);
        // The exchange hands back the place of the step before and stores the new one. More than
        // 0.05 metres in 0.1 seconds counts as moving, so anything slower than half a metre a
        // second is standing.
        if (Distance(Me::Body().Position(), std::exchange(place, Me::Body().Position())) > 0.05f) {
            movedAt = Clock::Time();
        } else if (driven->transportingVehicleController && Clock::Time() > movedAt + Patience) {
            // Only a machine with a hold gets here. One with a blade or a bucket keeps pushing,
            // even when what lies before it hardly gives way.
            DrivingKeys::Hold(-1, 0);
            world.Run(1.5s);
        }
    }
    DrivingKeys::Hold(0, 0);
    return job.GetProgress() == 1;
}

void BlindDriver::TryStory()
{
    for (const Ref<Mission>& mission : MissionController::Ins->missions) {
        SCOPED_TRACE(mission->missionDetails.id);
        MissionController::Ins->ActivateMission(mission->missionDetails.id);
        world.Run(2s);
        const auto* path = mission->Object().GetComponent<MissionPath>();
        // Missions that lead to a person are left out: TryMission switches off the people who are
        // not part of the player, and the goal would go with them.
        if (path && !path->missionTarget->GetComponent<PlayerAI>())
            TryMission(mission->missionDetails, *path->missionTarget);
        if (!mission->missionParts.empty())
            TryStolenCar(*mission);
        // Not live any more, it is not won, but the site is as the next one finds it.
        MissionController::Ins->SetMissionInitialized(false);
        DoTheJob(mission->missionDetails);
        world.Run(5s);
    }
}

// Setting the current mission to the size of the list puts it past the last story mission, so that
// activation yields a generic one. The turn must be stored before that, as it selects the job. The
// count of used variants is raised afterwards, so it affects the next time this job comes up.
MissionGenericBase& BlindDriver::BeginEndlessJob(int turn)
{
    MissionController& missions = *MissionController::Ins;
    missions.SetCurrentMission(static_cast<int>(missions.missions.size()));
    Preferences::SetInt("CurrentGenericMission" + missions.missionControllerSuffix, turn);
    missions.ActivateMission(0);
    MissionGenericBase& mission = *missions.currentGenericMission;
    mission.SetUsedVariants(mission.UsedVariants() + 1);
    world.Run(2s);
    return mission;
}

// The path with the highest priority wins, and the first of them if several are equal. The mission
// must have at least one path.
const SceneObject& BlindDriver::GoalOf(const MissionGenericBase& mission)
{
    const auto paths = mission.Object().GetComponentsInChildren<MissionPath>();
    return *(*std::ranges::max_element(paths, {}, &MissionPath::priority))->missionTarget;
}

void BlindDriver::TryEndlessJobs()
{
    constexpr int places = 3;
    for (int turn = 0; turn < places * std::ssize(MissionController::Ins->genericMissions); turn++) {
        SCOPED_TRACE(turn);
        const MissionGenericBase& mission = BeginEndlessJob(turn);
        TryMission(mission.missionDetails, GoalOf(mission));
    }
}

} // namespace

TEST(LongArrow, LeadsThroughTheStoryOfTheTown)
{
    BlindDriver driver("Town");
    driver.TryStory();
    driver.TryEndlessJobs();
}

TEST(LongArrow, LeadsThroughGlenmorvysStoryAndWhatFollows)
{
    BlindDriver driver("FirstDay");
    driver.TryStory();
    driver.TryEndlessJobs();
}

TEST(LongArrow, BringsTheBouldersIntoThePit)
{
    BlindDriver("FirstDay").TryBoulders();
}

TEST(LongArrow, LeadsWhoWorksOnASite)
{
    for (const auto& [scene, id, machine, engineLevel] : {std::tuple("Town", 0, "Skid", 1),
             {"Town", 0, "Excavator", 200}, {"Town", 1, "Tipper", 200}, {"Town", 2, "Tipper", 1},
             {"Town", 4, "Caterpillar", 100}, {"Town", 8, "Skid", 200}, {"Town", 10, "Excavator", 1},
             {"Town", 10, "Caterpillar", 100}, {"FirstDay", 0, "Caterpillar", 1}, {"FirstDay", 3, "Skid", 100}}) {
        // How rubble falls before a blade is chance.
        const bool isDone = std::ranges::any_of(std::array{1, 2, 3}, [&](int seed) {
            // A new driver brings a new world, so nothing is left over from a failed attempt.
            // Seeds 2 and 3 are tried only if the ones before them failed, as any_of stops at the
            // first success.
            BlindDriver driver(scene);
            Engine::Random::SetSeed(static_cast<std::uint64_t>(seed));
            return driver.DoesWork(id, machine, engineLevel);
        });
        EXPECT_TRUE(isDone) << Format("{0} {1} {2} {3}", scene, id, machine, engineLevel);
    }
}

TEST(LongArrow, TurnsATruckRoundWhereThereIsRoom)
{
    BlindDriver("Quarry").TryTurningRound();
}

TEST(LongArrow, LeadsThroughFarrowindsStory)
{
    BlindDriver driver("FirstShift");
    driver.TryFirstDrive();
    driver.TryStory();
}

TEST(LongArrow, LeadsThroughTheQuarrysJobs)
{
    BlindDriver("Quarry").TryEndlessJobs();
}
