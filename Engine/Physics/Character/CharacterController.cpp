/*
 * Moves an object by walking a capsule on trial and then placing the object where the walk ended.
 * Move hands its displacement to Walk, which lends a CharacterWalk the ground state of the last
 * move and takes back position, ground state and hits. Move then derives the velocity and lets
 * Tell report the hits. SimpleMove builds on Move and keeps a falling speed of its own.
 */
#include "Engine/Physics/Character/CharacterController.h"

#include "Engine/Base/Clock.h"
#include "Engine/Objects/SceneObject.h"
#include "Engine/Objects/World.h"
#include "Engine/Physics/Actor.h"
#include "Engine/Physics/Character/CharacterWalk.h"
#include "Engine/Physics/Colliders/ColliderShape.h"
#include "Engine/Physics/Physics.h"
#include "Engine/Physics/PhysicsRoom.h"
#include "Engine/Types/Types.h"

#include <algorithm>
#include <cmath>

namespace Engine {

void CharacterController::SetCenter(Vector3 value)
{
    center = value;
    ShapeChanged();
}

void CharacterController::SetRadius(float value)
{
    radius = value;
    ShapeChanged();
}

void CharacterController::SetHeight(float value)
{
    height = value;
    ShapeChanged();
}

ColliderShape CharacterController::MakeShape(Vector3 scale, bool) const
{
    // A capsule stays round, so the larger flat scale counts: radius 0.5 and height 2 at scale (1,
    // 1, 2) give radius 1 and no straight part, a ball. The least radius leaves something over
    // when the walk takes off its skin.
    const float scaledRadius = std::max(radius * std::max(std::abs(scale.x), std::abs(scale.z)), 0.05f);
    const float length = std::max(height * std::abs(scale.y) - 2 * scaledRadius, 0.0f);
    return {std::make_unique<btCapsuleShape>(scaledRadius, length), center * scale};
}

void CharacterController::Move(Vector3 displacement)
{
    if (!actor)
        return;
    const Vector3 before = Object().Position();
    const std::vector<ControllerHit> hits = Walk(displacement);
    // From the way covered, not the way asked for: a wall brings it to zero. A frame without time
    // keeps the old value instead of dividing by zero.
    if (Clock::FrameTime() > 0)
        velocity = (Object().Position() - before) / Clock::FrameTime();
    if (Object().Calls() & Call::ControllerHit)
        Tell(hits);
}

std::vector<ControllerHit> CharacterController::Walk(Vector3 displacement)
{
    PhysicsRoom& room = World::Current().Room<PhysicsRoom>();
    room.Update();
    // The shape must be there again by now if a setter has dropped it. MakeShape makes nothing but
    // capsules, so the cast holds.
    const auto& capsule = static_cast<const btCapsuleShape&>(*shape->shape);
    const Vector3 start = Object().Position() + Object().Rotation() * shape->center;
    // The library's half height leaves out the round ends: 0.5 + 0.5 = 1 for a height of 2.
    CharacterWalk walk(room, *this, *actor,
        {capsule.getRadius(), capsule.getHalfHeight() + capsule.getRadius(), stepOffset, slopeLimit}, start,
        displacement);
    walk.isGrounded = isGrounded;
    walk.groundHeight = groundHeight;
    walk.Go(displacement);
    isGrounded = walk.isGrounded;
    groundHeight = walk.groundHeight;
    Object().SetPosition(Object().Position() + (walk.center - start));
    return std::move(walk.hits);
}

void CharacterController::Tell(const std::vector<ControllerHit>& hits)
{
    // Each call may destroy anything.
    std::vector<Ref<Collider>> others;
    for (const ControllerHit& hit : hits)
        others.emplace_back(hit.other);
    const Ref<SceneObject> listener = Object();
    // The component count is read anew in each round, since a call may change the list.
    for (std::size_t i = 0; i < hits.size(); i++) {
        for (std::size_t j = 0; listener && j < listener->Components().size(); j++) {
            Component& component = *listener->Components()[j];
            if (others[i] && (component.DynamicType().Calls() & Call::ControllerHit))
                World::Guard(&component, "OnControllerHit", [&] { component.OnControllerHit(hits[i]); });
        }
    }
}

void CharacterController::SimpleMove(Vector3 speed)
{
    const float time = Clock::FrameTime();
    const Vector3 flat = speed.Flat() * time;
    if (isGrounded) {
        // Far enough to stay on the way down a slope.
        fallingSpeed = 0;
        // Presses down as deep as the steepest walkable slope drops: 0.1 metres forward at 45
        // degrees give 0.11 down.
        Move(flat - Vector3::Up() * (flat.Length() * std::tan(slopeLimit * DegreesToRadians) + 0.01f));
        return;
    }
    const float gravity = Physics::Gravity().y;
    // The way comes from the speed before this frame, and the speed follows after. From rest,
    // gravity -10 over 0.1 seconds gives -0.05 metres, then a speed of -1.
    Move(flat + Vector3::Up() * (fallingSpeed * time + gravity * time * time / 2));
    fallingSpeed += gravity * time;
}

void DescribeCharacterController(Types& types)
{
    types.Add<CharacterController>("CharacterController")
        .Base<Collider>()
        .Field("center", &CharacterController::center)
        .Field("radius", &CharacterController::radius)
        .Field("height", &CharacterController::height)
        .Field("slopeLimit", &CharacterController::slopeLimit)
        .Field("stepOffset", &CharacterController::stepOffset);
}

} // namespace Engine
