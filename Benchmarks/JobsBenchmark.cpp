/*
 * Measures frames of machines at work in the sample scene: a tipper kept loaded with rubble, and a
 * bulldozer or roller driven straight on. Each benchmark builds a GameWorld, seats the player in a
 * machine through Board and then times single frames. The iteration counts are fixed, so each run
 * covers the same stretch of work and its counter can be compared with that of another run.
 */
#include "DrivingKeys.h"
#include "Game/Missions/MissionTypes.h"
#include "Game/Town/Vehicles/Machines/VehicleDriver.h"
#include "Game/Town/Vehicles/Tools/TransportingVehicleController.h"
#include "GameWorld.h"

#include <benchmark/benchmark.h>

using namespace std::chrono_literals;

namespace {

// The name must be that of an object in the scene that carries a VehicleDriver, since both lookups
// are dereferenced at once.
VehicleDriver& Board(GameWorld& world, const char* machine, Vector3 place)
{
    world.Run(1s);
    auto& vehicle = *Scenes::FindObject(machine)->GetComponent<VehicleDriver>();
    vehicle.SetPositionAndRotation(place, {});
    Player::Instance->SetInsideVehicle(vehicle);
    return vehicle;
}

} // namespace

// A frame in which a tipper that never runs empty feeds shredder, belt and smelter.
static void Shredding(benchmark::State& state)
{
    GameWorld world("Samples/Jobs");
    TransportingVehicleController& hold = *Board(world, "Tipper", {-17.5f, 0, -38}).transportingVehicleController;
    int loads = 0;
    for (auto _ : state) {
        if (hold.IsEmpty()) {
            hold.LoadCargo(CargoKinds::Rubble, hold.MaxCargoSize());
            loads++;
        }
        world.RunFrames(1);
    }
    state.counters["loads"] = loads;
}
BENCHMARK(Shredding)->Unit(benchmark::kMicrosecond)->Iterations(1500);

// A frame in which a machine works straight ahead from the edge of its site.
static void GroundJob(benchmark::State& state, const char* machine, Vector3 start)
{
    GameWorld world("Samples/Jobs");
    const SceneObject& vehicle = Board(world, machine, start).Object();
    DrivingKeys::Hold(1, 0);
    for (auto _ : state)
        world.RunFrames(1);
    // Lets go of what was held before the loop, so that no later benchmark starts with it.
    DrivingKeys::Hold(0, 0);
    state.counters["metres"] = Distance(vehicle.Position(), start);
}
BENCHMARK_CAPTURE(GroundJob, Heap, "Bulldozer Caterpillar", {26, 0, -56})
    ->Unit(benchmark::kMicrosecond)
    ->Iterations(250);
BENCHMARK_CAPTURE(GroundJob, Copse, "Bulldozer Caterpillar", {28, 0, -86})
    ->Unit(benchmark::kMicrosecond)
    ->Iterations(500);
BENCHMARK_CAPTURE(GroundJob, Lane, "Road Roller", {5, 0, -92})->Unit(benchmark::kMicrosecond)->Iterations(500);
