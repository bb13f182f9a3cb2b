#pragma once

#include "UI/Effects/Effectors/TransformEffector.h"

namespace Halvern::Effects {

class SlideEffector;

enum class SlideDirection { Top, TopRight, Right, BottomRight, Bottom, BottomLeft, Left, TopLeft, Custom };

struct SlideEffectorData final : EffectorDataFor<SlideEffectorData, SlideEffector> {
    Engine::Vector3 offset;
    bool offScreen = false; // In place of the offset: just beyond the edge of the canvas in the direction below.
    SlideDirection direction = SlideDirection::Top;
    Engine::Vector3 customDirectionVector;

    Engine::Vector3 ReflectedDirection() const;
};

// In a transition, or from off the screen, the object comes in to its rest position. Otherwise it goes out from there
// by the offset.
class SlideEffector final : public EffectorWith<SlideEffectorData, TransformEffector> {
public:
    using EffectorWith::EffectorWith;

    void Reset() override;

private:
    void Apply(EffectorStep step) override;
    // From its rest position, as the screen is now. Zero for an object that is on no canvas.
    Engine::Vector3 WayOffScreen();
};

} // namespace Halvern::Effects
