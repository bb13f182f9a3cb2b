#include "App/Launcher.h"
#include "Engine/Application/Application.h"
#include "Engine/Base/MainThread.h"
#include "Engine/Input/Input.h"
#include "Engine/Objects/World.h"
#include "Game/Town/Shell/Character/Player.h"
#include "Game/Town/Shell/Controls/GameInput.h"
#include "Game/Town/Shell/World/GameManager.h"

#include <benchmark/benchmark.h>

#include <cstdlib>
#include <filesystem>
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
