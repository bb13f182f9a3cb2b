/*
 * Carries poses both ways between the scene and the physics. FollowObject and MoveTo bring changes
 * made by code into the simulation. Around a step, BeginStep notes velocities and sets walkers
 * off, EndStep takes over where dynamic bodies went, and TakePush moves walkers by what others did
 * to them. Between steps a body may be shown elsewhere than physics has it, so place holds the
 * physical pose and shown the one last left in the object; comparing with shown reveals what code
 * has changed.
 */
#include "Engine/Physics/Actor.h"

#include "Engine/Base/Clock.h"
#include "Engine/Physics/Character/CharacterController.h"
#include "Engine/Physics/Colliders/ColliderShape.h"
#include "Engine/Physics/PhysicsRoom.h"
#include "Engine/Physics/RigidBody.h"

#include <cmath>
#include <utility>

// How an actor moves: with its object, in the steps, and between them.
namespace Engine {
namespace {

constexpr float JumpLength = 1;      // Who goes farther at once was placed anew. Metres.
constexpr float WalkerDamping = 5;   // How soon one who was pushed stands again.
constexpr int StepsUntilRest = 3;    // Of a kinematic body that is not moved any more.
constexpr float HeavyMultiple = 4;   // Of a walker's mass.
constexpr float ShovingSpeed = 0.5f; // Metres a second.
constexpr float EscapeShare = 0.8f;  // Of the speed of what shoves.

bool AreNear(const btTransform& one, const btTransform& other)
{
    // Within a hundredth of a millimetre and about a thousandth of a radian. A quaternion and its
    // negative are the same rotation, hence the absolute value.
    return one.getOrigin().distance2(other.getOrigin()) < 1e-10f
        && std::abs(one.getRotation().dot(other.getRotation())) > 1 - 1e-7f;
}

} // namespace

void Actor::SetMoving(bool moves)
{
    if (std::exchange(isMoving, moves) == moves)
        return;
    if (mode == Mode::Kinematic) {
        // At rest it counts as static, which is free.
        solid.setCollisionFlags(moves ? btCollisionObject::CF_KINEMATIC_OBJECT : btCollisionObject::CF_STATIC_OBJECT);
        // The library derives a kinematic body's velocity from the difference of these two
        // transforms, so it starts from none.
        solid.setInterpolationWorldTransform(solid.getWorldTransform());
        SetActive(solid, moves);
    }
    // The solid has no handle when only triggers were inserted.
    if (solid.getBroadphaseHandle())
        room.simulation.SetMoving(solid, moves);
    if (moves)
        room.AddMoving(*this);
    else
        room.RemoveMoving(*this);
}

void Actor::Wake()
{
    if (mode == Mode::Kinematic && isInWorld) {
        stillSteps = 0;
        SetMoving(true);
    }
    SetActive(solid, true);
}

void Actor::WakeNeighbors()
{
    const btBroadphaseProxy* proxy = solid.getBroadphaseHandle();
    if (!proxy || !solidParts)
        return;
    const btVector3 reach(0.02f, 0.02f, 0.02f);
    // Relies on everything in the simulation carrying its Actor as user pointer.
    room.simulation.ForEachIn(proxy->m_aabbMin - reach, proxy->m_aabbMax + reach, [this](btCollisionObject& other) {
        auto& neighbor = *static_cast<Actor*>(other.getUserPointer());
        if (&neighbor != this && neighbor.mode != Mode::Standing && !neighbor.solid.isActive())
            neighbor.Wake();
    });
}

bool Actor::FollowParts()
{
    for (const Part& part : parts) {
        // A changed hierarchy may put another body, or none, directly above the collider.
        if (RigidBody::Above(part.collider->Object()) != body) {
            // This may be the end of an actor without body.
            room.Attach(*part.collider);
            return false;
        }
    }
    return true;
}

void Actor::FollowObject()
{
    bool haveChildrenMoved = false;
    for (std::size_t i = 0; i < parts.size(); i++) {
        const Collider& collider = *parts[i].collider;
        // A shape is built for one scale, so a new scale needs a full Rebuild, which also covers
        // the parts not yet visited.
        if (collider.Object().Scale() != collider.shape->scale)
            return Rebuild();
        if (&collider.Object() == &object || !parts[i].shape)
            continue;
        const btTransform pose = frame.inverseTimes(LocalPose(collider));
        if (AreNear(pose, parts[i].pose))
            continue;
        parts[i].pose = pose;
        // A solid part on another object is always in a compound, as BuildSolid uses a bare shape
        // only for the object's own collider. The bounds are renewed once after the loop.
        if (i < solidParts)
            compound->updateChildTransform(static_cast<int>(i), pose, false);
        haveChildrenMoved = true;
    }
    if (haveChildrenMoved && compound)
        compound->recalculateLocalAabb();

    const btTransform now = PoseByCode();
    shown = PoseOf(object);
    // Nothing was changed by code, so a sleeping body is left asleep.
    if (now == place && mode == Mode::Dynamic && !haveChildrenMoved)
        return;
    // Otherwise the body would be shown gliding from its old place to the new one.
    if (now != place)
        previous = now;
    MoveTo(now);
}

bool Actor::IsShownBetweenSteps() const
{
    return mode == Mode::Dynamic ? body->interpolation != Interpolation::None
                                 : mode == Mode::Kinematic && body->interpolation == Interpolation::Interpolate;
}

// The object's pose; but of a body that may be shown between steps only what code has changed.
btTransform Actor::PoseByCode() const
{
    btTransform now = PoseOf(object);
    if (mode != Mode::Dynamic && !IsShownBetweenSteps())
        return now;
    // Position and rotation are judged separately. If physics has x = 2, x = 1.9 is shown and code
    // only turns the object, x stays 2 instead of falling back to 1.9.
    if (now.getOrigin() == shown.getOrigin())
        now.setOrigin(place.getOrigin());
    if (now.getBasis() == shown.getBasis())
        now.setBasis(place.getBasis());
    return now;
}

void Actor::MoveTo(const btTransform& to)
{
    if (!isInWorld) {
        place = to;
        return;
    }
    const bool isJump = place.getOrigin().distance2(to.getOrigin()) > JumpLength * JumpLength;
    // What rested against the old place must notice that it is gone; for a standing actor, the
    // neighbors at the new place follow below.
    if (mode == Mode::Standing || isJump)
        WakeNeighbors();
    place = to;
    if (mode == Mode::Kinematic) {
        // Before the new transform is set: waking from rest equates the interpolation transform
        // with the current one, and afterwards that would swallow the velocity of this move.
        Wake();
        if (isJump) {
            // A jump must not count as speed, neither in BeginStep nor in the library.
            stepped = to;
            solid.setInterpolationWorldTransform(to * frame);
        }
        solid.setWorldTransform(to * frame);
    } else {
        solid.setCenterOfMassTransform(to * frame);
        Wake();
    }
    if (solid.getBroadphaseHandle())
        room.simulation.UpdateBounds(solid);
    // Only now, since triggers are placed relative to the solid's transform.
    PlaceTriggers();
    if (mode == Mode::Standing) {
        WakeNeighbors();
        room.Settle(*this);
    }
}

void Actor::PlaceTriggers()
{
    for (std::size_t i = solidParts; i < parts.size() && parts[i].trigger; i++) {
        btCollisionObject& trigger = *parts[i].trigger;
        trigger.setWorldTransform(solid.getWorldTransform() * parts[i].pose);
        SetActive(trigger, true);
        room.simulation.UpdateBounds(trigger);
    }
}

void Actor::Rest()
{
    if (mode == Mode::Standing)
        SetActive(solid, false);
    for (std::size_t i = solidParts; i < parts.size() && parts[i].trigger; i++)
        SetActive(*parts[i].trigger, false);
}

void Actor::BeginStep()
{
    if (mode == Mode::Dynamic) {
        velocityBefore = FromBullet(solid.getLinearVelocity());
        spinBefore = FromBullet(solid.getAngularVelocity());
        return;
    }
    const btVector3 moved = place.getOrigin() - stepped.getOrigin();
    velocityBefore = FromBullet(moved / Clock::PhysicsStep);
    // With stepped at x = 1 and place at x = 1.1, previous becomes 1 and stepped 1.1; steps of
    // 0.02 s would make that 5 m/s.
    previous = std::exchange(stepped, place);
    if (mode == Mode::Walking) {
        // Frames may be longer or shorter than steps; what moves it knows better how fast it walks.
        velocityBefore = moved.fuzzyZero() ? Vector3() : WalkingVelocity();
        // The solid starts each step where the walker really is, so TakePush can tell what others
        // added.
        solid.setCenterOfMassTransform(place * frame);
        solid.setLinearVelocity(ToBullet(push + velocityBefore.Flat()));
    }
}

void Actor::EndStep()
{
    switch (mode) {
    case Mode::Dynamic:
        // Also for a sleeping body: with both poses equal, ShowBetweenSteps leaves it alone.
        previous = place;
        if (!solid.isActive())
            return Rest();
        place = solid.getWorldTransform() * frame.inverse();
        Show(place);
        return PlaceTriggers();
    case Mode::Walking:
        return;
    default:
        // Wake sets the count back to 0 with each move, so the body rests in the fourth step
        // without one.
        if (++stillSteps > StepsUntilRest) {
            SetMoving(false);
            Rest();
        }
    }
}

// A walker who is shoved by something heavy slips off to its nearer side; else he would stick to a bumper for good.
Vector3 Actor::SidewaysEscape() const
{
    btDispatcher& touching = *room.simulation.getDispatcher();
    for (int i = 0; i < touching.getNumManifolds(); i++) {
        const btPersistentManifold& pair = *touching.getManifoldByIndexInternal(i);
        if (pair.getNumContacts() == 0 || (pair.getBody0() != &solid && pair.getBody1() != &solid))
            continue;
        const btCollisionObject& touched = pair.getBody0() == &solid ? *pair.getBody1() : *pair.getBody0();
        const auto& other = *static_cast<const Actor*>(touched.getUserPointer());
        const Vector3 travel = other.velocityBefore.Flat();
        // Compares inverse masses: a walker of 80 kg gives way to more than 320 kg. Kinematic and
        // standing actors have an inverse mass of 0 and so count as heavy.
        const bool isHeavy = other.solid.getInvMass() * HeavyMultiple < solid.getInvMass();
        if (!touched.hasContactResponse() || !isHeavy || travel.Length() < ShovingSpeed)
            continue;
        // Perpendicular to the travel and as long as it, so a speed of 5 m/s gives an escape of 4
        // m/s. The sign of the dot product picks the side he is already on.
        const Vector3 right = Cross(Vector3::Up(), travel);
        const Vector3 apart = FromBullet(place.getOrigin() - touched.getWorldTransform().getOrigin());
        return Dot(apart, right) < 0 ? right * -EscapeShare : right * EscapeShare;
    }
    return {};
}

void Actor::TakePush()
{
    if (mode != Mode::Walking || !solid.isActive())
        return;
    const Vector3 walked = velocityBefore.Flat() * Clock::PhysicsStep;
    const btVector3 ahead = solid.getWorldTransform().getOrigin() - (place * frame).getOrigin();
    // What is left after his own walking: if the solid got 0.05 ahead and he walked 0.03 of it,
    // others pushed him by 0.02.
    Vector3 way = FromBullet(ahead) - walked;
    // The push lives on into the next step but fades; with steps of 0.02 s it would keep 0.9 each
    // time.
    push = (FromBullet(solid.getLinearVelocity()) - velocityBefore).Flat() * (1 - WalkerDamping * Clock::PhysicsStep);
    if (way.SquaredLength() < 1e-8f)
        return;
    if (push.Length() > ShovingSpeed)
        way += SidewaysEscape() * Clock::PhysicsStep;
    const Vector3 before = object.Position();
    CharacterController* controller = FindController();
    // Either way the object moves as if by code, so OnPoseChanged notes it and a later Update
    // brings place along.
    if (controller)
        controller->Walk(way);
    else
        object.SetPosition(before + way);
    // Who is held by a wall gives no more way.
    const Vector3 given = (object.Position() - before).Flat() / Clock::PhysicsStep;
    if (given.SquaredLength() < push.SquaredLength())
        push = given;
}

void Actor::Show(const btTransform& pose)
{
    // Keeps OnPoseChanged from taking this for a move by code.
    isPlacing = true;
    object.SetPose(FromBullet(pose.getOrigin()), FromBullet(pose.getRotation()));
    isPlacing = false;
    // Read back from the object, because PoseByCode compares exactly and conversion may round.
    shown = PoseOf(object);
}

void Actor::ShowBetweenSteps(float share)
{
    // A change by code that Update has not taken over yet must not be overwritten.
    if (!IsShownBetweenSteps() || hasMoved || previous == place)
        return;
    btTransform pose;
    // Runs from the last pose but one to the last: x = 1 and x = 2 with a share of 0.25 show 1.25.
    // The other way goes on from the last pose with the current velocities.
    if (body->interpolation == Interpolation::Interpolate) {
        pose.setOrigin(previous.getOrigin().lerp(place.getOrigin(), share));
        pose.setRotation(previous.getRotation().slerp(place.getRotation(), share));
    } else {
        btTransformUtil::integrateTransform(solid.getWorldTransform(), solid.getLinearVelocity(),
            solid.getAngularVelocity(), share * Clock::PhysicsStep, pose);
        pose = pose * frame.inverse();
    }
    Show(pose);
}

void Actor::ShowExactly()
{
    if (IsShownBetweenSteps() && !hasMoved && previous != place)
        Show(place);
}

Vector3 Actor::VelocityBefore(Vector3 point) const
{
    // Turning adds speed with the distance from the center of mass: 2 radians a second at 3 m from
    // the axis make 6 m/s.
    return velocityBefore + Cross(spinBefore, point - FromBullet(solid.getWorldTransform().getOrigin()));
}

} // namespace Engine
