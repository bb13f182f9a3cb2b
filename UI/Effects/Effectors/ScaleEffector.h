#pragma once

#include "UI/Effects/Effectors/TransformEffector.h"

namespace Halvern::Effects {

class ScaleEffector;

struct ScaleEffectorData final : EffectorDataFor<ScaleEffectorData, ScaleEffector> {
    bool useRelativeScale = false; // Multiplies the object's scale in place of replacing it.
    bool useUnifiedScale = true;   // The two factors count, not the two vectors.
    float unifiedFrom = 0;
    float unifiedTo = 1;
    Engine::Vector3 customFrom;
    Engine::Vector3 customTo = Engine::Vector3::One();

    Engine::Vector3 ReflectedFrom() const
    {
        return useUnifiedScale ? Engine::Vector3::One() * unifiedFrom : customFrom;
    }
    Engine::Vector3 ReflectedTo() const { return useUnifiedScale ? Engine::Vector3::One() * unifiedTo : customTo; }
};

class ScaleEffector final : public EffectorWith<ScaleEffectorData, TransformEffector> {
public:
    using EffectorWith::EffectorWith;

    void Reset() override;

private:
    void Apply(EffectorStep step) override;
};

} // namespace Halvern::Effects
