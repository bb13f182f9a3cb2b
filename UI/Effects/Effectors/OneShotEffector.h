#pragma once

#include "UI/Effects/Effectors/Effector.h"

#include <utility>

namespace Halvern::Effects {

// Starts something once in a play, when its span has begun.
class OneShotEffector : public Effector {
public:
    void SetArmed(bool isArmed) final { hasPlayed = !isArmed; }
    void Reset() final
    {
        Stop();
        hasPlayed = false;
    }

private:
    virtual void Start() = 0;
    virtual void Stop() = 0;

    void Apply(EffectorStep step) final
    {
        if (!std::exchange(hasPlayed, step.t > 0) && hasPlayed)
            Start();
    }

    bool hasPlayed = false;
};

} // namespace Halvern::Effects
