#pragma once

#include "Core/Trees/SmartProperty.h"
#include "Engine/Objects/Routine.h"

#include <functional>

namespace Halvern::Audio {

// Seconds of real time.
struct FadePace {
    float time = 0;        // 0 or less: at once.
    float longestStep = 0; // What one frame counts at most.
};

// A factor of the volume, from 0 to 1, that moves to one end or the other. Each move ends the one before.
class Fade {
public:
    Fade() = default;
    Fade(const Fade&) = delete;
    Fade& operator=(const Fade&) = delete;
    ~Fade() { routine.Stop(); }

    SmartProperty<float>& Factor() { return factor; }
    float Level() const { return factor.Value(); }

    void In(FadePace pace);
    // What is left at the given level, or below, is cut off.
    void Out(FadePace pace, float silentAt = 0, std::function<void()> ended = {});

private:
    Engine::Routine Rise(FadePace pace);
    Engine::Routine Fall(FadePace pace, float silentAt, std::function<void()> ended);
    void Start(Engine::Routine move);

    SmartProperty<float> factor{1.0f};
    Engine::RoutineHandle routine;
};

} // namespace Halvern::Audio
