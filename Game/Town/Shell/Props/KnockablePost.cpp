/*
 * Gives a standing post a body when a vehicle with enough speed and mass enters its trigger, and
 * later takes the body away and stands the post up. Having a body is what marks a post as knocked
 * over, so a fallen one ignores further vehicles.
 */
#include "Game/Town/Shell/Props/KnockablePost.h"

#include "Engine/Physics/Colliders/Collider.h"
#include "Engine/Physics/RigidBody.h"
#include "Engine/Types/Types.h"
#include "Game/Base/GameLayers.h"
#include "Game/Town/Shell/Character/Player.h"
#include "Game/Town/Vehicles/Fittings/ClampSpeed.h"

namespace {

constexpr float Ton = 1000; // Kilograms.

} // namespace

void KnockablePost::OnTriggerEnter(Collider& other)
{
    const RigidBody* vehicle = other.IsTrigger() ? nullptr : other.Body();
    // Speed times mass must reach leastSpeed times a ton. With 15, that is 15 km/h for 1000 kg, or
    // 10 km/h for 1500 kg.
    if (!vehicle || Object().GetComponent<RigidBody>() || vehicle->Object().Layer() != GameLayers::Vehicles
        || vehicle->Velocity().Length() * KilometresPerHour * vehicle->Mass() < leastSpeed * Ton)
        return;
    // The pose is handed over before there is a body, while the post still stands.
    StartRoutine(StandUpUnseen(Object().LocalPosition(), Object().LocalRotation()));
    auto& body = Object().AddComponent<RigidBody>();
    body.SetMass(mass);
    constexpr float rollingResistance = 3; // Being round, it would roll about the street for ever.
    body.SetAngularDamping(rollingResistance);
    body.SetDrawnPose(Engine::Interpolation::Interpolate);
}

Routine KnockablePost::StandUpUnseen(Vector3 position, Quaternion rotation)
{
    constexpr float unseenDistance = 70;
    const auto isNear = [this] {
        // Measured from where the post lies now, not from where it stood. Without a player nobody
        // is near, so it stands up.
        return Player::Instance
            && Distance(Player::Instance->Object().Position(), Object().Position()) < unseenDistance;
    };
    do
        co_await Seconds(10);
    while (isNear());
    // Once the body is gone, OnTriggerEnter can knock the post over again.
    DestroyNow(Object().GetComponent<RigidBody>());
    Object().SetLocalPosition(position);
    Object().SetLocalRotation(rotation);
}

void DescribeKnockablePost(Engine::Types& types)
{
    types.Add<KnockablePost>("KnockablePost")
        .Base<Component>()
        .Field("mass", &KnockablePost::mass)
        .Field("leastSpeed", &KnockablePost::leastSpeed);
}
