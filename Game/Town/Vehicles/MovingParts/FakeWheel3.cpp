/*
 * Rolls a wheel by the movement of another object, by default its parent, along that object's
 * forward axis; reversing turns it back.
 */
#include "Game/Town/Vehicles/MovingParts/FakeWheel3.h"

#include "Engine/Types/Types.h"

#include <utility>

void FakeWheel3::OnStart()
{
    if (!targetObject)
        targetObject = Object().Parent();
    // Without this the first frame would count the whole way from the default position.
    if (targetObject)
        lastPosition = targetObject->Position();
}

void FakeWheel3::OnUpdate()
{
    if (!targetObject || wheelRadius <= 0)
        return;
    const Vector3 position = targetObject->Position();
    // Sideways movement adds nothing to the product.
    const float way = Dot(position - std::exchange(lastPosition, position), targetObject->Forward());
    if (way == 0)
        return;
    // With a radius of 0.5, a way of 0.25 m gives half a radian, about 29 degrees.
    const Quaternion turn = Quaternion::AngleAxis(way / wheelRadius * RadiansToDegrees, rotationAxis);
    Object().SetLocalRotation((Object().LocalRotation() * turn).Normalized());
}

void DescribeFakeWheel3(Engine::Types& types)
{
    types.Add<FakeWheel3>("FakeWheel3")
        .Base<Component>()
        .Field("targetObject", &FakeWheel3::targetObject)
        .Field("rotationAxis", &FakeWheel3::rotationAxis)
        .Field("wheelRadius", &FakeWheel3::wheelRadius);
}
