/*
 * Sends a tipper between the places that give and take cargo, and checks amounts, pay and the
 * visible flight of the material. HaulingYard sets up a mission of a given type and seats the
 * player in the truck; ruins, shredder, building plot and warehouse are spawned round it as a test
 * needs them. Loading and unloading then happen by themselves while the truck stands in a zone, so
 * the tests mostly drive or place it, let time pass and compare. The mission's type decides who
 * gives what.
 */
#include "DrivingKeys.h"
#include "Engine/Objects/Scene.h"
#include "Engine/Render/Renderer.h"
#include "Game/Base/Economy/UpgradeController.h"
#include "Game/Missions/Cargo/Shredder/DestroyingMachineController.h"
#include "Game/Missions/Cargo/Shredder/SmelterOreController.h"
#include "Game/Missions/Cargo/TransportingMaterial.h"
#include "Game/Missions/Cargo/WarehouseController.h"
#include "Game/Missions/Construction/ConstructionBuildingController.h"
#include "Game/Missions/Demolition/DemolitionBuilding.h"
#include "Game/Missions/MissionController.h"
#include "Game/Missions/MissionTypes.h"
#include "Game/Missions/Story/Mission.h"
#include "Game/Town/RewardSpots/VideoRewardOnScene.h"
#include "Game/Town/Shell/World/MultiProjectTypeConfig.h"
#include "Game/Town/Vehicles/Tools/TransportingVehicleController.h"
#include "Town/Vehicles/Machines/MachineYard.h"

#include <gtest/gtest.h>

#include <set>
#include <utility>
#include <vector>

using namespace std::chrono_literals;

namespace {

// The player sits in a tipper at the origin, during a mission of the given type.
struct HaulingYard : MachineYard {
    // The controller is disabled and told by hand that its mission has begun, so it does not run a
    // story of its own. All this comes before the truck is boarded.
    explicit HaulingYard(std::string_view missionType)
    {
        auto& mission = SceneObject::Create("Mission").AddComponent<Mission>();
        mission.missionDetails.missionType = missionType;
        auto& missions = SceneObject::Create("Missions").AddComponent<MissionController>();
        missions.SetEnabled(false);
        missions.missions = {mission};
        missions.SetMissionInitialized(true);
        truck = Board("Tipper").transportingVehicleController;
    }

    // With its loading zone round the place.
    DemolitionBuilding& Ruin(const std::string& site, Vector3 place = {})
    {
        // The building is put 6 to the side so that its zone, and not its walls, lies at the
        // place. It gets a frame to come to life before it is torn down, which turns it into
        // rubble to load.
        auto& building = *Spawn("Sites/" + site, place + Vector3{6, 0, 0}).GetComponent<DemolitionBuilding>();
        RunFrames(1);
        building.EnableDemolition();
        building.DestroyAll();
        return building;
    }
    // With its bay at the place, the hopper behind it.
    SmelterOreController& Shredder(Vector3 place = {})
    {
        return *Spawn("Sites/Shredder", place + Vector3{5.5f, 0, -2})
                    .Find("Smelter")
                    ->GetComponent<SmelterOreController>();
    }

    Ref<TransportingVehicleController> truck;
};

// What the smelter pays for twenty units.
float Rate()
{
    // Rounded to whole tens: a default reward of 510 gives 40.8, rounded 41, and so 410.
    return std::round(UpgradeController::Instance->GetDefaultReward() * 0.08f) * 10;
}

} // namespace

