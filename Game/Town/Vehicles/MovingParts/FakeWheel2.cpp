/*
 * Rolls a wheel by its own movement from frame to frame.
 */
#include "Game/Town/Vehicles/MovingParts/FakeWheel2.h"

#include "Engine/Types/Types.h"

#include <utility>

namespace {
constexpr float Radius = 0.33f;
}

void FakeWheel2::OnUpdate()
{
    const Vector3 position = Object().Position();
    // Height is left out, and a length has no sign. A way of 0.33 m makes one radian, about 57
    // degrees.
    const float way = (position - std::exchange(lastPos, position)).Flat().Length();
    if (way > 0)
        Object().SetLocalRotation(
            (Object().LocalRotation() * Quaternion::Euler(way / Radius * RadiansToDegrees, 0, 0)).Normalized());
}

void DescribeFakeWheel2(Engine::Types& types)
{
    types.Add<FakeWheel2>("FakeWheel2").Base<Component>();
}
