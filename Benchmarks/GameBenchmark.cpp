#include "Engine/Application/Application.h"
#include "Engine/Render/Screenshot.h"
#include "Game/People/AIWaypointSystem.h"
#include "Game/People/PlayerAI.h"
#include "GameWorld.h"

#include <benchmark/benchmark.h>

// A frame of the town with forty people who stroll round the fountain. 50 times real time is 400 microseconds.
static void TownWithFortyPeople(benchmark::State& state)
{
    GameWorld world;
    Engine::Scenes::Load("Game");
    world.Run(std::chrono::seconds(2));
    const auto waypoints = Engine::Scenes::FindAll<AIWaypointSystem>();
    for (std::size_t i = 0; i < 37; i++) {
        AIWaypointSystem& start = *waypoints[i % waypoints.size()];
        Engine::SceneObject& walker = world.Spawn("Characters/Pedestrian", start.GetRandomPosition());
        walker.GetComponent<PlayerAI>()->targetedWaypoint = start;
    }
    world.Run(std::chrono::seconds(2));
    for (auto _ : state)
        world.RunFrames(1);
}
BENCHMARK(TownWithFortyPeople)->Unit(benchmark::kMicrosecond);

// A whole picture of the square at 960 x 540. CPU counts all threads: drawing by software uses every core.
static void DrawTown(benchmark::State& state)
{
    Engine::Application application({.isHeadless = true, .drawsHeadless = true});
    GameWorld world;
    Engine::Scenes::Load("Game");
    world.Run(std::chrono::seconds(3));
    Engine::TakePicture();
    for (auto _ : state)
        Engine::TakePicture();
}
BENCHMARK(DrawTown)->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime()->UseRealTime();
