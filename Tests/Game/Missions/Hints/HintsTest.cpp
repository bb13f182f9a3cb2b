/*
 * Checks when the hint arrow is shown, where it points and which highlights are lit with it, and
 * how the minimap places its markers. The tests build a small yard, put bare components where
 * goals, sites and controllers should be, begin a mission by hand and let some time run before
 * they look. The arrow can be away in two ways, which are checked differently: its indicator is
 * inactive, or it is active but shrunk to a scale of zero. Directions are compared from the
 * player's body, so he has to be where the test supposes him.
 */
#include "Engine/Canvas/Layout/LayoutRect.h"
#include "Engine/Canvas/Picture.h"
#include "Engine/Navigation/NavigationMesh.h"
#include "Engine/Physics/Colliders/BoxCollider.h"
#include "Engine/Render/Camera.h"
#include "Engine/Render/Renderer.h"
#include "Game/Base/Economy/Wallet.h"
#include "Game/Base/GameLayers.h"
#include "Game/Missions/Cargo/Shredder/DestroyingMachineController.h"
#include "Game/Missions/Cargo/WarehouseController.h"
#include "Game/Missions/Demolition/DemolitionBuilding.h"
#include "Game/Missions/Demolition/DemolitionBuildingPart.h"
#include "Game/Missions/Ground/ClearArea/ClearAreaController.h"
#include "Game/Missions/Hints/HideIndicatorZone.h"
#include "Game/Missions/Hints/HintController.h"
#include "Game/Missions/Hints/IndicatorHintArrow.h"
#include "Game/Missions/Hints/MiniMapModule.h"
#include "Game/Missions/Hints/ShowIndicator.h"
#include "Game/Missions/Hints/WorldMap.h"
#include "Game/Missions/MissionController.h"
#include "Game/Missions/MissionTypes.h"
#include "Game/Missions/Story/Mission.h"
#include "Game/Town/People/CombatZone.h"
#include "Game/Town/People/PlayerAI.h"
#include "Game/Town/Shell/Cameras/CameraManager.h"
#include "Game/Town/Shell/Character/MMAModule.h"
#include "Game/Town/Shell/Character/PlayerInteraction.h"
#include "Game/Town/Shell/World/MultiProjectTypeConfig.h"
#include "Game/Town/Vehicles/Machines/VehicleStats.h"
#include "Game/Town/Vehicles/Machines/VehiclesController.h"
#include "Game/Town/Vehicles/Seats/VehicleSync.h"
#include "Game/Town/Vehicles/Tools/TransportingVehicleController.h"
#include "Town/Vehicles/Machines/MachineYard.h"

#include <gtest/gtest.h>

#include <set>

using namespace std::chrono_literals;

namespace {

// The object gets its position before the component is added, so a component that looks at its
// place when it is created finds the right one.
template<class T>
T& Place(Vector3 position)
{
    SceneObject& object = SceneObject::Create("Place");
    object.SetPosition(position);
    return object.AddComponent<T>();
}

// Stands in for a loaded save: one mission in a controller that is switched off, so that it does
// not run the list by itself. The mission is marked as live last, when all is filled in. An empty
// type means a job without a machine, and site may stay null.
void BeginMission(std::string_view type, SceneObject* site = nullptr)
{
    auto& mission = Place<Mission>({});
    mission.missionDetails.missionProgressInterface = site;
    mission.missionDetails.missionType = type;
    auto& controller = Place<MissionController>({});
    controller.SetEnabled(false);
    controller.missions = {mission};
    controller.SetMissionInitialized(true);
}

IndicatorHintArrow& Arrow()
{
    return *Player::Instance->Object().GetComponentInChildren<IndicatorHintArrow>(true);
}

// A dot product above 0.99 allows about 8 degrees to either side. The way to the goal is
// flattened, so its height does not matter, but a tilt of the arrow would count against it.
bool PointsTo(Vector3 goal)
{
    const SceneObject& body = Player::Instance->Object();
    return Dot(Arrow().Object().Forward(), (goal - body.Position()).Flat().Normalized()) > 0.99f;
}

// Tells nothing about scale: an arrow shrunk to zero still counts as shown here, which is why some
// tests look at LocalScale instead.
bool IsArrowShown()
{
    return Arrow().playerIndicator->IsActiveInTree();
}

} // namespace

