/*
 * Measures what physics and navigation cost in worlds made of plain boxes: falling piles, walking
 * characters, a town at rest, rays, the building of a navigation mesh and agents on their way. The
 * ground and the houses are laid out alike in each run, while drop positions and destinations are
 * drawn at random. Setup comes before the measured loop or, where each round needs a fresh world,
 * between pausing and resuming the clock.
 */
#include "Engine/Names.h"
#include "Engine/Navigation/NavigationAgent.h"
#include "Engine/Navigation/NavigationMesh.h"
#include "Engine/Objects/Scene.h"
#include "Engine/Physics/Character/CharacterController.h"
#include "Engine/Physics/Colliders/BoxCollider.h"
#include "Engine/Physics/Contact.h"
#include "Engine/Physics/Physics.h"
#include "Engine/Physics/RigidBody.h"
#include "TestSupport/TestWorld.h"

#include <benchmark/benchmark.h>

#include <vector>

using namespace Engine;

namespace {

// The position is the centre of the box: a ground 1 thick at y = -0.5 has its top at 0.
SceneObject& MakeBox(Vector3 position, Vector3 size)
{
    SceneObject& object = SceneObject::Create("Box");
    object.SetPosition(position);
    object.AddComponent<BoxCollider>().SetSize(size);
    return object;
}

// Does as little as a listener can, so that the two runs of FallingBoxes differ by the cost of
// reporting contacts.
struct Listener : Component {
    int touches = 0;
    void OnContactBegin(const Contact&) override { touches++; }
    void OnContactStay(const Contact&) override { touches++; }
};

// Ten seconds in which boxes fall, pile up and come to rest. The time that counts is that of a step.
void FallingBoxes(benchmark::State& state)
{
    constexpr int steps = 500;
    for (auto _ : state) {
        state.PauseTiming();
        {
            // The inner braces end the world while the clock stands, so that neither building nor
            // tearing it down is counted.
            TestWorld world;
            MakeBox({0, -0.5f, 0}, {200, 1, 200});
            for (int i = 0; i < state.range(0); i++) {
                // Layers of ten by ten: box 237 gets (7, 2, 3), which the spacing of 1.5 turns
                // into (10.5, 3, 4.5) before the random shift and the 2 m of height are added.
                const Vector3 place(
                    static_cast<float>(i % 10), static_cast<float>(i / 100), static_cast<float>(i / 10 % 10));
                MakeBox(place * 1.5f + Vector3(Random::Value() * 0.3f, 2, Random::Value() * 0.3f), Vector3::One())
                    .AddComponent<RigidBody>();
                if (state.range(1))
                    Scenes::Active().Roots().back()->AddComponent<Listener>();
            }
            state.ResumeTiming();
            world.RunFrames(steps);
            state.PauseTiming();
        }
        state.ResumeTiming();
    }
    // Steps per second, inverted to seconds per step: 4 rounds are 2000 steps, and 10 s spent on
    // them show as 5 ms.
    state.counters["step"] = benchmark::Counter(
        static_cast<double>(state.iterations()) * steps, benchmark::Counter::kIsRate | benchmark::Counter::kInvert);
}
BENCHMARK(FallingBoxes)
    ->ArgNames({"boxes", "listening"})
    ->Args({500, 0})
    ->Args({500, 1})
    ->Unit(benchmark::kMillisecond);

// Walks in a circle: 3 m/s while turning 30 degrees a second gives a radius of about 5.7 m, so
// nobody strays far from the start.
struct Stroller : Component {
    CharacterController* controller = nullptr;
    void OnUpdate() override
    {
        Object().SetRotation(Quaternion::AngleAxis(30 * Clock::FrameTime(), Vector3::Up()) * Object().Rotation());
        // Move gets a distance and not a speed, hence the frame time. The downward part presses
        // the character to the ground.
        controller->Move((Object().Forward() * 3 + Vector3(0, -15, 0)) * Clock::FrameTime());
    }
};

void WalkingCharacters(benchmark::State& state)
{
    TestWorld world;
    MakeBox({0, -0.5f, 0}, {200, 1, 200});
    // Slabs centred at ground level, so 0.15 of their height stands out as a low step in the
    // walkers' way.
    for (int i = 0; i < 20; i++)
        MakeBox({static_cast<float>(i % 5) * 8, 0, static_cast<float>(i / 5) * 8}, {3, 0.3f, 3});
    for (int i = 0; i < state.range(0); i++) {
        SceneObject& object = SceneObject::Create("Person");
        object.SetPosition({static_cast<float>(i % 8) * 5, 0.2f, static_cast<float>(i / 8) * 5});
        auto& controller = object.AddComponent<CharacterController>();
        // Half the height, which puts the feet at the object's own position.
        controller.SetCenter({0, 0.9f, 0});
        controller.SetHeight(1.8f);
        controller.SetRadius(0.28f);
        object.AddComponent<Stroller>().controller = &controller;
    }
    world.RunFrames(100);
    for (auto _ : state)
        world.RunFrames(1);
}
BENCHMARK(WalkingCharacters)->Arg(40)->Unit(benchmark::kMicrosecond);

// What stands still should cost next to nothing: a street, houses of many parts, parked crates.
void TownAtRest(benchmark::State& state)
{
    TestWorld world;
    MakeBox({0, -0.5f, 0}, {1000, 1, 1000});
    for (int i = 0; i < 10000; i++)
        MakeBox({static_cast<float>(i % 100) * 5, 1, static_cast<float>(i / 100) * 5}, {2, 2, 2});
    for (int i = 0; i < 3000; i++) {
        const Vector3 place(static_cast<float>(i % 10), static_cast<float>(i / 100), static_cast<float>(i / 10 % 10));
        // Kinematic, so the 30 layers of touching crates need not settle. They stand at x = -50 to
        // -41, clear of the houses, which begin at 0.
        MakeBox(place + Vector3(-50, 0.5f, 0), Vector3::One()).AddComponent<RigidBody>().SetKinematic(true);
    }
    world.RunFrames(100);
    for (auto _ : state)
        world.RunFrames(1);
}
BENCHMARK(TownAtRest)->Unit(benchmark::kMicrosecond);

void Rays(benchmark::State& state)
{
    TestWorld world;
    for (int i = 0; i < 10000; i++)
        MakeBox({static_cast<float>(i % 100) * 5, 1, static_cast<float>(i / 100) * 5}, {2, 2, 2});
    float angle = 0;
    // The start lies midway between the rows at 250 and 255, outside all boxes. A new angle each
    // time keeps one lucky direction from deciding the result.
    for (auto _ : state)
        benchmark::DoNotOptimize(
            Physics::Raycast({252.5f, 1, 252.5f}, Quaternion::Euler(0, angle += 7.3f, 0) * Vector3::Forward(), 100));
}
BENCHMARK(Rays);

void MakeQuarter()
{
    MakeBox({0, -0.5f, 0}, {200, 1, 200});
    // Centres run from -95 to 95 in steps of 10, and houses 5 wide leave streets 5 wide between
    // them.
    for (int i = 0; i < 400; i++)
        MakeBox({static_cast<float>(i % 20) * 10 - 95, 2, static_cast<float>(i / 20) * 10 - 95}, {5, 4, 5});
}

// 200 by 200 metres with 400 houses.
void NavigationMeshOfAQuarter(benchmark::State& state)
{
    TestWorld world;
    MakeQuarter();
    SceneObject::Create("Agent").AddComponent<NavigationAgent>();
    auto& mesh = SceneObject::Create("Mesh").AddComponent<NavigationMesh>();
    for (auto _ : state) {
        mesh.Rebuild();
        world.RunFrames(1);
    }
}
BENCHMARK(NavigationMeshOfAQuarter)->Unit(benchmark::kMillisecond);

void WalkingAgents(benchmark::State& state)
{
    TestWorld world;
    MakeQuarter();
    std::vector<NavigationAgent*> agents;
    for (int i = 0; i < state.range(0); i++) {
        SceneObject& object = SceneObject::Create("Agent");
        // Shifted by 5 against the houses, so each agent starts on a crossing: agent 45 at (-40,
        // -70).
        object.SetPosition({static_cast<float>(i % 20) * 10 - 90, 0, static_cast<float>(i / 20) * 10 - 90});
        agents.push_back(&object.AddComponent<NavigationAgent>());
    }
    world.RunFrames(1);
    int frame = 0;
    for (auto _ : state) {
        // New destinations in the first frame and every 500 after it, so that the search for paths
        // is part of the average.
        if (frame++ % 500 == 0) {
            for (NavigationAgent* agent : agents)
                agent->SetDestination({Random::Range(-90.0f, 90.0f), 0, Random::Range(-90.0f, 90.0f)});
        }
        world.RunFrames(1);
    }
}
BENCHMARK(WalkingAgents)->Arg(100)->Unit(benchmark::kMicrosecond);

} // namespace