TEST(Hauling, TwoLoadsTakeTheShedToTheShredderAndPayForWhatWasCarried)
{
    HaulingYard yard(MissionTypes::TransportRubble);
    const SceneObject& tipper = yard.truck->Object();
    constexpr Vector3 ruin{-0.5f, 0, 12};
    constexpr Vector3 bay{0, 0, -10};
    DemolitionBuilding& shed = yard.Ruin("Shed", ruin);
    SmelterOreController& smelter = yard.Shredder(bay);
    int finished = 0;
    const auto token = shed.OnAllRubbleDestroyedEvent.Subscribe([&] { finished++; });

    // The numbers are what the shed still holds after each trip. The first load takes 12 of its 20
    // units, the second the remaining 8.
    for (const float left : {8.0f, 0.0f}) {
        ASSERT_TRUE(DrivingKeys::RollTo(yard, tipper, ruin));
        yard.Run(5s);
        EXPECT_TRUE(yard.truck->IsFull()) << "Also with the last eight units.";
        EXPECT_TRUE(tipper.Find("Bed/Hold/Load/Rubble")->IsActive());
        ASSERT_TRUE(DrivingKeys::RollTo(yard, tipper, bay + Vector3{0, 0, 2}));
        yard.Run(1s);
        // The y of the up vector is the cosine of the tilt: below 0.9 the bed is raised by more
        // than about 25 degrees, while above 0.999 it lies practically flat.
        EXPECT_LT(tipper.Find("Bed")->Up().y, 0.9f) << "The bed is up.";
        yard.Run(5s);
        EXPECT_TRUE(yard.truck->IsEmpty());
        // The rest may drop slightly below zero with the last load, hence the lower bound.
        EXPECT_NEAR(std::max(shed.LeftRubbleSize, 0.0f), left, 0.01f);
    }
    EXPECT_EQ(finished, 1);

    // A third visit to the empty ruin. It must neither load anything nor announce its end again.
    ASSERT_TRUE(DrivingKeys::RollTo(yard, tipper, ruin));
    yard.Run(12s);
    EXPECT_TRUE(yard.truck->IsEmpty()) << "A spent ruin gives nothing.";
    EXPECT_NEAR(smelter.TotalOreAmount(), 20, 0.01f);
    EXPECT_EQ(smelter.RewardedOreAmount(), smelter.TotalOreAmount());
    // The two loads make 20 units, the very amount that Rate stands for.
    EXPECT_NEAR(smelter.videoRewardOnScene->AmountRewardGranted(), Rate(), 4) << "Each payment drops its fraction.";
    EXPECT_GT(tipper.Find("Bed")->Up().y, 0.999f);
}

TEST(Hauling, TheLoadFliesFromTheTruckIntoTheHopper)
{
    struct Case {
        float heading; // Degrees. The hopper is south of the truck.
        bool isTipping;
    };
    // At 0 degrees the hopper lies behind the truck and the bed can tip into it. Turned by 90 or
    // 180 degrees the truck must throw its load over without raising the bed.
    for (const auto& [heading, isTipping] : {Case{0, true}, {90, false}, {180, false}}) {
        SCOPED_TRACE(heading);
        HaulingYard yard(MissionTypes::TransportRubble);
        const SceneObject& tipper = yard.truck->Object();
        tipper.GetComponent<RigidBody>()->SetRotation(Quaternion::Euler(0, heading, 0));
        // First the cargo is dropped with no shredder about: the bed must stay down.
        yard.truck->LoadCargo(CargoKinds::Rubble, 10);
        yard.truck->ClearCargo("");
        yard.Run(500ms);
        EXPECT_GT(tipper.Find("Bed")->Up().y, 0.999f) << "Nobody wants what it has lost here.";

        yard.Shredder();
        const Vector3 hopper = Scenes::FindObject("Hopper")->Position();
        yard.truck->LoadCargo(CargoKinds::Rubble, 10);
        std::set<const TransportingMaterial*> pieces;
        for (int frame = 0; frame < 300; frame++) {
            yard.RunFrames(1);
            for (const auto* piece : Scenes::FindAll<TransportingMaterial>()) {
                const Vector3 place = piece->Object().Position();
                // Pieces with this name are on their way to the smelter and no longer in flight,
                // so the rules below do not apply to them.
                if (piece->Object().Name() == "material_to_smelter")
                    continue;
                // The insertion succeeds the first time a piece is seen, so its distance to the
                // trailer is checked at the start of its flight and not later.
                if (pieces.insert(piece).second)
                    EXPECT_LT(Distance(place, yard.truck->trailerParent->Position()), 2.5f);
                // Holds in every frame: a piece is either above a height of 2 or within 2.5 of the
                // hopper along both axes. One that fell short or passed through the truck's side
                // low down would break it.
                EXPECT_TRUE(
                    place.y > 2 || (std::abs(place.x - hopper.x) < 2.5f && std::abs(place.z - hopper.z) < 2.5f));
            }
            if (frame == 100)
                EXPECT_EQ(tipper.Find("Bed")->Up().y < 0.9f, isTipping);
        }
        EXPECT_GT(pieces.size(), 100);
    }
}

