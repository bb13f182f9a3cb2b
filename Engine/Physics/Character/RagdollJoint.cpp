/*
 * Ties two bodies with the library's cone twist constraint. OnWake stores how the bone is turned
 * against the body above, OnEnabled enters the joint in the room's list, and Tie makes the
 * constraint from both once the two bodies are ready. Tie does nothing while tied, so it can be
 * called repeatedly. The room's list holds bare pointers, which is why OnDisabled has to take the
 * joint out.
 */
#include "Engine/Physics/Character/RagdollJoint.h"

#include "Engine/Objects/SceneObject.h"
#include "Engine/Objects/World.h"
#include "Engine/Physics/Actor.h"
#include "Engine/Physics/PhysicsRoom.h"
#include "Engine/Physics/RigidBody.h"
#include "Engine/Types/Types.h"

namespace Engine {

// Defined here because the header only declares the constraint's type, and the unique_ptr needs
// all of it to destroy one.
RagdollJoint::RagdollJoint() = default;
RagdollJoint::~RagdollJoint() = default;

void RagdollJoint::OnWake()
{
    const SceneObject* parent = Object().Parent();
    const RigidBody* above = parent ? parent->GetComponentInParents<RigidBody>(true) : nullptr;
    // The turn from the body above to this one: 30 and 50 degrees about one axis give 20. The
    // middle comes last, so it turns in the bone's own space.
    if (above)
        restRotation = above->Object().Rotation().Inverse() * Object().Rotation() * Quaternion::Euler(middle);
}

void RagdollJoint::OnEnabled()
{
    PhysicsRoom& room = World::Current().Room<PhysicsRoom>();
    room.joints.push_back(this);
    room.JointsChanged();
}

void RagdollJoint::OnDisabled()
{
    Untie();
    std::erase(World::Current().Room<PhysicsRoom>().joints, this);
}

void RagdollJoint::Tie()
{
    const SceneObject* parent = Object().Parent();
    const RigidBody* body = Object().GetComponent<RigidBody>();
    const RigidBody* above = parent ? RigidBody::Above(*parent) : nullptr;
    if (constraint || !body || !body->actor || !above)
        return;
    Actor& one = *above->actor;
    Actor& other = *body->actor;
    const bool isFree = one.CurrentMode() == Actor::Mode::Dynamic || other.CurrentMode() == Actor::Mode::Dynamic;
    // A body without a broadphase handle is not in the simulation. Two bodies that physics does
    // not move need no joint.
    if (!isFree || !one.Solid().getBroadphaseHandle() || !other.Solid().getBroadphaseHandle())
        return;

    // The library twists about the x axis of its frames.
    const btQuaternion toAxis = ToBullet(Quaternion::FromTo(Vector3::Right(), axis));
    const btVector3& place = other.Place().getOrigin();
    // Both frames share the bone's place, and this one is turned to the rest pose: they coincide
    // there, so the limits count from it.
    const btTransform onOne(one.Place().getRotation() * ToBullet(restRotation) * toAxis, place);
    const btTransform onOther(other.Place().getRotation() * toAxis, place);
    auto joint = std::make_unique<btConeTwistConstraint>(one.Solid(), other.Solid(),
        one.Solid().getWorldTransform().inverseTimes(onOne), other.Solid().getWorldTransform().inverseTimes(onOther));
    // Radians: 40 degrees are 0.70. Without a side swing both spans are equal, and the cone is
    // round.
    joint->setLimit(sideSwing.value_or(swing) * DegreesToRadians, swing * DegreesToRadians, twist * DegreesToRadians);
    joint->setUserConstraintPtr(this);
    // The true switches off collisions between the two.
    World::Current().Room<PhysicsRoom>().simulation.addConstraint(joint.get(), true);
    constraint = std::move(joint);
}

void RagdollJoint::Untie()
{
    if (!constraint)
        return;
    // The simulation keeps a bare pointer, so it must let go before the constraint is destroyed.
    World::Current().Room<PhysicsRoom>().simulation.removeConstraint(constraint.get());
    constraint.reset();
}

void DescribeRagdollJoint(Types& types)
{
    types.Add<RagdollJoint>("RagdollJoint")
        .Base<Component>()
        .Field("axis", &RagdollJoint::axis)
        .Field("twist", &RagdollJoint::twist)
        .Field("swing", &RagdollJoint::swing)
        .Field("sideSwing", &RagdollJoint::sideSwing)
        .Field("middle", &RagdollJoint::middle);
}

} // namespace Engine
