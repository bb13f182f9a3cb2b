#include "Engine/Animation/Animator.h"
#include "Engine/Names.h"
#include "TestSupport/TestWorld.h"

#include <benchmark/benchmark.h>

// A frame of a world in which nothing but people move, half of them between a walk and a run. Should stay well under
// 0.5 ms.
static void FortyPeople(benchmark::State& state)
{
    TestWorld world;
    for (int i = 0; i < 40; i++) {
        SceneObject& body = world.Spawn("Characters/Body", {static_cast<float>(i), 0, 0});
        auto* animator = body.GetComponent<Engine::Animator>();
        animator->SetFloat("Speed", i % 2 ? 2.0f : 4.0f);
        animator->SetLayerWeight(2, 1);
        animator->Play(i % 4 ? "Nothing" : "FearfulRunning", 2);
    }
    world.RunFrames(20);
    for (auto _ : state)
        world.RunFrames(1);
}
BENCHMARK(FortyPeople)->Unit(benchmark::kMicrosecond);
