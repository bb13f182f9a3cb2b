#pragma once

#include "UI/Effects/Effectors/TransformEffector.h"

#include <vector>

namespace Halvern::Effects {

class RotateEffector;

struct RotateEffectorData final : EffectorDataFor<RotateEffectorData, RotateEffector> {
    Engine::Vector3 startRotation; // Degrees from the rest pose; they may be whole turns apart.
    Engine::Vector3 targetRotation;
};

class RotateEffector final : public EffectorWith<RotateEffectorData, TransformEffector> {
public:
    using EffectorWith::EffectorWith;

    void Reset() override { controlPoints.clear(); }

private:
    void Apply(EffectorStep step) override;
    void Recache();

    // Near enough to each other that the shortest way between two is the one that is meant.
    std::vector<Engine::Quaternion> controlPoints;
};

} // namespace Halvern::Effects
