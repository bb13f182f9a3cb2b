#pragma once

#include "Audio/AudioProperties.h"

#include <functional>
#include <memory>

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
    // With its state in the temporary properties of these keys.
    Fade(const std::string& factorKey, const std::string& routineKey);
    Fade(const Fade&) = delete;
    Fade& operator=(const Fade&) = delete;
    // Leaves the factor at 1: the next run of the service must not find it half way.
    ~Fade();

    SmartProperty<float>& Factor() const { return *factor; }

    void In(FadePace pace);
    // What is left at the given level, or below, is cut off.
    void Out(FadePace pace, float silentAt = 0, std::function<void()> ended = {});

private:
    Engine::Routine Rise(FadePace pace);
    Engine::Routine Fall(FadePace pace, float silentAt, std::function<void()> ended);
    void Start(Engine::Routine move);

    Property<float> factor = std::make_shared<SmartProperty<float>>(1.0f);
    std::shared_ptr<Engine::RoutineHandle> routine = std::make_shared<Engine::RoutineHandle>();
};

} // namespace Halvern::Audio
