#include "Career/Playthrough.h"
#include "Engine/Application/Application.h"
#include "Engine/Render/Screenshot.h"
#include "Game/Base/Windows.h"
#include "Game/Front/Screens/Play/LoadingWindow.h"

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

// The story of the first title and one endless job in the quarry, with a call after each frame. From the first mission
// to the end of the story, memory may grow by a tenth.
template<class AfterFrame>
void PlayCareer(benchmark::State& state, AfterFrame afterFrame)
{
    for (auto _ : state) {
        try {
            const double begun = ProcessorSeconds();
            Playthrough game("Brevantor", 1);
            double afterFirstMission = 0;
            double afterStory = 0;
            std::size_t storyWins = 0;
            game.destination = "Town";
            while (afterStory == 0 || game.wins.size() == storyWins) {
                game.Step();
                afterFrame(game);
                if (afterFirstMission == 0 && !game.wins.empty() && game.wins.front().pay > 0)
                    afterFirstMission = Megabytes("VmRSS:");
                if (afterStory == 0 && Playthrough::IsStoryOver()) {
                    afterStory = Megabytes("VmRSS:");
                    storyWins = game.wins.size();
                    game.destination = "Quarry";
                }
            }
            state.counters["gameMinutes"] = game.seconds / 60;
            state.counters["timesRealTime"] = game.seconds / (ProcessorSeconds() - begun);
            state.counters["firstMegabytes"] = afterFirstMission;
            state.counters["storyMegabytes"] = afterStory;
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
    PlayCareer(state, [&](const Playthrough& game) {
        if (IsWindowHidden<LoadingWindow>())
            worst = std::max(worst, game.lastFrameCost);
    });
    state.counters["worstMilliseconds"] = worst * 1000;
}
BENCHMARK(WholeCareer)->Unit(benchmark::kSecond)->Iterations(1);

// With a picture every five seconds. Budget: 280 megabytes, more than half of them of the driver that draws by
// software.
static void DrawnCareer(benchmark::State& state)
{
    Engine::Application application({.isHeadless = true, .drawsHeadless = true});
    PlayCareer(state, [](const Playthrough&) {
        if (Clock::FrameCount() % 256 == 0)
            Engine::TakePicture();
    });
}
BENCHMARK(DrawnCareer)->Unit(benchmark::kSecond)->Iterations(1);
