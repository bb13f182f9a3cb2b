/*
 * Times a frame, or a hundred, of houses that stand, break or come into being. Two benchmarks keep
 * one world for the whole run and step it a frame at a time. The others go through WithFreshHouse,
 * because freeing, enabling or adding a house changes the world and can be measured just once in
 * each. What they pass as preparation runs untimed, and what they pass as measurement is timed.
 */
#include "Engine/Objects/Resources.h"
#include "Game/Missions/Demolition/DemolitionBuilding.h"
#include "Game/Missions/Demolition/DemolitionBuildingPart.h"
#include "Game/Town/Vehicles/Machines/VehicleDriver.h"
#include "GameWorld.h"
#include "Wrecker.h"

#include <benchmark/benchmark.h>

using namespace std::chrono_literals;

namespace {

// DropRoof needs at least this many parts in the building, or its unsigned index would wrap below
// 0.
constexpr std::size_t FallingParts = 150;

// Of about 500 parts, all of which stay when they are loose.
DemolitionBuilding& House(float x = 0)
{
    const Vector3 position{x, 0, 0};
    // The copy is made inactive so that the limit below is set before the building becomes active.
    SceneObject& house =
        Clone(*Resources::Load<SceneObject>("Sites/HouseVilla"), {.position = &position, .isActive = false});
    auto& building = *house.GetComponent<DemolitionBuilding>();
    building.numberActivedRigidBodies2 = 500;
    house.SetActive(true);
    return building;
}

void DropRoof(DemolitionBuilding& building)
{
    // Parts are taken from the end of the list: with 500 of them, the first index is 499.
    for (std::size_t i = 0; i < FallingParts; i++)
        building.demolitionParts[building.demolitionParts.size() - 1 - i]->Free();
}

// Measures the second of two steps, each time in a new world with a house that has settled.
template<class Prepare, class Measure>
void WithFreshHouse(benchmark::State& state, Prepare prepare, Measure measure)
{
    for (auto _ : state) {
        // The clock stands still while the world is built, settles and is prepared. The inner
        // block ends before the clock resumes, so tearing the world down is not timed either.
        state.PauseTiming();
        {
            GameWorld world("FlatGround");
            DemolitionBuilding& building = House();
            world.Run(0.2s);
            prepare(world, building);
            state.ResumeTiming();
            measure(world, building);
            state.PauseTiming();
            state.counters["parts"] = static_cast<double>(building.demolitionParts.size());
        }
        // The timer has to run again before the next pass, which begins by pausing it.
        state.ResumeTiming();
    }
}

// Stands in as the preparation where the measured step needs none.
void Nothing(GameWorld&, DemolitionBuilding&) { }

} // namespace

// A frame. Budget: 20 microseconds.
static void FiveHousesAtRest(benchmark::State& state)
{
    GameWorld world("FlatGround");
    for (const float x : {-40.0f, -20.0f, 0.0f, 20.0f, 40.0f})
        House(x).EnableDemolition();
    // The first second after the houses are enabled is left out of the timing.
    world.Run(1s);
    for (auto _ : state)
        world.RunFrames(1);
}
BENCHMARK(FiveHousesAtRest)->Unit(benchmark::kMicrosecond);

// A frame among all the sample's houses, from the machine's first metre on. Budget while it rams: 200 microseconds.
static void Wreck(benchmark::State& state, const char* machine)
{
    GameWorld world("Samples/Jobs");
    world.Run(1s);
    SceneObject& vehicle = *Scenes::FindObject(machine);
    vehicle.GetComponent<VehicleDriver>()->SetPositionAndRotation({22, 0, -6}, {});
    Player::Instance->SetInsideVehicle(*vehicle.GetComponent<VehicleDriver>());
    auto& building = *Scenes::FindObject("Timbered House")->GetComponent<DemolitionBuilding>();
    Wrecker wrecker(vehicle, building);
    for (auto _ : state) {
        // Steering comes before the frame, so that the frame acts on it, and it is part of the
        // measured time.
        wrecker.Steer();
        world.RunFrames(1);
    }
    state.counters["fallen"] = building.GetMissionProgress("demolition");
}
// Each frame leaves the house more broken, so the number of frames is fixed. With a free number,
// the average would depend on how far the wrecking had come.
BENCHMARK_CAPTURE(Wreck, Ramming, "Skid Steer")->Unit(benchmark::kMicrosecond)->Iterations(500);
BENCHMARK_CAPTURE(Wreck, WholeHouse, "Excavator")->Unit(benchmark::kMicrosecond)->Iterations(1200);

// A hundred frames. Budget: 70 ms.
static void PartsTumbling(benchmark::State& state)
{
    const auto drop = [](GameWorld& world, DemolitionBuilding& building) {
        DropRoof(building);
        // The frame in which the parts come loose belongs to the preparation. It has a benchmark
        // of its own, and here just the hundred frames after it count.
        world.RunFrames(1);
    };
    WithFreshHouse(state, drop, [](GameWorld& world, DemolitionBuilding&) { world.RunFrames(100); });
}
BENCHMARK(PartsTumbling)->Unit(benchmark::kMillisecond)->Iterations(5);

// Budget: 8 ms.
static void FrameThatFreesParts(benchmark::State& state)
{
    WithFreshHouse(state, Nothing, [](GameWorld& world, DemolitionBuilding& building) {
        // Freeing the parts and the frame that follows are timed together, so work put off until
        // that frame is counted too.
        DropRoof(building);
        world.RunFrames(1);
    });
}
BENCHMARK(FrameThatFreesParts)->Unit(benchmark::kMillisecond)->Iterations(10);

// As a generic mission does it. Budget: 16 ms.
static void FrameThatEnablesAHouse(benchmark::State& state)
{
    WithFreshHouse(state, Nothing, [](GameWorld& world, DemolitionBuilding& building) {
        building.EnableDemolition();
        building.SetDurability(500, 20);
        world.RunFrames(1);
    });
}
BENCHMARK(FrameThatEnablesAHouse)->Unit(benchmark::kMillisecond)->Iterations(10);

// From the template, with meshes that are yet to be made.
static void FrameThatMakesAHouse(benchmark::State& state)
{
    WithFreshHouse(state, Nothing, [](GameWorld& world, DemolitionBuilding&) {
        // It stands 30 away from the villa that WithFreshHouse has made. The counter of parts
        // still tells those of the villa, not of this house.
        world.Spawn("Sites/HouseTall", {30, 0, 0});
        world.RunFrames(1);
    });
}
BENCHMARK(FrameThatMakesAHouse)->Unit(benchmark::kMillisecond)->Iterations(10);
