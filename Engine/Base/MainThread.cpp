/*
 * Calls from any thread gather in one list under a lock, and the main thread swaps that list out
 * and runs it. A flag beside the list lets a drain with nothing to do return without touching the
 * lock.
 */
#include "Engine/Base/MainThread.h"

#include "Engine/Base/PlainLog.h"

#include <atomic>
#include <mutex>
#include <thread>
#include <utility>
#include <vector>

namespace Engine::MainThread {
namespace {

struct Queue {
    std::mutex lock;
    std::vector<std::function<void()>> calls;
    std::atomic<bool> isFilled = false;
    std::atomic<std::thread::id> mainThread;
};

// Never destroyed: threads may post while the program leaves.
Queue& TheQueue()
{
    static auto* queue = new Queue;
    return *queue;
}

} // namespace

void Adopt()
{
    TheQueue().mainThread = std::this_thread::get_id();
}

bool IsCurrent()
{
    return TheQueue().mainThread.load() == std::this_thread::get_id();
}

void Post(std::function<void()> call)
{
    std::scoped_lock guard(TheQueue().lock);
    TheQueue().calls.push_back(std::move(call));
    TheQueue().isFilled = true;
}

void Drain()
{
    if (!TheQueue().isFilled)
        return;
    std::vector<std::function<void()>> calls;
    {
        // Only the swap is locked. A call may therefore post again without a deadlock; what it
        // posts lands in the emptied queue and waits for the next drain.
        std::scoped_lock guard(TheQueue().lock);
        calls.swap(TheQueue().calls);
        TheQueue().isFilled = false;
    }
    for (const auto& call : calls) {
        try {
            call();
        } catch (...) {
            PlainLog::CurrentException("call posted to the main thread");
        }
    }
}

} // namespace Engine::MainThread
