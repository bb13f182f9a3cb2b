#pragma once

#include "Engine/Base/Task.h"

#include <exception>
#include <functional>
#include <memory>
#include <type_traits>
#include <utility>

// Work that leaves the main thread: decoding, file work, saves. A stepped frame waits for it, so that runs without a
// screen are exact. What is bound to the network does not belong here.
namespace Engine::Background {

// Any thread. Runs on one of a few worker threads; done, if given, follows on the main thread.
void Run(std::function<void()> work, std::function<void()> done = {});

// The same, for a task to wait for. What the work returns or throws comes out of the co_await.
template<class Work>
auto Compute(Work work) -> Task<std::invoke_result_t<Work>>
{
    using Result = std::invoke_result_t<Work>;
    const TaskSource<Result> source;
    auto outcome = std::make_shared<std::function<void()>>();
    Run(
        [work = std::move(work), source, outcome]() mutable {
            try {
                if constexpr (std::is_void_v<Result>) {
                    work();
                    *outcome = [source] { source.Complete(); };
                } else {
                    *outcome = [source, result = work()] { source.Complete(result); };
                }
            } catch (...) {
                *outcome = [source, exception = std::current_exception()] { source.Fail(exception); };
            }
        },
        [outcome] { (*outcome)(); });
    return source.Awaited();
}

// Until everything that was begun has ended; what it posted to the main thread waits there.
void Wait();

} // namespace Engine::Background
