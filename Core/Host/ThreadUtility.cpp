/*
 * Runs methods on threads of their own and brings callbacks back to the main thread. Both thread
 * starters end in RunMethodInThread, where Run turns each outcome, exceptions included, into a
 * text for the log. The asynchronous one first wraps its method in a step that blocks until the
 * future is ready.
 */
#include "Core/Host/ThreadUtility.h"

#include "Core/Exceptions/Exceptions.h"
#include "Core/Logging/Log.h"
#include "Engine/Base/MainThread.h"

#include <exception>
#include <utility>

namespace Halvern::Utility {
namespace {

// Thrown by the asynchronous wrapper and caught in Run before the general case, so that a
// cancellation is not logged as an error.
struct Cancelled : std::exception { };

// Nothing may leave a thread: the program would end.
const char* Run(const std::function<void()>& step)
{
    try {
        step();
        return "Success";
    } catch (const Cancelled&) {
        return "Async task cancelled.";
    } catch (...) {
        Log::ErrorFormat("Exception while executing thread:\n{0}", Exceptions::Current());
        return "Unexpected error";
    }
}

} // namespace

bool ThreadUtility::IsMainThread()
{
    return Engine::MainThread::IsCurrent();
}

void ThreadUtility::ExecuteOnMainThread(std::function<void()> callback)
{
    if (!callback)
        return;
    if (IsMainThread())
        callback();
    else
        Engine::MainThread::Post(std::move(callback));
}

std::thread ThreadUtility::RunMethodInThread(
    std::string name, std::function<void()> method, std::function<void()> callback)
{
    return std::thread([name = std::move(name), method = std::move(method), callback = std::move(callback)] {
        if (!method)
            return Log::Error("Target method passed to the thread is null");
        Log::InfoFormat("[Thread / {0}] Started", name);
        // Run is evaluated before the message is written, so this line appears once the method has
        // ended.
        Log::InfoFormat("[Thread / {0}] Result: {1}", name, Run(method));
        if (callback)
            Run(callback);
    });
}

std::thread ThreadUtility::RunMethodInThreadAsync(
    std::string name, std::function<std::future<void>()> method, std::function<void()> callback)
{
    // Passed on as empty, because the wrapper below would never be null and the check in the
    // thread would miss it.
    if (!method)
        return RunMethodInThread(std::move(name), {});
    auto awaitIt = [method = std::move(method)] {
        try {
            // Blocks this thread, and throws again what the future holds.
            method().get();
        } catch (const std::future_error& problem) {
            if (problem.code() == std::future_errc::broken_promise)
                throw Cancelled();
            throw;
        }
    };
    return RunMethodInThread(std::move(name), std::move(awaitIt), std::move(callback));
}

} // namespace Halvern::Utility
