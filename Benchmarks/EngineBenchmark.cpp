/*
 * Times the basic work of the engine: frames with many components, routines and events, switching
 * off a tree, loading a scene and cloning. Spinner is the load in all of them, with an update that
 * does next to nothing, so that mostly the engine's own cost shows. LoadScene and CloneTree
 * register its type first, and LoadScene also writes the scene file that it reads.
 */
#include "Engine/Names.h"
#include "Engine/Objects/Resources.h"
#include "Engine/Objects/Scene.h"
#include "Engine/Types/Types.h"
#include "TestSupport/TestWorld.h"

#include <benchmark/benchmark.h>

#include <filesystem>
#include <fstream>
#include <string>

#include <unistd.h>

namespace {

struct Spinner : Component {
    float speed = 1;
    float angle = 0;
    std::string label;
    Ref<SceneObject> partner;
    void OnUpdate() override { angle += speed * Clock::FrameTime(); }
    // A billion seconds are more than thirty years, so the routine is still waiting whenever a
    // benchmark ends.
    Routine Wait() { co_await Seconds(1e9); }
};

// The type's name and the field names here are the ones that WriteScene puts in its file, so they
// have to change together.
void DescribeSpinner(Engine::Types& types)
{
    types.Add<Spinner>("BenchmarkSpinner")
        .Base<Component>()
        .Field("speed", &Spinner::speed)
        .Field("label", &Spinner::label)
        .Field("partner", &Spinner::partner);
}

// Objects in groups of ten, two components each.
void WriteScene(const std::filesystem::path& folder, int objects)
{
    std::filesystem::create_directories(folder / "Scenes");
    std::ofstream file(folder / "Scenes/Many.json");
    file << R"({ "objects": [)";
    // Each group is one parent with nine children. For 5,000 objects that makes 500 groups and
    // 9,000 components, since the parents have none. A remainder below ten is dropped.
    for (int group = 0; group < objects / 10; group++) {
        file << (group ? "," : "") << R"({ "name": "Group )" << group << R"(", "position": [1, 2, 3], "children": [)";
        for (int child = 0; child < 9; child++) {
            // The partner is given by the name of the group, so loading also has to find objects
            // for references.
            file << (child ? "," : "") << R"({ "name": "Thing )" << child
                 << R"(", "position": [1.5, 2.25, 3], "rotation": [0, 90, 0], "components": [)"
                 << R"({ "type": "BenchmarkSpinner", "speed": 2.5, "label": "thing", "partner": "Group )" << group
                 << R"(" }, { "type": "BenchmarkSpinner", "speed": 3 } ] })";
        }
        file << "] }";
    }
    file << "] }";
}

void Frame(benchmark::State& state)
{
    TestWorld world;
    SceneObject& root = SceneObject::Create("Root");
    for (int i = 0; i < state.range(0); i++)
        SceneObject::Create("Thing", &root).AddComponent<Spinner>();
    // The routines go to the first children, so the second argument must not be larger than the
    // first.
    for (int i = 0; i < state.range(1); i++) {
        auto& spinner = *root.Child(i).GetComponent<Spinner>();
        spinner.StartRoutine(spinner.Wait());
    }
    Event<int> event;
    Subscriptions subscriptions;
    int heard = 0;
    for (int i = 0; i < 3; i++)
        event.Subscribe(subscriptions, [&](int value) { heard += value; });
    // The first frame after the set-up is run here, untimed.
    world.RunFrames(1);
    for (auto _ : state) {
        world.RunFrames(1);
        // With 1,000 events and three subscribers, each pass makes 3,000 calls besides the frame.
        for (int i = 0; i < state.range(1); i++)
            event.Raise(i);
    }
    benchmark::DoNotOptimize(heard);
}
// Each case adds to the one before: an empty world, then components, then routines and events. The
// difference between two neighbours is the cost of what was added.
BENCHMARK(Frame)
    ->ArgNames({"components", "routines and events"})
    ->Args({0, 0})
    ->Args({10'000, 0})
    ->Args({10'000, 1'000})
    ->Unit(benchmark::kMicrosecond);

void SwitchOffWaiting(benchmark::State& state)
{
    TestWorld world;
    SceneObject& root = SceneObject::Create("Root");
    for (int i = 0; i < state.range(0); i++)
        SceneObject::Create("Thing", &root).AddComponent<Spinner>();
    for (auto _ : state) {
        state.PauseTiming();
        // The pass before has left the tree switched off, so it is switched on and given waiting
        // routines again. Just switching it off is timed.
        root.SetActive(true);
        for (Spinner* spinner : root.GetComponentsInChildren<Spinner>())
            spinner->StartRoutine(spinner->Wait());
        world.RunFrames(1);
        state.ResumeTiming();
        root.SetActive(false);
    }
}
// Eight times the objects should cost about eight times as much if the work grows evenly with
// their number.
BENCHMARK(SwitchOffWaiting)->Arg(1'000)->Arg(8'000)->Unit(benchmark::kMicrosecond);

void LoadScene(benchmark::State& state)
{
    // The process number keeps runs at the same time from writing into each other's folder.
    const auto folder = std::filesystem::temp_directory_path() / ("Benchmark" + std::to_string(::getpid()));
    WriteScene(folder, 5'000);
    TestWorld world;
    DescribeSpinner(Engine::Types::Registry());
    Engine::Resources::SetFolders({folder});
    for (auto _ : state) {
        if (!Engine::Scenes::Load("Many"))
            state.SkipWithError("The scene did not load.");
        // The frame between two loads is run but not timed.
        state.PauseTiming();
        world.RunFrames(1);
        state.ResumeTiming();
    }
    // SkipWithError does not leave the function, so the folder is also removed after a failed
    // load.
    std::filesystem::remove_all(folder);
}
BENCHMARK(LoadScene)->Unit(benchmark::kMillisecond);

void CloneTree(benchmark::State& state)
{
    TestWorld world;
    DescribeSpinner(Engine::Types::Registry());
    SceneObject& original = SceneObject::Create("House");
    for (int i = 1; i < 300; i++) {
        // Numbers 1, 11, 21 and so on become children of the house, and the others hang under the
        // latest of these. Number 1 has to be such a child, as there is no latest one before it.
        // Together with the house this makes 300 objects.
        auto& part = SceneObject::Create("Part", i % 10 != 1 ? &original.Child(original.ChildCount() - 1) : &original);
        // Each part refers to the root of its own tree, so a clone also has to deal with 299
        // references into what is being cloned.
        part.AddComponent<Spinner>().partner = original;
    }
    for (auto _ : state) {
        SceneObject& copy = Clone(original);
        state.PauseTiming();
        // The copy is destroyed outside the timing, so that copies do not pile up and slow down
        // later passes.
        DestroyNow(&copy);
        world.RunFrames(1);
        state.ResumeTiming();
    }
}
BENCHMARK(CloneTree)->Unit(benchmark::kMicrosecond);

} // namespace
