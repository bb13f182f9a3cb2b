/*
 * Pending delays stand in one list sorted by due time: EndDelays completes those at the front, and
 * CancelDelay finds one by its number. Completing or cancelling runs the waiting code inside the
 * call, so entries leave the list first.
 */
#include "Engine/Base/Task.h"

#include "Engine/Base/Clock.h"

#include <algorithm>

namespace Engine {
namespace {

struct PendingDelay {
    double due = 0;
    int number = 0;
    TaskSource<> source;
    Subscription cancellation;
};

// In order of the time when they end.
std::vector<PendingDelay>& Delays()
{
    static auto* delays = new std::vector<PendingDelay>;
    return *delays;
}

void CancelDelay(int number)
{
    const auto found = std::find_if(
        Delays().begin(), Delays().end(), [&](const PendingDelay& delay) { return delay.number == number; });
    if (found == Delays().end())
        return;
    const PendingDelay delay = std::move(*found);
    Delays().erase(found);
    delay.source.Cancel();
}

} // namespace

void WaitingTask::Resume()
{
    // The handle is emptied before the coroutine runs, so a second call made meanwhile finds
    // nothing.
    if (handle)
        std::exchange(handle, {}).resume();
}

void WaitingTask::End()
{
    if (handle)
        std::exchange(handle, {}).destroy();
}

void OwnedTasks::Add(const std::shared_ptr<WaitingTask>& task)
{
    // Expired entries are swept only when the vector would have to grow, which keeps most
    // additions cheap.
    if (waiting.size() == waiting.capacity())
        std::erase_if(waiting, [](const auto& known) { return known.expired(); });
    waiting.push_back(task);
}

void OwnedTasks::End()
{
    // Set before the tasks end, because destructors of their locals may ask or come back here.
    haveEnded = true;
    for (const auto& known : std::exchange(waiting, {})) {
        if (const auto task = known.lock())
            task->End();
    }
}

Task<> Delay(double seconds, Cancellation cancellation)
{
    static int lastNumber = 0;
    PendingDelay delay{.due = Clock::RealTime() + seconds, .number = ++lastNumber};
    const Task<> awaited = delay.source.Awaited();
    // An earlier request gives a task that is already done and never enters the list.
    if (cancellation.IsRequested()) {
        delay.source.Cancel();
        return awaited;
    }
    // By number: a handler that held the source would keep alive those who wait, who hold the cancellation.
    delay.cancellation = cancellation.Requested().Subscribe([number = lastNumber] { CancelDelay(number); });
    const auto isEarlier = [](double due, const PendingDelay& other) { return due < other.due; };
    // Of delays due at the same time, the one started first stays in front.
    Delays().insert(std::upper_bound(Delays().begin(), Delays().end(), delay.due, isEarlier), std::move(delay));
    return awaited;
}

void EndDelays()
{
    constexpr double tolerance = 1e-6; // Sums of frame times are not exact.
    const double now = Clock::RealTime() + tolerance;
    const auto end = std::find_if(Delays().begin(), Delays().end(), [&](const auto& delay) { return delay.due > now; });
    // Delays started by the code that goes on here wait for the next call, even those of 0
    // seconds.
    const std::vector<PendingDelay> over(std::make_move_iterator(Delays().begin()), std::make_move_iterator(end));
    Delays().erase(Delays().begin(), end);
    for (const PendingDelay& delay : over)
        delay.source.Complete();
}

void DropDelays()
{
    // The sources go without a result, which ends those who wait; the list is already empty by
    // then.
    std::exchange(Delays(), {});
}

} // namespace Engine
