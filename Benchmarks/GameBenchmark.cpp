#include "Engine/Application/Application.h"
#include "Engine/Render/Camera.h"
#include "Engine/Render/Screenshot.h"
#include "Game/Missions/Demolition/DemolitionBuilding.h"
#include "Game/Town/People/AIWaypointSystem.h"
#include "Game/Town/People/PlayerAI.h"
#include "Game/Town/Shell/World/GameManager.h"
#include "Game/Town/Shell/World/RemoteParametersController.h"
#include "Game/Town/Vehicles/Machines/VehicleDriver.h"
#include "Game/Town/Vehicles/Traffic/TrafficController.h"
#include "GameWorld.h"
#include "Wrecker.h"

#include <benchmark/benchmark.h>

#include <chrono>

using namespace std::chrono_literals;

static double MillisecondsSince(std::chrono::steady_clock::time_point start)
{
    return std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - start).count();
}

// Past the loading cover and the choice of a character, which would lie over every picture.
static void BeginToPlay(GameWorld& world)
{
    GameManager::SetIsFirstShow(true);
    world.Launch("Game");
    world.Run(3s);
}

// Spread evenly over all footpaths.
static void AddPeople(GameWorld& world, std::size_t count)
{
    auto waypoints = Scenes::FindAll<AIWaypointSystem>();
    std::erase_if(waypoints, [](const AIWaypointSystem* waypoint) { return waypoint->isCarWaypoint; });
    for (std::size_t i = 0; i < count; i++) {
        AIWaypointSystem& start = *waypoints[i * waypoints.size() / count];
        world.Spawn("Characters/Pedestrian", start.GetRandomPosition()).GetComponent<PlayerAI>()->targetedWaypoint =
            start;
    }
}

// On all lanes, however far from the player.
static void SetTraffic(GameWorld& world, int cars)
{
    TrafficController::Instance->density = cars;
    TrafficController::Instance->range = 400;
    world.Run(20s);
}

// A frame of the town with forty people who stroll through it, and so many cars. 50 times real time is 400
// microseconds.
static void TownWithFortyPeople(benchmark::State& state)
{
    GameWorld world;
    BeginToPlay(world);
    RemoteParametersController::PedestriansDensity() = 0;
    AddPeople(world, 40);
    SetTraffic(world, static_cast<int>(state.range(0)));
    for (auto _ : state)
        world.RunFrames(1);
    state.counters["cars"] = TrafficController::Instance->ActiveCarCount();
}
BENCHMARK(TownWithFortyPeople)->Arg(0)->Arg(30)->Unit(benchmark::kMicrosecond);

// A frame of the town, with its traffic and ten more people, while the excavator tears down a weakened villa of 500
// parts on a free plot. Budget: 2 ms, and none over 16.
static void TownWithHouseComingDown(benchmark::State& state)
{
    GameWorld world;
    BeginToPlay(world);
    const Vector3 plot = Scenes::FindObject("Ground/Places/Second Plot")->Position();
    auto& house = *world.Spawn("Sites/HouseVilla", plot).GetComponent<DemolitionBuilding>();
    auto& machine = *world.Spawn("Vehicles/Machines/Excavator", plot + Vector3(16, 0, 0)).GetComponent<VehicleDriver>();
    world.RunFrames(1);
    Player::Instance->SetInsideVehicle(machine);
    AddPeople(world, 10);
    world.Run(10s);
    house.EnableDemolition();
    house.SetDurability(100, 0);
    Wrecker wrecker(machine.Object(), house);
    double worst = 0;
    for (auto _ : state) {
        wrecker.Steer();
        const auto start = std::chrono::steady_clock::now();
        world.RunFrames(1);
        worst = std::max(worst, MillisecondsSince(start));
    }
    state.counters["fallen"] = house.GetMissionProgress("demolition");
    state.counters["cars"] = TrafficController::Instance->ActiveCarCount();
    state.counters["people"] = static_cast<double>(Scenes::FindAll<PlayerAI>().size());
    state.counters["worstMilliseconds"] = worst;
}
BENCHMARK(TownWithHouseComingDown)->Unit(benchmark::kMicrosecond)->Iterations(900);

// The world anew, as after a death, with its navigation mesh.
static void ReloadTown(benchmark::State& state)
{
    GameWorld world("Town");
    for (auto _ : state) {
        Scenes::Load("Town");
        AddPeople(world, 1);
        world.RunFrames(1);
    }
}
BENCHMARK(ReloadTown)->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime()->UseRealTime();

// Pictures of 960 x 540 on one drive round the ring, twenty on each side. CPU counts all threads: drawing by
// software uses every core.
static void DrawTown(benchmark::State& state)
{
    constexpr int PicturesPerSide = 20;
    constexpr Vector3 Corners[] = {{-66, 3.5f, 47}, {166, 3.5f, 47}, {166, 3.5f, -47}, {-66, 3.5f, -47}};
    Engine::Application application({.isHeadless = true, .drawsHeadless = true});
    GameWorld world;
    BeginToPlay(world);
    RemoteParametersController::PedestriansDensity() = 0;
    AddPeople(world, 20);
    SetTraffic(world, 12);
    auto& camera = SceneObject::Create("Driver").AddComponent<Camera>();
    camera.depth = 1;
    camera.farDistance = 700;
    const auto draw = [&](int picture) {
        const Vector3 from = Corners[picture / PicturesPerSide % 4];
        const Vector3 to = Corners[(picture / PicturesPerSide + 1) % 4];
        camera.Object().SetPose(Lerp(from, to, static_cast<float>(picture % PicturesPerSide) / PicturesPerSide),
            Quaternion::LookRotation(to - from) * Quaternion::Euler(10, 0, 0));
        const auto start = std::chrono::steady_clock::now();
        Engine::TakePicture();
        return MillisecondsSince(start);
    };
    // Every shader is compiled beforehand.
    for (int picture = 0; picture < 4 * PicturesPerSide; picture += 4)
        draw(picture);
    int picture = 0;
    double worst = 0;
    for (auto _ : state)
        worst = std::max(worst, draw(picture++));
    state.counters["worstMilliseconds"] = worst;
}
BENCHMARK(DrawTown)->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime()->UseRealTime()->Iterations(80);