TEST(HintArrow, MakesRoomForAFight)
{
    MachineYard world;
    Place<MissionPath>({0, 0, 30});
    BeginMission("");
    SceneObject& enemy = world.Spawn("Characters/Pedestrian", Player::Instance->Object().ToWorld({0, 0, 1.5f}));
    enemy.GetComponent<PlayerAI>()->ForceIdle();
    enemy.GetComponent<PlayerAI>()->SetEnemyTarget(&Player::Instance->Object());
    auto& zone = Place<CombatZone>({});
    zone.SetEnabled(false); // It would decide by itself who fights.
    zone.guards = {enemy.GetComponent<PlayerAI>()};
    // His enemy stays set through all the rows below, so that the current zone alone decides
    // whether this is a fight.
    Player::Instance->mmaModule->SetEnemy(&enemy);
    // The rows follow one another in the same world. The third asks that the arrow is still away
    // 0.4 seconds after the fight, and the fourth that it is back after 2 more, so it must not
    // flicker in a short pause.
    for (const auto& [fights, duration, isShown] :
        {std::tuple(false, 0.4s, true), {true, 0.4s, false}, {false, 0.4s, false}, {false, 2s, true}}) {
        CombatZone::CurrentZone = fights ? &zone : nullptr;
        world.Run(duration);
        EXPECT_EQ(Arrow().playerIndicator->LocalScale().x > 0, isShown);
    }
}

TEST(HintArrow, MakesRoomForTheSignOverACar)
{
    MachineYard world;
    Place<MissionPath>({0, 0, 30});
    BeginMission("");
    const SceneObject& body = Player::Instance->Object();
    SceneObject& car = world.Spawn("Vehicles/Cars/RaceCar", body.ToWorld({0, 0, 2}));
    car.SetRotation(body.Rotation() * Quaternion::Euler(0, 90, 0));
    world.Run(1s);
    // The offer to get in is checked along with the arrow in both positions. Otherwise a car that
    // is out of reach would pass for one that leaves room.
    EXPECT_TRUE(Player::Instance->playerInteraction->NearestOffer());
    EXPECT_EQ(Arrow().playerIndicator->LocalScale().x, 0);
    car.SetPosition(body.ToWorld({1, 0, 2}));
    world.Run(1s);
    EXPECT_TRUE(Player::Instance->playerInteraction->NearestOffer());
    EXPECT_GT(Arrow().playerIndicator->LocalScale().x, 0) << "There is room for both.";
}

TEST(HintArrow, IsAwayWhileATruckIsLoadedOrEmptied)
{
    MachineYard world;
    Place<MissionPath>({0, 0, 30});
    BeginMission("");
    TransportingVehicleController& hold = *world.Board("Tipper").transportingVehicleController;
    // Spreads the cargo over ten steps of 0.1 seconds, so that the arrow has to stay away during a
    // steady flow. It is looked at right after the last step, before it has time to return.
    const auto turnOver = [&](bool isLoaded) {
        for (int step = 0; step < 10; step++) {
            if (isLoaded)
                hold.LoadCargo(CargoKinds::Rubble, hold.StepSize());
            else
                hold.UnloadCargo(hold.StepSize());
            world.Run(0.1s);
        }
    };
    // Twenty steps go in before ten come out, so the hold has something to give. The second before
    // each round must bring the arrow back.
    for (const bool isLoaded : {true, true, false}) {
        world.Run(1s);
        EXPECT_GT(Arrow().playerIndicator->LocalScale().x, 0);
        turnOver(isLoaded);
        EXPECT_EQ(Arrow().playerIndicator->LocalScale().x, 0);
    }
}

