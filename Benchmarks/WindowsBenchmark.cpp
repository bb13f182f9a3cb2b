#include "Core/Services/Core.h"
#include "Core/Services/Interfaces/IUIService.h"
#include "GameWorld.h"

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
