/*
 * Plays whole building sites, from knocking them down to putting one up. KnockDown boards a
 * machine, opens the building to damage and lets a Wrecker steer, looking every two frames whether
 * the solid blocks are still near the plot and the machine upright. Other tests look at buildings
 * as they are placed, at the effects of falling blocks, and at what a site remembers when it is
 * placed again.
 */
#include "Engine/Objects/Resources.h"
#include "Engine/Physics/RigidBody.h"
#include "Engine/Render/Camera.h"
#include "Engine/Render/ParticleEmitter.h"
#include "Game/Missions/Construction/ConstructionBuildingController.h"
#include "Game/Missions/Demolition/DemolitionBuilding.h"
#include "Game/Missions/Demolition/DemolitionBuildingPart.h"
#include "Game/Missions/MissionTypes.h"
#include "Game/Town/Shell/Cameras/CameraManager.h"
#include "Game/Town/Vehicles/Tools/TransportingVehicleController.h"
#include "Town/Vehicles/Machines/MachineYard.h"
#include "Wrecker.h"

#include <gtest/gtest.h>

using namespace std::chrono_literals;

namespace {

constexpr Vector3 Plot{0, 0, 16};

DemolitionBuilding& Place(GameWorld& world, const std::string& site)
{
    return *world.Spawn("Sites/" + site, Plot).GetComponent<DemolitionBuilding>();
}

// Whatever is solid lies near the plot, above the ground and no higher than a roof.
void ExpectRubbleInReach(const DemolitionBuilding& building)
{
    // Parts whose collider is off are no longer solid and may be anywhere. The limits are written
    // so that a position that is not a number fails too.
    for (const auto& part : building.demolitionParts) {
        if (!part->Object().GetComponent<Collider>()->IsEnabled())
            continue;
        const Vector3 place = part->Object().Position() - Plot;
        ASSERT_TRUE(place.y > -0.5f && place.y < 15 && place.Flat().Length() < 30)
            << place.x << " " << place.y << " " << place.z;
    }
}

// The seconds that it took, or the limit.
double KnockDown(MachineYard& yard, const std::string& machine, DemolitionBuilding& building, double limit)
{
    SceneObject& vehicle = yard.Board(machine).Object();
    building.EnableDemolition();
    Wrecker wrecker(vehicle, building);
    const double start = Clock::Time();
    // An ASSERT in the rubble check leaves only that helper, so the loop has to ask for failures
    // itself. Otherwise one stray block would be reported again at each step until the time is up.
    while (!building.isDemolished && Clock::Time() < start + limit && !testing::Test::HasFailure()) {
        wrecker.Steer();
        yard.RunFrames(2);
        ExpectRubbleInReach(building);
        EXPECT_GT(vehicle.Up().y, 0.8f);
    }
    // When time runs out this is at least the limit, so a caller that expects less than the limit
    // fails.
    return Clock::Time() - start;
}

} // namespace

TEST(Sites, EveryBlockOfEveryBuildingIsCarried)
{
    for (const char* site : {"Shed", "OldHut", "Gatehouse", "HouseTimbered", "HouseVilla", "HouseTall", "OreDeposit"}) {
        GameWorld world;
        DemolitionBuilding& building = Place(world, site);
        world.RunFrames(1);
        // Looks for parts that nothing carries down to a foundation. The foundations are checked
        // as well, and the last line asks for a mean durability of at least 1 a chunk.
        building.FindFloatingParts();
        EXPECT_FALSE(building.foundations.empty()) << site;
        EXPECT_EQ(building.floatingParts.size(), 0) << site;
        EXPECT_GE(building.totalBuildingDurability, static_cast<float>(building.demolitionChunks.size())) << site;
    }
}

// A falling block takes any template of that folder.
TEST(Sites, EveryEffectOfAFallingBlockShowsAndGoesAway)
{
    GameWorld world;
    const auto paths = Resources::List("Templates/Particles", ".json");
    // Without this an empty folder would pass, as the loop would check nothing.
    ASSERT_FALSE(paths.empty());
    for (const std::string& path : paths) {
        // Cuts off the first folder, since Spawn takes names below the templates. The reference
        // turns false once the effect has removed itself.
        const Ref<SceneObject> effect = world.Spawn(path.substr(path.find('/') + 1));
        world.RunFrames(2);
        EXPECT_TRUE(effect->GetComponent<ParticleEmitter>()->IsPlaying()) << path;
        world.Run(5s);
        EXPECT_FALSE(effect) << path;
    }
}