TEST(HintArrow, IsAwayWhileThePoliceDragADriverOut)
{
    MachineYard world;
    MultiProjectTypeConfig::ChooseTitle("Farrowind");
    Place<MissionPath>({0, 0, 30});
    BeginMission("");
    SceneObject& car = world.Spawn("Vehicles/Cars/Hatchback", Player::Instance->Object().ToWorld({0, 0, 4}));
    Player::Instance->playerInteraction->KickOutOtherPlayer(nullptr, 2, *car.GetComponent<VehicleSync>(), false);
    world.Run(1s);
    EXPECT_FALSE(IsArrowShown());
    world.Run(1.5s);
    EXPECT_TRUE(IsArrowShown());
}

TEST(HintArrow, IsBentWhereHeMustTurnRound)
{
    MachineYard world;
    const auto& goal = Place<MissionPath>({});
    BeginMission("");
    // Collects the meshes the arrow wears; if it looked the same for a goal ahead and one behind,
    // the set would hold a single entry.
    std::set<const Mesh*> looks;
    for (const float ahead : {30.0f, -30.0f}) {
        const SceneObject& camera = CameraManager::Ins->GetActiveCamera()->Object();
        goal.Object().SetPosition(camera.Position() + camera.Forward().Flat().Normalized() * ahead);
        world.Run(1s);
        looks.insert(Arrow().playerIndicator->GetComponent<MeshRenderer>()->mesh.Get());
    }
    EXPECT_EQ(looks.size(), 2);
}

TEST(HintArrow, IsOutOfThePictureOfAFinishedWork)
{
    MachineYard world;
    SceneObject& site = Place<MissionPath>({0, 0, 30}).Object();
    BeginMission("");
    CameraManager::Ins->EnableMissionCompletedAnimatedCamera(site, 1, {});
    world.Run(0.5s);
    EXPECT_FALSE(IsArrowShown());
    world.Run(1s);
    EXPECT_TRUE(IsArrowShown());
}

