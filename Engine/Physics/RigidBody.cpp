/*
 * Holds the settings of a body and passes calls on to Bullet through an Actor, which exists from
 * OnEnabled to OnDisabled. Free is the gate for this: it updates the actor and yields Bullet's
 * body only in Dynamic mode, so forces and new velocities are dropped without a word for a body
 * that is off or moved by code. Setters store their value first, so it outlasts the actor; some
 * then apply it at once, others invalidate the actor.
 */
#include "Engine/Physics/RigidBody.h"

#include "Engine/Objects/SceneObject.h"
#include "Engine/Objects/World.h"
#include "Engine/Physics/Actor.h"
#include "Engine/Physics/Colliders/Collider.h"
#include "Engine/Physics/PhysicsRoom.h"
#include "Engine/Types/Types.h"

#include <algorithm>
#include <utility>

namespace Engine {

RigidBody::RigidBody() = default;
RigidBody::~RigidBody() = default;

// Bodies without an actor are switched off and are passed over, so their colliders go to the next
// body up.
RigidBody* RigidBody::Above(const SceneObject& object)
{
    for (const SceneObject* at = &object; at; at = at->Parent()) {
        RigidBody* body = at->GetComponent<RigidBody>();
        if (body && body->actor)
            return body;
    }
    return nullptr;
}

void RigidBody::OnEnabled()
{
    PhysicsRoom& room = World::Current().Room<PhysicsRoom>();
    // The actor must exist before the colliders are reattached, as Above finds this body by it.
    // Colliders below a nearer body resolve to that one again and stay there.
    actor = std::make_unique<Actor>(room, Object(), this);
    for (Collider* collider : Object().GetComponentsInChildren<Collider>())
        room.Reattach(*collider);
}

void RigidBody::OnDisabled()
{
    // A copy, as the list goes with the actor. The actor goes first, so that Above no longer finds
    // this body when the colliders look for a new place.
    const std::vector<Collider*> colliders = actor->Colliders();
    actor.reset();
    for (Collider* collider : colliders) {
        // Colliders that are switched off along with the object get no new actor.
        if (collider->IsActiveAndEnabled())
            World::Current().Room<PhysicsRoom>().Attach(*collider);
    }
}

btRigidBody* RigidBody::Free() const
{
    if (!actor)
        return nullptr;
    actor->Update();
    return actor->CurrentMode() == Actor::Mode::Dynamic ? &actor->Solid() : nullptr;
}

void RigidBody::ApplySettings()
{
    if (!actor)
        return;
    actor->Update();
    actor->ApplySettings();
}

void RigidBody::SetKinematic(bool value)
{
    // Setting the same value again does not disturb the actor.
    if (std::exchange(isKinematic, value) != value && actor)
        actor->Invalidate();
}

void RigidBody::SetUsesGravity(bool value)
{
    usesGravity = value;
    ApplySettings();
    // A sleeping body would otherwise hang in the air after its gravity is switched on.
    WakeUp();
}

void RigidBody::SetMass(float kilograms)
{
    mass = kilograms;
    ApplySettings();
}

Vector3 RigidBody::CenterOfMass() const
{
    if (!actor)
        return centerOfMass.value_or(Vector3());
    actor->Update();
    // Bullet puts the origin of a body at its centre of mass, so this also gives the one worked
    // out from the colliders.
    return Object().ToLocal(FromBullet(actor->Solid().getWorldTransform().getOrigin()));
}

void RigidBody::SetCenterOfMass(std::optional<Vector3> value)
{
    centerOfMass = value;
    if (actor)
        actor->Invalidate();
}

void RigidBody::SetDamping(float value)
{
    damping = value;
    ApplySettings();
}

void RigidBody::SetAngularDamping(float value)
{
    angularDamping = value;
    ApplySettings();
}

void RigidBody::SetDetection(CollisionDetection value)
{
    detection = value;
    ApplySettings();
}

Vector3 RigidBody::Velocity() const
{
    const btRigidBody* free = Free();
    // For a body moved by code the actor supplies the velocity at its position; one that is
    // switched off has none.
    return free ? FromBullet(free->getLinearVelocity()) : actor ? actor->VelocityBefore(Position()) : Vector3();
}

void RigidBody::SetVelocity(Vector3 value)
{
    if (btRigidBody* free = Free()) {
        free->setLinearVelocity(ToBullet(value));
        // Bullet does not move sleeping bodies, and a new velocity alone does not wake them.
        free->activate();
    }
}

Vector3 RigidBody::AngularVelocity() const
{
    const btRigidBody* free = Free();
    // Bullet counts in radians: half a turn a second, about 3.14 there, is 180 here. A body moved
    // by code reports zero.
    return free ? FromBullet(free->getAngularVelocity()) * RadiansToDegrees : Vector3();
}

void RigidBody::SetAngularVelocity(Vector3 value)
{
    if (btRigidBody* free = Free()) {
        free->setAngularVelocity(ToBullet(value * DegreesToRadians));
        free->activate();
    }
}

Vector3 RigidBody::VelocityAt(Vector3 point) const
{
    const btRigidBody* free = Free();
    // Bullet wants the offset from the centre of mass, in world axes. Turning at 2 radians a
    // second, a point 3 m from the axis adds 6 m a second to the body's own velocity.
    return free ? FromBullet(free->getVelocityInLocalPoint(ToBullet(point) - free->getCenterOfMassPosition()))
                : Velocity();
}

Vector3 RigidBody::Position() const
{
    // The object may be showing a pose between two steps, so the actor's place is taken for such
    // bodies and for those moved by physics.
    return Free() || (actor && actor->IsShownBetweenSteps()) ? FromBullet(actor->Place().getOrigin())
                                                             : Object().Position();
}

Quaternion RigidBody::Rotation() const
{
    return Free() || (actor && actor->IsShownBetweenSteps()) ? FromBullet(actor->Place().getRotation())
                                                             : Object().Rotation();
}

void RigidBody::SetPosition(Vector3 value)
{
    Object().SetPosition(value);
}

void RigidBody::SetRotation(const Quaternion& value)
{
    Object().SetRotation(value);
}

void RigidBody::AddForce(Vector3 newtons)
{
    if (btRigidBody* free = Free()) {
        // Adds up with other forces until the next step uses them; an impulse changes the velocity
        // right here.
        free->applyCentralForce(ToBullet(newtons));
        free->activate();
    }
}

void RigidBody::AddForceAt(Vector3 newtons, Vector3 point)
{
    if (btRigidBody* free = Free()) {
        free->applyForce(ToBullet(newtons), ToBullet(point) - free->getCenterOfMassPosition());
        free->activate();
    }
}

void RigidBody::AddTorque(Vector3 newtonMetres)
{
    if (btRigidBody* free = Free()) {
        free->applyTorque(ToBullet(newtonMetres));
        free->activate();
    }
}

void RigidBody::AddImpulse(Vector3 newtonSeconds)
{
    if (btRigidBody* free = Free()) {
        // Divided by the mass: 10 newton seconds give a body of 2 kg another 5 m a second.
        free->applyCentralImpulse(ToBullet(newtonSeconds));
        free->activate();
    }
}

void RigidBody::AddImpulseAt(Vector3 newtonSeconds, Vector3 point)
{
    if (btRigidBody* free = Free()) {
        free->applyImpulse(ToBullet(newtonSeconds), ToBullet(point) - free->getCenterOfMassPosition());
        free->activate();
    }
}

// The speed falls evenly with the distance: with speed 10 and radius 4, a body 1 m away gains 10 *
// 0.75 = 7.5 m a second, and from 4 m on nothing. A radius of zero or less gives the full speed at
// any distance.
void RigidBody::AddExplosion(float speed, Vector3 center, float radius, float upwardModifier)
{
    btRigidBody* free = Free();
    if (!free)
        return;
    const Vector3 middle = FromBullet(free->getCenterOfMassPosition());
    const float share = radius > 0 ? 1 - Distance(middle, center) / radius : 1;
    // Only the direction uses the sunk centre; the share above is measured from the real one.
    const Vector3 way = middle - (center - Vector3::Up() * upwardModifier);
    // A body exactly at the sunk centre has no direction of its own and is thrown straight up.
    const Vector3 direction = way.SquaredLength() > 0 ? way.Normalized() : Vector3::Up();
    if (share > 0)
        SetVelocity(Velocity() + direction * (speed * share));
}

void RigidBody::Sleep()
{
    if (btRigidBody* free = Free()) {
        free->setLinearVelocity({0, 0, 0});
        free->setAngularVelocity({0, 0, 0});
        // Forces gathered for the next step would otherwise still act once the body wakes.
        free->clearForces();
        // Forced, because Bullet's plain setter leaves a body alone whose deactivation is
        // disabled.
        free->forceActivationState(ISLAND_SLEEPING);
    }
}

void RigidBody::WakeUp()
{
    if (btRigidBody* free = Free())
        free->activate(true);
}

// False as well for a body that is switched off or moved by code.
bool RigidBody::IsSleeping() const
{
    const btRigidBody* free = Free();
    return free && !free->isActive();
}

// A friend of the class, as it hands out pointers to private fields. Writing through them goes
// past the setters, so a living actor is not told.
void DescribeRigidBody(Types& types)
{
    types.AddEnumeration<Interpolation>("Interpolation",
        {{"None", Interpolation::None}, {"Interpolate", Interpolation::Interpolate},
            {"Extrapolate", Interpolation::Extrapolate}});
    types.AddEnumeration<CollisionDetection>("CollisionDetection",
        {{"Discrete", CollisionDetection::Discrete}, {"Continuous", CollisionDetection::Continuous}});
    types.Add<RigidBody>("RigidBody")
        .Base<Component>()
        .Field("isKinematic", &RigidBody::isKinematic)
        .Field("usesGravity", &RigidBody::usesGravity)
        .Field("mass", &RigidBody::mass)
        .Field("centerOfMass", &RigidBody::centerOfMass)
        .Field("damping", &RigidBody::damping)
        .Field("angularDamping", &RigidBody::angularDamping)
        .Field("interpolation", &RigidBody::interpolation)
        .Field("detection", &RigidBody::detection);
}

} // namespace Engine
