#include "App/Launcher.h"
#include "Core/Services/Core.h"
#include "Core/Services/Interfaces/IUIService.h"
#include "Engine/Application/Application.h"
#include "Engine/Base/MainThread.h"
#include "Engine/Input/Input.h"
#include "Engine/Objects/World.h"
#include "Game/Base/Windows.h"
#include "Game/Front/Monetisation/OwnCrossPromotion/DisplayAppPanel.h"
#include "Game/Town/Shell/Character/Player.h"
#include "Game/Town/Shell/Controls/GameInput.h"
#include "Game/Town/Shell/World/GameManager.h"

#include <benchmark/benchmark.h>

#include <algorithm>
#include <chrono>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <functional>
#include <sys/wait.h>
#include <unistd.h>

namespace {

// The whole program in a process of its own, with a call after each frame. True when it left without an error.
bool Play(const std::string& folder, const std::function<void()>& afterFrame)
{
    const pid_t game = fork();
    if (game == 0) {
        Engine::MainThread::Post([&] {
            static const Engine::Subscription frames = Engine::World::Current().FrameEnded.Subscribe(afterFrame);
        });
        std::_Exit(
            Launch({"--seed", "1", "--seconds", "60", "--screen", "960x540", "--data", folder, "--log", "error"}));
    }
    int status = 0;
    return waitpid(game, &status, 0) == game && status == 0;
}

// Held all the time, so that it answers as soon as it can.
void WalkOrEnd()
{
    Engine::Input::Press(Engine::Key::W);
    static std::optional<Vector3> start;
    if (!Player::Instance || !GameInput::IsPlayerInControl())
        return;
    const Vector3 place = Player::Instance->Object().Position().Flat();
    if (Distance(start.value_or(place), place) > 0.01f)
        std::_Exit(0);
    start = start.value_or(place);
}

// Shows each window for half a second, one after another, and at last a film. Then it writes down which of them had the
// longest frame, and ends the process.
class FirstShows {
public:
    explicit FirstShows(std::filesystem::path report)
        : report(std::move(report))
    {
    }

    void AfterFrame()
    {
        const auto now = std::chrono::steady_clock::now();
        const double length = std::chrono::duration<double, std::milli>(now - std::exchange(frameBegan, now)).count();
        if (!GameManager::HasPlayBegun() || Clock::RealTime() < 8) {
            GameManager::SetIsFirstShow(true); // No choice of a character lies over all.
            return;
        }
        if (!shown.empty())
            longest = std::max(longest, {length, shown});
        if (Clock::RealTime() >= next)
            GoOn();
    }

private:
    void GoOn()
    {
        next = Clock::RealTime() + 0.5;
        if (shown == "Film") {
            std::ofstream(report) << longest.first << ' ' << longest.second;
            std::_Exit(0);
        }
        if (shown.empty())
            ListWindows();
        else
            Core::UI()->HideWindow(shown);
        if (keys.empty()) {
            shown = "Film";
            DisplayAppPanel::Instance()->Show(DisplayAppPanel::Role::RewardVideo, [](const auto&) { }, [] { });
            return;
        }
        shown = keys.back();
        keys.pop_back();
        Core::UI()->ShowWindow(shown);
    }
    void ListWindows()
    {
        for (const Halvern::UI::IWindow* window : Core::UI()->GetWindows()) {
            if (window->IsHidden() && window->Key() != WindowKeys::Loading
                && window->Key() != WindowKeys::ChooseCharacter)
                keys.push_back(window->Key());
        }
    }

    std::filesystem::path report;
    std::chrono::steady_clock::time_point frameBegan = std::chrono::steady_clock::now();
    std::vector<std::string> keys; // Of windows yet to come.
    std::string shown;
    double next = 0;
    std::pair<double, std::string> longest; // Milliseconds, and what was shown.
};

} // namespace

// In a window and in real time, from the start of the program until a held key moves the player. The loading cover
// stays for 3 s of game time; budget: 0.7 s more. The first start in a data folder, which builds what later ones find,
// does not count.
static void StartToFirstStep(benchmark::State& state)
{
    const std::filesystem::path folder =
        std::filesystem::temp_directory_path() / ("StartBenchmark" + std::to_string(getpid()));
    bool isWell = Play(folder, [] {
        if (Clock::Time() < 5)
            return;
        GameManager::SetIsFirstShow(true);
        Engine::Application::Current().RequestQuit();
    });
    for (auto _ : state)
        isWell = Play(folder, WalkOrEnd) && isWell;
    if (!isWell)
        state.SkipWithError("The game left with an error.");
    std::filesystem::remove_all(folder);
}
BENCHMARK(StartToFirstStep)->Unit(benchmark::kSecond)->UseRealTime()->Iterations(3);

// In real time too, each window once and a film. Budget: no frame over 50 ms on a machine at rest.
static void ShowEverythingOnce(benchmark::State& state)
{
    const std::filesystem::path folder =
        std::filesystem::temp_directory_path() / ("FirstShows" + std::to_string(getpid()));
    for (auto _ : state) {
        FirstShows shows(folder / "Longest");
        if (!Play(folder, [&] { shows.AfterFrame(); }))
            state.SkipWithError("The game left with an error.");
    }
    std::string shown;
    double milliseconds = 0;
    std::getline(std::ifstream(folder / "Longest") >> milliseconds >> std::ws, shown);
    state.counters["worstMilliseconds"] = milliseconds;
    state.SetLabel(shown);
    std::filesystem::remove_all(folder);
}
BENCHMARK(ShowEverythingOnce)->Unit(benchmark::kSecond)->UseRealTime()->Iterations(1);