TEST(HintArrow, LeadsToWhatTheJobNeedsNext)
{
    // Also the index into places below, so both must keep the same order: Site is 0 and lies at
    // {0, 0, 90}, Roller is 5 and lies at {-90, 0, 90}.
    enum Goal { Site, SkidSteer, Tipper, Shredder, Warehouse, Roller };
    struct Case {
        std::string_view job;
        std::optional<Goal> driving;
        float fill;
        Goal goal;
    };
    using namespace MissionTypes;
    // A truck is sent on only when it is full. With rubble, half a load still leads to the site
    // and a whole one to the shredder; with building materials, half a load leads to the warehouse
    // and a whole one to the site. A machine that does not suit the job leads to the one that
    // does.
    for (const auto& [job, driving, fill, goal] :
        std::initializer_list<Case>{{"", {}, 0, Site}, {Demolition, {}, 0, SkidSteer}, {Demolition, SkidSteer, 0, Site},
            {Bulldozer, Tipper, 0, SkidSteer}, {Bulldozer, SkidSteer, 0, Site}, {RoadRoller, SkidSteer, 0, Roller},
            {Mining, Tipper, 0, SkidSteer}, {TransportRubble, {}, 0, Tipper}, {TransportOre, SkidSteer, 0, Tipper},
            {TransportRubble, Tipper, 0.5f, Site}, {TransportRubble, Tipper, 1, Shredder},
            {TransportConstructionMaterials, Tipper, 0.5f, Warehouse},
            {TransportConstructionMaterials, Tipper, 1, Site}}) {
        SCOPED_TRACE(
            Format("{0}, driving {1}, filled {2}", std::string(job), driving ? static_cast<int>(*driving) : -1, fill));
        MachineYard world;
        const Vector3 places[] = {{0, 0, 90}, {-90, 0, 0}, {0, 0, 0}, {90, 0, 0}, {0, 0, -90}, {-90, 0, 90}};
        VehicleDriver& skidSteer = world.Park("SkidSteer", places[SkidSteer]);
        VehicleDriver& tipper = world.Park("Tipper", places[Tipper]);
        const VehicleDriver& roller = world.Park("RoadRoller", places[Roller]);
        Place<VehiclesController>({});
        Place<MissionPath>(places[Site]);
        const Ref<SceneObject> shredderLight = SceneObject::Create("Light");
        const Ref<SceneObject> warehouseLight = SceneObject::Create("Light");
        // Both lights begin dark, so one that is lit later was lit for this goal.
        shredderLight->SetActive(false);
        warehouseLight->SetActive(false);
        Place<DestroyingMachineController>(places[Shredder]).destroyingMachineHighlight = shredderLight;
        Place<WarehouseController>(places[Warehouse]).warehouseHighlight = warehouseLight;
        world.Spawn("Hints/Guide");
        BeginMission(job);
        TransportingVehicleController& hold = *tipper.transportingVehicleController;
        hold.cargoLoadedSize = fill * hold.MaxCargoSize();
        // Knows two machines only: any other value in the table would put him into the skid steer.
        if (driving)
            Player::Instance->SetInsideVehicle(driving == Tipper ? tipper : skidSteer);

        world.Run(1s);

        EXPECT_TRUE(IsArrowShown());
        EXPECT_TRUE(PointsTo(places[goal]));
        EXPECT_EQ(skidSteer.inGameButtonHighlight->IsActive(), goal == SkidSteer);
        EXPECT_EQ(tipper.inGameButtonHighlight->IsActive(), goal == Tipper);
        EXPECT_EQ(roller.inGameButtonHighlight->IsActive(), goal == Roller);
        EXPECT_EQ(shredderLight->IsActive(), goal == Shredder);
        EXPECT_EQ(warehouseLight->IsActive(), goal == Warehouse);

        // Once the mission is no longer live, the machines' highlights must go out too, not just
        // stop changing.
        MissionController::Ins->SetMissionInitialized(false);
        world.Run(0.4s);
        for (const VehicleDriver* machine : std::initializer_list<const VehicleDriver*>{&skidSteer, &tipper, &roller})
            EXPECT_FALSE(machine->inGameButtonHighlight->IsActive());
    }
}

TEST(HintArrow, LeadsToTheNewBulldozerOnlyWhileHeCanHaveIt)
{
    MachineYard world;
    const VehicleDriver& skidSteer = world.Park("SkidSteer", {-90, 0, 0});
    const VehicleDriver& crawler = world.Park("Crawler", {90, 0, 0});
    Place<VehiclesController>({});
    Place<MissionPath>({0, 0, 90});
    world.Spawn("Hints/Guide").GetComponent<HintController>()->caterpillarBulldozerHighlight =
        crawler.inGameButtonHighlight;
    BeginMission(MissionTypes::Bulldozer);
    MissionController::Ins->missions.front()->missionDetails.id = 3;
    MissionController::Ins->SetCurrentMission(3);
    const VehicleParameter& record = *crawler.vehicleStats->vehicleParameter;
    struct Case {
        int money, paid;
        bool isBought, leadsThere;
    };
    // What is paid in counts together with the money: 100 in hand and 200 paid lead to the crawler
    // just as 300 in hand do, while 100 alone do not. Once it is bought, he needs no money at all.
    // Each row sets all three values, so nothing carries over from the row before.
    for (const auto& [money, paid, isBought, leadsThere] :
        {Case{300, 0, false, true}, {100, 200, false, true}, {100, 0, false, false}, {0, 0, true, true}}) {
        SCOPED_TRACE(money);
        Wallet::SetMoneyAmount(money);
        record.SetPartialPaymentAmount(paid);
        record.SetIsBought(isBought);
        world.Run(1s);
        EXPECT_TRUE(PointsTo((leadsThere ? crawler : skidSteer).Object().Position()));
        EXPECT_EQ(crawler.inGameButtonHighlight->IsActive(), leadsThere);
        EXPECT_EQ(skidSteer.inGameButtonHighlight->IsActive(), !leadsThere);
    }
}

