#pragma once

#include <functional>
#include <future>
#include <string>
#include <thread>

// The engine's and the framework's objects belong to the main thread; this is the way back to it.
namespace Halvern::Utility::ThreadUtility {

bool IsMainThread();

// At once on the main thread; from any other one in the next frame, after its updates, in order. An empty callback is
// ignored.
void ExecuteOnMainThread(std::function<void()> callback);

// Runs the method on a thread of its own, then the callback, there too, however the method has ended. The caller joins
// or detaches the thread.
[[nodiscard]] std::thread RunMethodInThread(
    std::string name, std::function<void()> method, std::function<void()> callback = {});
// Likewise for a method whose end comes later. A promise that is dropped counts as cancelled.
[[nodiscard]] std::thread RunMethodInThreadAsync(
    std::string name, std::function<std::future<void>()> method, std::function<void()> callback = {});

} // namespace Halvern::Utility::ThreadUtility
