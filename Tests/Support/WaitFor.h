#pragma once

#include <chrono>
#include <thread>

// For what takes the system's time, as a socket does: repeats the step until the condition holds. False after a time
// that no load of the machine explains.
[[nodiscard]] bool WaitFor(auto condition, auto step)
{
    const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(60);
    while (!condition()) {
        if (std::chrono::steady_clock::now() > end)
            return false;
        step();
        std::this_thread::sleep_for(std::chrono::microseconds(200));
    }
    return true;
}