TEST(HintArrow, MakesRoomForTheWallThatBurstsAndThenLeadsToWhatStillStands)
{
    MachineYard world;
    SceneObject& shed = world.Spawn("Sites/Shed", {0, 0, 12});
    auto& building = *shed.GetComponent<DemolitionBuilding>();
    world.Board("SkidSteer");
    Place<VehiclesController>({});
    Place<MissionPath>({}).missionTarget = shed;
    world.Spawn("Hints/Guide");
    BeginMission(MissionTypes::Demolition);
    building.EnableDemolition();
    world.Run(1s);
    EXPECT_GT(Arrow().playerIndicator->LocalScale().x, 0);
    world.Hold({Key::W}, 5s);
    EXPECT_EQ(Arrow().playerIndicator->LocalScale().x, 0);

    // Takes away the left and the middle of the shed and leaves the parts from x = 1 on. The arrow
    // must then lean to the right by more than about 17 degrees, which is where its forward x
    // passes 0.3. Parts may be gone already, hence the check.
    for (const auto& part : building.demolitionParts) {
        if (part && part->Object().Position().x < 1)
            part->Free();
    }
    world.Run(0.4s);
    EXPECT_GT(Arrow().Object().Forward().x, 0.3f) << "Not to the middle of the plot.";
}

TEST(HintArrow, LightsTheRubbleForAnEmptyTruckAndSendsTheLastHalfLoadToTheShredder)
{
    MachineYard world;
    auto& shed = *world.Spawn("Sites/Shed", {0, 0, 90}).GetComponent<DemolitionBuilding>();
    TransportingVehicleController& hold = *world.Board("Tipper").transportingVehicleController;
    Place<VehiclesController>({});
    Place<MissionPath>({0, 0, 90});
    Place<DestroyingMachineController>({90, 0, 0});
    world.Spawn("Hints/Guide");
    BeginMission(MissionTypes::TransportRubble);
    shed.EnableDemolition();
    shed.DestroyAll();
    world.Run(1s);
    EXPECT_TRUE(shed.takeRubbleHighlights->IsActive());

    hold.cargoLoadedSize = hold.MaxCargoSize() / 2;
    // Half a load is not enough to leave while this source still has rubble, so the arrow must
    // stay with the site.
    hold.rubbleSource = shed.Object();
    world.Run(1s);
    EXPECT_TRUE(PointsTo({0, 0, 90}));
    // Counts all that is left as taken. With nothing more to fetch, the half load has to go to the
    // shredder, and the rubble must no longer be lit.
    shed.temporaryTakenRubble = shed.LeftRubbleSize;
    world.Run(1s);
    EXPECT_TRUE(PointsTo({90, 0, 0}));
    EXPECT_FALSE(shed.takeRubbleHighlights->IsActive());
}

TEST(HintArrow, LeadsAFullTruckToTheShredderAsideWhileTheSiteLiesBehindIt)
{
    MachineYard world;
    Place<BoxCollider>({8, 1, 26}).SetSize({1, 2, 14}); // More room at the left, for whoever turns round.
    Place<Engine::NavigationMesh>({}).size = {80, 4, 80};
    VehicleDriver& tipper = world.Board("Tipper");
    Place<VehiclesController>({});
    Place<MissionPath>({0, 0, -10});
    Place<DestroyingMachineController>({30, 0, 0});
    world.Spawn("Hints/Guide");
    BeginMission(MissionTypes::TransportRubble);
    tipper.transportingVehicleController->cargoLoadedSize = tipper.transportingVehicleController->MaxCargoSize();
    world.Run(0.3s);
    tipper.SetPositionAndRotation({0, 0, 20}, {});
    // The truck now stands at z = 20 and faces positive z. The site at z = -10 is straight behind
    // it, and the shredder is about 124 degrees to its right. The arrow must point directly at the
    // shredder, not along a detour past the site.
    world.Run(1s);
    EXPECT_TRUE(PointsTo({30, 0, 0}));
}

