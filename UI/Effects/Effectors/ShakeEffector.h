#pragma once

#include "UI/Effects/Effectors/TransformEffector.h"

namespace Halvern::Effects {

class ShakeEffector;

struct ShakeEffectorData final : EffectorDataFor<ShakeEffectorData, ShakeEffector> {
    int octaveCount = 8;               // How often it takes a new direction.
    Engine::Vector3 positionAmplitude; // The most along each axis.
    Engine::Vector3 rotationAmplitude; // Degrees, to alternating sides.
};

// Jerks the object from one random pose to the next, less and less, and leaves it at rest.
class ShakeEffector final : public EffectorWith<ShakeEffectorData, TransformEffector> {
public:
    using EffectorWith::EffectorWith;

    void Reset() override;

private:
    struct Pose {
        Engine::Vector3 position;
        Engine::Quaternion rotation;
    };

    void Apply(EffectorStep step) override;
    // The pose at which an octave ends.
    Pose RecalculateShake(float strength);

    int currentOctave = -1; // None has begun.
    Pose origin;
    Pose target;
    Engine::Vector3 lastPositionOnSphere;
    float rotationSign = 1;
};

} // namespace Halvern::Effects