TEST(Sites, TheSkidSteerKnocksTheShedDown)
{
    MachineYard yard;
    EXPECT_LT(KnockDown(yard, "SkidSteer", Place(yard, "Shed"), 90), 90);
}

TEST(Sites, AFallenShedIsAHeapAgainAfterARestart)
{
    GameWorld world("FlatGround");
    Place(world, "Shed").DestroyAll();
    // The new shed is never hit, so that it lies in a heap can only come from what was kept
    // outside the scene.
    Scenes::Load("FlatGround");
    const DemolitionBuilding& shed = Place(world, "Shed");
    world.Run(3s);
    EXPECT_TRUE(shed.CanGetRubble());
    ExpectRubbleInReach(shed);
    for (const auto& part : shed.demolitionParts)
        ASSERT_LT(part->Object().Position().y, 1.8f);
}

TEST(Sites, TwoLoadsBuildEdnasHouseAndTheCameraGoesRoundIt)
{
    MachineYard yard;
    SceneObject* plot = &yard.Spawn("Sites/BuildEdnasHouse", Plot);
    auto& site = *plot->GetComponentInChildren<ConstructionBuildingController>();
    site.EnableConstruction();
    auto& truck = *yard.Board("Tipper").transportingVehicleController;
    // Two loads of 16 are needed, so the truck must hold 16 at once. After the first the house
    // stands at its tenth step and not yet at the twentieth.
    truck.baseCargoSize = 16;
    truck.LoadCargo(CargoKinds::BuildingMaterials, 16);
    yard.Hold({Key::W}, 3s);
    yard.Run(10s);
    EXPECT_LT(truck.Object().Position().z, Plot.z - 6) << "The fence holds it.";
    EXPECT_NEAR(site.materialDeliveredSize, 16, 0.01f);
    EXPECT_TRUE(Scenes::FindObject("Step 10"));
    EXPECT_FALSE(Scenes::FindObject("Step 20"));

    // The truck still stands at the fence, so this load is delivered without driving.
    truck.LoadCargo(CargoKinds::BuildingMaterials, 16);
    yard.Run(7s);
    ASSERT_TRUE(site.isCompleted);
    const SceneObject& camera = CameraManager::Ins->GetActiveCamera()->Object();
    const Vector3 before = camera.Position() - Plot;
    yard.Run(2s);
    // Measured flat round the plot: 100 degrees in two seconds, so about 50 a second.
    EXPECT_NEAR(Engine::Angle(before.Flat(), (camera.Position() - Plot).Flat()), 100, 5);
    EXPECT_LT(Engine::Angle(camera.Forward(), site.Object().Position() - camera.Position()), 2);
    yard.Run(5s);
    EXPECT_TRUE(plot->Find("House")->IsActiveInTree());

    // The site and its controller go with the plot, so the references to them must not be used
    // below. The new plot has to show the finished house at once, without steps or yard.
    DestroyNow(plot);
    plot = &yard.Spawn("Sites/BuildEdnasHouse", Plot);
    yard.RunFrames(1);
    EXPECT_TRUE(plot->Find("House")->IsActiveInTree());
    EXPECT_FALSE(plot->Find("Steps") || plot->Find("Yard")->IsActive());
}

TEST(LongSites, EveryMachineFinishesItsJobsInTime)
{
    struct Case {
        const char* site;
        const char* machine;
        float durability; // 0: the site's own.
        double seconds;
    };
    for (const auto& [site, machine, durability, seconds] : {Case{"Shed", "SkidSteer", 0, 90},
             {"OldHut", "SkidSteer", 0, 90}, {"OreDeposit", "Excavator", 0, 120}, {"OreDeposit", "SkidSteer", 0, 240},
             {"Gatehouse", "Excavator", 0, 120}, {"Gatehouse", "Crawler", 0, 120}, {"Gatehouse", "SkidSteer", 0, 300},
             {"HouseTimbered", "Excavator", 300, 120}, {"HouseTall", "Excavator", 650, 150},
             {"HouseVilla", "Excavator", 1000, 150}, {"HouseVilla", "Excavator", 3000, 150}}) {
        SCOPED_TRACE(Format("{0} by {1}", site, machine));
        MachineYard yard;
        DemolitionBuilding& building = Place(yard, site);
        // The second value is a twenty-fifth of the first: 300 goes with 12, and 3000 with 120.
        if (durability > 0)
            building.SetDurability(durability, durability / 25);
        const double took = KnockDown(yard, machine, building, seconds);
        EXPECT_LT(took, seconds);
    }
}