TEST(HintArrow, LeavesTheBuildingNextDoorDarkWhereTheJobHasASiteOfItsOwn)
{
    MachineYard world;
    auto& shed = *world.Spawn("Sites/Shed", {-90, 0, 0}).GetComponent<DemolitionBuilding>();
    shed.EnableDemolition();
    shed.DestroyAll();
    SceneObject& pit = world.Spawn("Sites/BoulderPit", {0, 0, 40});
    pit.GetComponent<ClearAreaController>()->ActivateMissionType(0);
    world.Board("SkidSteer");
    Place<VehiclesController>({});
    world.Spawn("Hints/Guide");
    // Passing the pit as the mission's site is what matters: the shed has rubble to offer as well,
    // but it does not belong to this job.
    BeginMission(MissionTypes::Bulldozer, &pit);
    world.Run(1s);
    EXPECT_TRUE(IsArrowShown());
    EXPECT_FALSE(shed.takeRubbleHighlights->IsActive());
}

TEST(HintArrow, FollowsTheHighestPriorityAndHidesWhereItIsAskedTo)
{
    MachineYard world;
    // A path alone does not bring up the arrow while no mission is live; a ShowIndicator below
    // does.
    Place<MissionPath>({50, 0, -50}).priority = 1;
    world.Run(0.1s);
    EXPECT_FALSE(IsArrowShown());

    auto& detour = Place<ShowIndicator>({-50, 0, 50});
    // Higher than the 1 of the path. That path still waits behind it and takes over once the
    // detour is disabled and a mission has begun.
    detour.priority = 2;
    world.Run(1s);
    EXPECT_TRUE(IsArrowShown() && PointsTo({-50, 0, 50}));

    SceneObject& zone = world.Spawn("Hints/HideZone", Player::Instance->Object().Position());
    world.Run(0.2s);
    EXPECT_FALSE(IsArrowShown());

    zone.SetActive(false);
    detour.SetEnabled(false);
    BeginMission("");
    world.Run(1s);
    EXPECT_TRUE(IsArrowShown() && PointsTo({50, 0, -50}));

    // Overrides the rest: the mission is live and its path still stands, yet the arrow must go.
    IndicatorHintArrow::hideIndicator() = true;
    world.Run(0.1s);
    EXPECT_FALSE(IsArrowShown());
}

TEST(HintArrow, ComesBackWithAMachineThatIsBoardedWhereItHidesForWalkers)
{
    MachineYard world;
    Place<MissionPath>({0, 0, 50});
    BeginMission("");
    SceneObject& zone = world.Spawn("Hints/HideZone", Player::Instance->Object().Position());
    // The zone now answers to the player's layer only. It stays where it is when he boards, so the
    // arrow's return must come from his sitting in a machine.
    zone.GetComponent<HideIndicatorZone>()->triggerLayer = LayerMask::Of({GameLayers::Player});
    world.Run(0.2s);
    EXPECT_FALSE(IsArrowShown());
    world.Board("Tipper");
    world.Run(0.2s);
    EXPECT_TRUE(IsArrowShown());
}