TEST(Hauling, BricksFlyToWhereTheHouseGrows)
{
    HaulingYard yard(MissionTypes::TransportConstructionMaterials);
    SceneObject& plot = yard.Spawn("Sites/BuildEdnasHouse", {0, 0, 10});
    auto& site = *plot.Find("Edna's House Site")->GetComponent<ConstructionBuildingController>();
    // Much more than the 10 units on the truck, so the site goes on taking bricks until the load
    // is gone.
    site.materialNeededSize = 60;
    site.EnableConstruction();
    yard.truck->LoadCargo(CargoKinds::BuildingMaterials, 10);
    int landed = 0;
    for (int frame = 0; frame < 450; frame++) {
        float top = 0;
        // Notes where each brick is before the frame runs. A reference that is empty afterwards
        // belongs to a brick that has landed, and the note holds its last place.
        std::vector<std::pair<Ref<SceneObject>, Vector3>> flying;
        for (const auto* renderer : Scenes::FindAll<MeshRenderer>()) {
            if (renderer->Object().Name() == "Thrown")
                flying.emplace_back(renderer->Object(), renderer->Object().Position());
            else if (renderer->Object().Parent() == plot.Find("Steps"))
                top = std::max(top, renderer->WorldBounds().Maximum().y);
        }
        yard.RunFrames(1);
        for (const auto& [brick, place] : flying) {
            if (brick)
                continue;
            landed++;
            // The top is that of the steps built so far, or 0 while there are none. A brick may
            // vanish at most 2 above it, so it must come down to the growing house.
            EXPECT_LT(place.y, top + 2);
        }
    }
    EXPECT_TRUE(yard.truck->IsEmpty());
    EXPECT_FALSE(Scenes::FindObject("Thrown"));
    EXPECT_GT(landed, 140) << "From the first moment on.";
}

TEST(Hauling, AnEmptyTruckInTheBayOfTheShredderDoesNotHoldUpALoadedOne)
{
    HaulingYard yard(MissionTypes::TransportOre);
    yard.Shredder();
    const auto& other = yard.Park("Tipper", {-2.8f, 0, 0}).transportingVehicleController;
    // The first round empties the player's truck, which then stays in the bay. The second loads
    // the neighbour, which must be served although the empty one still stands there.
    for (const auto& truck : {yard.truck, other}) {
        truck->LoadCargo(CargoKinds::GoldOre, 10);
        yard.Run(5500ms);
        EXPECT_TRUE(truck->IsEmpty());
    }
}

TEST(Hauling, TheSmelterPaysByTitleOnceTheBeltHasBroughtSomething)
{
    // Ten units are half of the twenty that Rate counts, so 0.5 is the full rate and 0.1 a fifth
    // of it.
    for (const auto& [title, share] : {std::pair{"Brevantor", 0.5f}, {"Glenmorvy", 0.1f}}) {
        SCOPED_TRACE(title);
        HaulingYard yard(MissionTypes::TransportOre);
        MultiProjectTypeConfig::ChooseTitle(title);
        SmelterOreController& smelter = yard.Shredder();
        yard.truck->LoadCargo(CargoKinds::GoldOre, 10);
        yard.Run(5500ms);
        EXPECT_TRUE(yard.truck->IsEmpty());
        // The truck is already empty, but the ore is still on the belt. Payment waits for it to
        // arrive, which the next 11 s allow for.
        EXPECT_EQ(smelter.videoRewardOnScene->AmountRewardGranted(), 0);
        yard.Run(11s);
        EXPECT_NEAR(smelter.videoRewardOnScene->AmountRewardGranted(), Rate() * share, 1);
        EXPECT_FALSE(DestroyingMachineController::Ins->isDestroying);
        EXPECT_FALSE(Scenes::FindObject("material_to_smelter")) << "Nothing falls off the belt or sticks on it.";
    }
}

