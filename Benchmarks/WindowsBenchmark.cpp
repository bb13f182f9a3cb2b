#include "Core/Services/Core.h"
#include "Core/Services/Interfaces/IUIService.h"
#include "ScreenWorld.h"

#include <benchmark/benchmark.h>

#include <string>

namespace {

// The sample with its page and display shown, and so many more windows loaded.
struct Windows {
    explicit Windows(int hidden)
    {
        world.Launch("Samples/Windows");
        for (int i = 0; i < hidden; i++)
            Core::UI()->LoadAndRegisterWindow("UI/PredefinedWindows/MessageDialog", "Dialog " + std::to_string(i));
        world.RunFrames(50);
    }
    GameWorld world;
};

// The whole frame, of which the interface is the larger part here.
void FrameAtRest(benchmark::State& state)
{
    Windows windows(static_cast<int>(state.range(0)));
    for (auto _ : state)
        windows.world.RunFrames(1);
}
BENCHMARK(FrameAtRest)->Arg(0)->Arg(30)->Unit(benchmark::kMicrosecond);

// The play screen with all of the game's windows loaded. The frame includes the player, who stands on a lawn.
void GameFrameAtRest(benchmark::State& state)
{
    ScreenWorld world;
    world.Start();
    for (auto _ : state)
        world.RunFrames(1);
    state.counters["windows"] = static_cast<double>(Core::UI()->GetWindows().size());
}
BENCHMARK(GameFrameAtRest)->Unit(benchmark::kMicrosecond);

void FrameInTransition(benchmark::State& state)
{
    Windows windows(30);
    Halvern::UI::IWindow& languages = *Core::UI()->GetWindow("Languages");
    for (auto _ : state) {
        if (!Core::UI()->IsHistoryInTransition())
            languages.IsVisible() ? languages.Hide() : languages.Show();
        windows.world.RunFrames(1);
    }
}
BENCHMARK(FrameInTransition)->Unit(benchmark::kMicrosecond);

} // namespace
