#include "Career/Playthrough.h"
#include "Engine/Application/Application.h"
#include "Engine/Render/Screenshot.h"
#include "Game/Screens/Play/LoadingWindow.h"
#include "Game/Screens/Windows.h"

#include <benchmark/benchmark.h>

#include <ctime>
#include <fstream>

namespace {

// A line of the process's status: "VmRSS:" is its memory now, "VmHWM:" the most that it ever had.
double Megabytes(std::string_view name)
{
    std::ifstream status("/proc/self/status");
    double kilobytes = 0;
    for (std::string word; status >> word;) {
        if (word == name)
            status >> kilobytes;
    }
    return kilobytes / 1024;
}

// Of all threads.
double ProcessorSeconds()
{
    return static_cast<double>(std::clock()) / CLOCKS_PER_SEC;
}

// The story of the first title, with a call after each frame. Its memory may grow by a tenth after the first mission.
template<class AfterFrame>
void PlayStory(benchmark::State& state, AfterFrame afterFrame)
{
    for (auto _ : state) {
        try {
            const double begun = ProcessorSeconds();
            Playthrough game("Brevantor", 1);
            double afterFirstMission = 0;
            while (!Playthrough::IsStoryOver()) {
                game.Step();
                afterFrame(game);
                if (afterFirstMission == 0 && !game.wins.empty() && game.wins.front().pay > 0)
                    afterFirstMission = Megabytes("VmRSS:");
            }
            state.counters["gameMinutes"] = game.seconds / 60;
            state.counters["timesRealTime"] = game.seconds / (ProcessorSeconds() - begun);
            state.counters["firstMegabytes"] = afterFirstMission;
            state.counters["lastMegabytes"] = Megabytes("VmRSS:");
            state.counters["mostMegabytes"] = Megabytes("VmHWM:");
        } catch (const std::runtime_error& failure) {
            state.SkipWithError(failure.what());
        }
    }
}

} // namespace

// Budget: 20 times real time, the scripted player's thinking included, and no frame over 16 ms but behind the loading
// cover. Memory stays with a process, so run each of these two by itself.
static void WholeCareer(benchmark::State& state)
{
    double worst = 0;
    PlayStory(state, [&](const Playthrough& game) {
        if (IsWindowHidden<LoadingWindow>())
            worst = std::max(worst, game.lastFrameCost);
    });
    state.counters["worstMilliseconds"] = worst * 1000;
}
BENCHMARK(WholeCareer)->Unit(benchmark::kSecond)->Iterations(1);

// With a picture every five seconds. Budget: 400 megabytes.
static void DrawnCareer(benchmark::State& state)
{
    Engine::Application application({.isHeadless = true, .drawsHeadless = true});
    PlayStory(state, [](const Playthrough&) {
        if (Clock::FrameCount() % 256 == 0)
            Engine::TakePicture();
    });
}
BENCHMARK(DrawnCareer)->Unit(benchmark::kSecond)->Iterations(1);