TEST(Hauling, ARuinLoadsOnlyInAHaulingMissionAndOnlyItsOwnKind)
{
    using namespace CargoKinds;
    struct Case {
        std::string_view mission;
        const char* site;
        std::string_view brought; // One unit.
        std::string_view kind;
        float load; // After a second.
    };
    // One unit of building materials gives way to rubble in a hauling mission, but gold ore stays
    // and blocks the loading. In the demolition mission the ruin gives nothing, whatever is
    // aboard.
    for (const auto& [mission, site, brought, kind, load] :
        {Case{MissionTypes::TransportRubble, "OldHut", "", Rubble, 2},
            {MissionTypes::TransportOre, "OreDeposit", "", GoldOre, 2},
            {MissionTypes::TransportRubble, "Shed", BuildingMaterials, Rubble, 2},
            {MissionTypes::TransportRubble, "Shed", GoldOre, GoldOre, 1},
            {MissionTypes::Demolition, "Shed", BuildingMaterials, BuildingMaterials, 1}}) {
        SCOPED_TRACE(Format("{0} at {1} with {2}", mission, site, brought));
        HaulingYard yard(mission);
        if (!brought.empty())
            yard.truck->LoadCargo(brought, 1);
        const DemolitionBuilding& ruin = yard.Ruin(site);
        yard.Run(1s);
        EXPECT_EQ(yard.truck->currentCargoType, kind);
        EXPECT_NEAR(yard.truck->cargoLoadedSize, load, 0.21f);
        // Where the kind has stayed, nothing was taken from the ruin. Otherwise the whole load
        // came from it, so the unit brought along was thrown away and not counted in.
        EXPECT_NEAR(ruin.temporaryTakenRubble, kind == brought ? 0 : yard.truck->cargoLoadedSize, 0.01f);
    }
}

TEST(Hauling, TheWarehouseFillsATruckOnlyForBuilding)
{
    using namespace CargoKinds;
    constexpr std::string_view building = MissionTypes::TransportConstructionMaterials;
    struct Case {
        std::string_view mission;
        std::string_view brought;
        bool isNoticed;
        int timesFilled;
    };
    // A truck with rubble is not even noticed. One with gold ore, or one in a mission of another
    // type, is noticed but gets nothing.
    for (const auto& [mission, brought, isNoticed, timesFilled] :
        {Case{building, "", true, 1}, {building, BuildingMaterials, true, 1}, {building, Rubble, false, 0},
            {building, GoldOre, true, 0}, {MissionTypes::TransportRubble, "", true, 0}}) {
        SCOPED_TRACE(Format("{0} with {1}", mission, brought));
        HaulingYard yard(mission);
        if (!brought.empty())
            yard.truck->LoadCargo(brought, 1);
        auto& warehouse = *yard.Spawn("Sites/Warehouse", {0, 0, 14}).GetComponent<WarehouseController>();
        int entered = 0;
        int filled = 0;
        const auto entering = warehouse.OnVehicleEnteredEvent.Subscribe([&] { entered++; });
        const auto filling = warehouse.OnVehicleLoadedEvent.Subscribe([&] { filled++; });
        ASSERT_TRUE(DrivingKeys::RollTo(yard, yard.truck->Object(), warehouse.TargetPosition()));
        yard.Run(5s);
        // Entering may be announced more than once, so any number will do; the filling is counted
        // exactly.
        EXPECT_EQ(entered > 0, isNoticed);
        EXPECT_EQ(filled, timesFilled);
        EXPECT_EQ(yard.truck->IsFull(), timesFilled > 0);
    }
}

TEST(Hauling, TheWarehouseShowsItsBayFromTheThirdMissionOn)
{
    HaulingYard yard(MissionTypes::Demolition);
    const auto& warehouse = *yard.Spawn("Sites/Warehouse", {0, 0, 30}).GetComponent<WarehouseController>();
    // Missions count from 0, so 2 is the third. The same warehouse is used for both, since its bay
    // has to appear while it stands there and not just when it is spawned.
    for (const int mission : {1, 2}) {
        MissionController::Ins->SetCurrentMission(mission);
        yard.Run(1100ms);
        EXPECT_EQ(warehouse.parkingZone->IsActive(), mission == 2);
    }
}
