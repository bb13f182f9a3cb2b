#pragma once

#include <functional>

// The way back to the main thread, open at any time: before the first world exists and after the last one is gone.
namespace Engine::MainThread {

// The calling thread is the main thread from now on.
void Adopt();
bool IsCurrent();

// Any thread. Runs after the updates of the next frame; calls of one thread stay in their order.
void Post(std::function<void()> call);

// Main thread. Runs what was posted before it began; an exception is logged and the next call runs.
void Drain();

} // namespace Engine::MainThread
