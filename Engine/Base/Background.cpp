/*
 * Runs queued work on at most three detached threads and hands each completion to the main thread.
 * Run queues a pair of functions and adds a thread only while there is more outstanding work than
 * threads; Work takes pairs from the front, and Wait sleeps until nothing is outstanding. One
 * mutex guards the queue and both counts, and it is released while work runs.
 */
#include "Engine/Base/Background.h"

#include "Engine/Base/MainThread.h"
#include "Engine/Base/PlainLog.h"

#include <condition_variable>
#include <deque>
#include <mutex>
#include <thread>
#include <utility>

namespace Engine::Background {
namespace {

constexpr int WorkerCount = 3;

struct Pool {
    std::mutex lock;
    std::condition_variable wake;
    std::condition_variable ended;
    std::deque<std::pair<std::function<void()>, std::function<void()>>> waiting;
    // Waiting and running work together. It falls only after done was posted, so whoever returns
    // from Wait finds the completions already posted.
    int outstanding = 0;
    int workers = 0;

    void Work()
    {
        std::unique_lock guard(lock);
        while (true) {
            wake.wait(guard, [this] { return !waiting.empty(); });
            auto [work, done] = std::move(waiting.front());
            waiting.pop_front();
            guard.unlock();
            try {
                work();
            } catch (...) {
                PlainLog::CurrentException("background work");
            }
            // Frees what the work had captured before done is posted, and outside the lock.
            work = nullptr;
            if (done)
                MainThread::Post(std::move(done));
            guard.lock();
            if (--outstanding == 0)
                ended.notify_all();
        }
    }
};

// Never destroyed, and its threads are never joined: the process ends over them, see Application::EndProcess.
Pool& ThePool()
{
    static auto* pool = new Pool;
    return *pool;
}

} // namespace

void Run(std::function<void()> work, std::function<void()> done)
{
    Pool& pool = ThePool();
    std::scoped_lock guard(pool.lock);
    pool.outstanding++;
    pool.waiting.emplace_back(std::move(work), std::move(done));
    // With one thread and two pieces outstanding a second thread starts; a fourth piece only
    // queues.
    if (pool.workers < WorkerCount && pool.outstanding > pool.workers) {
        pool.workers++;
        std::thread([&pool] { pool.Work(); }).detach();
    }
    pool.wake.notify_one();
}

void Wait()
{
    Pool& pool = ThePool();
    std::unique_lock guard(pool.lock);
    pool.ended.wait(guard, [&pool] { return pool.outstanding == 0; });
}

} // namespace Engine::Background
