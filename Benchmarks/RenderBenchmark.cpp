/*
 * Measures the renderer on a crowded square and on a sample street. PrepareSquare times only the
 * work before drawing: collecting what the camera sees, then planning the shadows from that same
 * list and the same poses. The other two time whole pictures without a window, for which the
 * Application must be told to draw though headless, and must be there before the world.
 */
#include "Engine/Application/Application.h"
#include "Engine/Names.h"
#include "Engine/Render/Camera.h"
#include "Engine/Render/Frame/DrawList.h"
#include "Engine/Render/Frame/FrameValues.h"
#include "Engine/Render/Frame/KeptShadows.h"
#include "Engine/Render/Frame/RenderLists.h"
#include "Engine/Render/Renderer.h"
#include "Engine/Render/Screenshot.h"
#include "TestSupport/TestWorld.h"

#include <benchmark/benchmark.h>

#include <string>

using namespace Engine;

// 1,000 things of many kinds and colours, and 40 persons, all in front of the camera.
static Camera& FillSquare(TestWorld& world)
{
    const auto materials = Resources::List("Materials", ".json");
    constexpr const char* shapes[] = {
        "Shapes/SoftCube", "Shapes/Sphere", "Meshes/Tree", "Meshes/Bench", "Meshes/StreetLamp"};
    // A field of 40 columns and 25 rows, from x = -30 to 28.5 and from z = 0 to 48.
    for (int i = 0; i < 1000; i++) {
        auto& object = SceneObject::Create("Thing " + std::to_string(i));
        object.SetPosition({static_cast<float>(i % 40) * 1.5f - 30, 0, static_cast<float>(i / 40) * 2});
        auto& renderer = object.AddComponent<MeshRenderer>();
        renderer.mesh = Resources::Load<Mesh>(shapes[i % 5]);
        // One material for each part of the mesh. The slot shifts the choice, so the parts of one
        // thing differ as long as there are enough materials.
        for (std::size_t slot = 0; slot < renderer.mesh->parts.size(); slot++)
            renderer.materials.push_back(Resources::Load<Material>(materials[(i + slot) % materials.size()]));
    }
    for (int i = 0; i < 40; i++)
        world.Spawn("Characters/Body", {static_cast<float>(i % 10) * 2 - 10, 0, static_cast<float>(i / 10) * 3 - 10});
    auto& object = SceneObject::Create("Camera");
    object.SetPose({0, 15, -40}, Quaternion::Euler(15, 0, 0));
    return object.AddComponent<Camera>();
}

// What is seen and what throws shadows, sorted, with the poses of all things and bones.
static void PrepareSquare(benchmark::State& state)
{
    TestWorld world;
    const Camera& camera = FillSquare(world);
    DrawPoses poses;
    DrawList seen;
    KeptShadows keptShadows;
    ShadowPlan shadows;
    for (auto _ : state) {
        // The frame of the world itself, with its animation and scripts, is not what is measured
        // here.
        state.PauseTiming();
        world.RunFrames(1);
        state.ResumeTiming();
        // Poses are gathered anew each round. Without this they would pile up, and the counter
        // below would grow with the iterations.
        poses.Clear();
        const FrameValues values(camera);
        const auto& renderers = World::Current().Room<RenderLists>().renderers;
        const DrawList::Viewer viewer{values.toClip, camera.Object().Position(), camera.layers, 0.002f};
        seen.Collect(renderers, viewer, poses);
        // Comes after Collect, since it takes the list and the poses that Collect has filled.
        keptShadows.Plan(renderers, viewer, seen, values, 2048, poses, shadows);
    }
    state.counters["drawCalls"] = static_cast<double>(seen.Batches().size());
    state.counters["places"] = static_cast<double>(poses.places.size());
}
BENCHMARK(PrepareSquare)->Unit(benchmark::kMicrosecond);

// Whole pictures. CPU counts all threads: drawing by software uses every core.
static void DrawSquare(benchmark::State& state)
{
    Application application({.isHeadless = true, .drawsHeadless = true});
    TestWorld world;
    FillSquare(world);
    world.RunFrames(1);
    // One picture ahead of the loop, so that what only the first one has to do stays out of the
    // measure.
    TakePicture();
    for (auto _ : state)
        TakePicture();
}
BENCHMARK(DrawSquare)->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime()->UseRealTime();

static void DrawStreet(benchmark::State& state)
{
    Application application({.isHeadless = true, .drawsHeadless = true});
    TestWorld world("Samples/Picture");
    world.RunFrames(100);
    TakePicture();
    for (auto _ : state)
        TakePicture();
}
BENCHMARK(DrawStreet)->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime()->UseRealTime();
