/*
 * Moves a loudness factor step by step in coroutines, one step a frame. In and Out build a move,
 * and Start hands it to the stagehand host in place of the running one.
 */
#include "Audio/Volumes/Fade.h"

#include "Core/Services/Core.h"
#include "Core/Services/Interfaces/IStagehandHostService.h"
#include "Engine/Base/Clock.h"
#include "Engine/Base/Maths.h"

#include <algorithm>
#include <utility>

namespace Halvern::Audio {
namespace {

float ShareOfThisFrame(FadePace pace)
{
    // With a time of 2 and a longest step of 0.1, a frame of 0.5 s counts as 0.1 and gives 0.05.
    // Both callers check that the time is above 0 before they divide by it here.
    return std::min(Engine::Clock::UnscaledFrameTime(), pace.longestStep) / pace.time;
}

} // namespace

void Fade::In(FadePace pace)
{
    Start(Rise(pace));
}

void Fade::Out(FadePace pace, float silentAt, std::function<void()> ended)
{
    Start(Fall(pace, silentAt, std::move(ended)));
}

void Fade::Start(Engine::Routine move)
{
    // The old move has to stop first, or two routines would write the same factor.
    routine.Stop();
    auto* host = Core::StagehandHost();
    if (!host)
        return;
    // A move that ends at once may have told somebody who began the next one.
    if (auto started = host->StartRoutine(std::move(move)); started.IsRunning())
        routine = std::move(started);
}

Engine::Routine Fade::Rise(FadePace pace)
{
    while (pace.time > 0 && factor.Value() < 1) {
        factor.SetValue(Engine::Clamp01(factor.Value() + ShareOfThisFrame(pace)));
        co_await Engine::NextFrame();
    }
    factor.SetValue(1);
}

Engine::Routine Fade::Fall(FadePace pace, float silentAt, std::function<void()> ended)
{
    const float start = factor.Value();
    while (pace.time > 0 && factor.Value() > silentAt) {
        // The step is scaled by the start, so a fall to 0 takes the whole time from any height:
        // from 0.5, a share of 0.1 takes off 0.05 a frame.
        factor.SetValue(Engine::Clamp01(factor.Value() - start * ShareOfThisFrame(pace)));
        co_await Engine::NextFrame();
    }
    // The factor is at 0 before the callback runs, also when the loop was cut off early.
    factor.SetValue(0);
    if (ended)
        ended();
}

} // namespace Halvern::Audio
