#pragma once

#include <limits>

// Lets something happen once in an interval, on whichever clock its owner asks with.
class Pace {
public:
    // True when the interval that began at the last success has passed; the next one then begins.
    bool TryStep(double now, float interval)
    {
        // Five physics steps add up to a hair less than a tenth of a second.
        constexpr double rounding = 1e-4;
        if (now < next - rounding)
            return false;
        next = now + interval;
        return true;
    }

private:
    double next = std::numeric_limits<double>::lowest();
};
