/*
 * Ends a window's request once: its holds are released, then the success or the failure callbacks
 * run, guarded so that one that throws doesn't stop the others.
 */
#include "UI/Windows/UICallArgs.h"

#include "Engine/Objects/World.h"

#include <utility>

namespace Halvern::UI {
namespace {

void RunAll(const std::vector<Callback>& callbacks)
{
    for (const Callback& callback : callbacks)
        Engine::World::Guard(nullptr, "a callback of a window's request", callback);
}

} // namespace

void UICallArgs::Then(Callback successCallback, Callback failCallback)
{
    if (hasEnded)
        return;
    if (successCallback)
        successCallbacks.push_back(std::move(successCallback));
    if (failCallback)
        failCallbacks.push_back(std::move(failCallback));
}

void UICallArgs::Hold(Callback release)
{
    holds.push_back(std::move(release));
    if (hasEnded)
        ReleaseHolds();
}

void UICallArgs::ReleaseHolds()
{
    RunAll(std::exchange(holds, {}));
}

void UICallArgs::Terminate()
{
    isTerminated = true;
    OnFailCallback();
}

void UICallArgs::End(std::vector<Callback>& callbacks)
{
    hasEnded = true;
    // Taken out before both lists are cleared, so a callback that ends the request again finds
    // nothing left to run.
    const std::vector<Callback> due = std::move(callbacks);
    successCallbacks.clear();
    failCallbacks.clear();
    ReleaseHolds();
    RunAll(due);
}

} // namespace Halvern::UI