TEST(HintArrow, LeadsAWalkerThroughTheAlleyAndADriverRoundTheHouses)
{
    MachineYard world;
    // Two houses with an alley between them, and the goal beyond.
    Place<BoxCollider>({-16, 1, 0}).SetSize({30, 2, 10});
    // The first house reaches from x = -31 to -1 and this one from 1 to 21, which leaves an alley
    // 2 metres wide: enough for a walker, too narrow for the truck.
    Place<BoxCollider>({11, 1, 0}).SetSize({20, 2, 10});
    Place<Engine::NavigationMesh>({}).size = {80, 4, 80};
    Place<MissionPath>({0, 0, 20});
    const Vector3 start{0.5f, 0, -20};
    // Lets some frames pass before it reads the direction, which would otherwise still belong to
    // the place he was moved from.
    const auto directionFrom = [&] {
        world.Run(0.1s);
        return MissionPath::indicatorDirection();
    };
    Player::Instance->Teleport(start);
    EXPECT_GT(directionFrom().z, 0.99f);

    VehicleDriver& tipper = world.Board("Tipper");
    tipper.SetPositionAndRotation(start, {});
    // The nearer way round is by the right-hand house, whose near corner is at x = 21, z = -5; the
    // expected point lies 3 metres outside it on both axes. The mission's position stays the goal
    // itself, though the direction leads to the corner.
    EXPECT_GT(Dot(directionFrom(), (Vector3(24, 0, -8) - start).Normalized()), 0.99f);
    EXPECT_EQ(MissionPath::missionPosition(), Vector3(0, 0, 20));

    // He who is fast has to brake before the corner.
    tipper.SetPositionAndRotation({16, 0, -10}, Quaternion::Euler(0, 90, 0));
    tipper.DisableKinematic();
    EXPECT_GT(directionFrom().x, 0.9f);
    // Place and heading are the same as a moment ago and only the speed differs. At rest the arrow
    // leads on along the wall; at 15 metres a second it must already lean into the bend. The body
    // was released from kinematic before, as a velocity would not move it otherwise.
    tipper.Object().GetComponent<RigidBody>()->SetVelocity({15, 0, 0});
    EXPECT_GT(directionFrom().z, 0.3f);
}

TEST(HintArrow, LeadsAWalkerRoundTheTrayOfTheSmelter)
{
    MachineYard world;
    world.Spawn("Sites/Shredder");
    Place<Engine::NavigationMesh>({}).size = {40, 4, 40};
    Place<MissionPath>({8, 0, -1.5f});
    Player::Instance->Teleport({3, 0, -1.5f});
    world.Run(0.5s);
    // He and the goal have the same z, so a straight line would give 0 here. More than 0.2 means
    // that he is led round what lies between.
    EXPECT_GT(MissionPath::indicatorDirection().z, 0.2f);
}

TEST(HintArrow, RidesOverTheVehicleAndComesBack)
{
    MachineYard world;
    const SceneObject& arrow = Arrow().Object();
    const VehicleDriver& tipper = world.Board("Tipper");
    world.Hold({Key::W}, 1s);
    // Some distance is allowed because the truck is still moving; after he gets out, the arrow
    // must be almost exactly over him.
    EXPECT_LT(Distance(arrow.Position(), tipper.indicatorHintParent->Position()), 0.2f);

    Player::Instance->playerInteraction->GetOutVehicle();
    world.Run(0.1s);
    EXPECT_LT((arrow.Position() - Player::Instance->Object().Position()).Flat().Length(), 0.01f);
}

TEST(MiniMap, KeepsThePlayerInTheMiddleAndAFarGoalOnTheRim)
{
    MachineYard world;
    const auto& map = *world.Spawn("Screens/Play/Minimap").GetComponent<MiniMapModule>();
    const auto placeOf = [](const Ref<Picture>& picture) {
        return picture->Object().GetComponent<LayoutRect>()->AnchoredPosition();
    };
    world.Run(0.1s);
    EXPECT_FALSE(map.frame->IsActive());

    Place<WorldMap>({10, 0, 0});
    auto& goal = Place<MissionPath>({-50, 0, -20});
    BeginMission("");
    world.Run(0.1s);
    // The image has to be shifted by just the opposite of the player's marker, so that the two
    // cancel out and he stays in the middle of the frame.
    EXPECT_LT((placeOf(map.mapImage) + placeOf(map.playerMarker)).Length(), 0.01f);
    EXPECT_LT(Distance(placeOf(map.mainMissionMarker) - placeOf(map.playerMarker), {0, 50}), 0.5f);

    // Now the goal is farther off than the map shows. Its marker must stay at maxMgn from the
    // player, in the direction of the goal, and not slide out of the frame.
    goal.Object().SetPosition({400, 0, -50});
    world.Run(0.1s);
    EXPECT_LT(Distance(placeOf(map.mainMissionMarker) - placeOf(map.playerMarker), {map.maxMgn, 0}), 0.5f);
}
