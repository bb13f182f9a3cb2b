#pragma once

#include "Engine/Base/Clock.h"

#include <string>

namespace Halvern::Utility {

// A stopwatch that runs from its construction, in real time as the frames count it. Main thread only.
class TimeTracker {
public:
    int Millis() const { return static_cast<int>((Engine::Clock::RealTime() - startTime) * 1000 + 1e-6); }
    std::string ElapsedMs() const { return std::to_string(Millis()) + "ms"; } // "125ms".
    std::string ToString() const { return ElapsedMs(); }

private:
    double startTime = Engine::Clock::RealTime();
};

} // namespace Halvern::Utility
