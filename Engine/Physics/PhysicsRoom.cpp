/*
 * Drives the physics of a world from its frame events: Simulating makes a step, Reading shows
 * moving actors between steps, and FrameEnded puts them back to their exact place. Actors that
 * change queue themselves, and Update works the queue off before a step, a showing or a query.
 * Colliders are handed to the actor of the nearest body above them, or else to a standing actor
 * that the room owns.
 */
#include "Engine/Physics/PhysicsRoom.h"

#include "Engine/Base/Clock.h"
#include "Engine/Objects/World.h"
#include "Engine/Physics/Actor.h"
#include "Engine/Physics/Character/RagdollJoint.h"
#include "Engine/Physics/Colliders/Collider.h"
#include "Engine/Physics/RigidBody.h"

#include <algorithm>
#include <utility>

namespace Engine {

PhysicsRoom::PhysicsRoom()
{
    World& world = World::Current();
    world.Simulating.Subscribe(subscriptions, [this] { Step(); });
    world.Reading.Subscribe(subscriptions, [this] {
        Update();
        // How much of the next step has passed: 0.005 s after a step of 0.02 s gives 0.25.
        const auto share = static_cast<float>((Clock::Time() - lastStepTime) / Clock::PhysicsStep);
        for (Actor* actor : moving)
            actor->ShowBetweenSteps(std::clamp(share, 0.0f, 1.0f));
    });
    world.FrameEnded.Subscribe(subscriptions, [this] {
        Update();
        for (Actor* actor : moving)
            actor->ShowExactly();
    });
}

PhysicsRoom::~PhysicsRoom() = default;

Actor& PhysicsRoom::ActorOf(SceneObject& object)
{
    if (RigidBody* body = RigidBody::Above(object))
        return *body->actor;
    // Creates the standing actor on first asking, so a call can leave an empty one behind unless a
    // collider is added to it.
    auto& actor = standing[&object];
    if (!actor)
        actor = std::make_unique<Actor>(*this, object, nullptr);
    return *actor;
}

void PhysicsRoom::Attach(Collider& collider)
{
    if (!collider.id)
        collider.id = ++lastColliderId;
    Actor& actor = ActorOf(collider.Object());
    if (collider.actor == &actor)
        return;
    // The new actor differs from the old one here, so it survives even if the old one is destroyed
    // for having no colliders left.
    Detach(collider);
    actor.Add(collider);
}

void PhysicsRoom::Detach(Collider& collider)
{
    Actor* actor = collider.actor;
    if (!actor)
        return;
    actor->Remove(collider);
    // Only standing actors are dropped when empty; one with a body belongs to its RigidBody.
    if (!actor->body && actor->Colliders().empty())
        standing.erase(&actor->object);
}

void PhysicsRoom::Reattach(Collider& collider)
{
    if (collider.actor)
        Attach(collider);
}

void PhysicsRoom::MoverChanged(const SceneObject& object)
{
    const RigidBody* body = object.GetComponent<RigidBody>();
    const auto found = standing.find(&object);
    if (body && body->actor)
        body->actor->Invalidate();
    else if (found != standing.end())
        found->second->Invalidate();
}

void PhysicsRoom::SetIgnored(Collider& one, Collider& other, bool value)
{
    for (Collider* collider : {&one, &other}) {
        if (!collider->id)
            collider->id = ++lastColliderId;
    }
    // Only the collider with the higher id keeps the pair, so there is a single entry to find,
    // whichever way round the two are given.
    Collider& younger = one.id < other.id ? other : one;
    const std::uint32_t elder = std::min(one.id, other.id);
    // The count removed tells whether the pair was ignored before. Only a real change, 0 removed
    // when ignoring or 1 when ceasing to, invalidates the actor.
    if (std::erase(younger.ignored, elder) != static_cast<std::size_t>(value)) {
        if (younger.actor)
            younger.actor->Invalidate();
    }
    if (value)
        younger.ignored.push_back(elder);
}

void PhysicsRoom::SetGravity(Vector3 value)
{
    // Brings pending actors in first, so that new bodies get the gravity too. Sleeping ones are
    // woken, or they would stay where they hang.
    Update();
    simulation.setGravity(ToBullet(value));
    for (Actor* actor : moving) {
        actor->ApplySettings();
        actor->Wake();
    }
}

void PhysicsRoom::Changed(Actor& actor)
{
    changed.push_back(&actor);
}

void PhysicsRoom::AddMoving(Actor& actor)
{
    // Keeps the list sorted by depth, with equals in order of arrival.
    const auto place = std::upper_bound(moving.begin(), moving.end(), &actor,
        [](const Actor* one, const Actor* other) { return one->Depth() < other->Depth(); });
    moving.insert(place, &actor);
}

void PhysicsRoom::RemoveMoving(Actor& actor)
{
    std::erase(moving, &actor);
}

// Leaves a gap in the queue instead of erasing, which would shift it under the loop in Update and
// make that skip an actor.
void PhysicsRoom::Forget(Actor& actor)
{
    // Perhaps in the middle of an update.
    std::replace(changed.begin(), changed.end(), &actor, static_cast<Actor*>(nullptr));
    std::erase(moving, &actor);
    std::erase(settling, &actor);
}

void PhysicsRoom::Update()
{
    // Updates may bring further ones.
    for (std::size_t i = 0; i < changed.size(); i++) {
        if (changed[i])
            changed[i]->Update();
    }
    changed.clear();
    // Joints come after all actors are up to date. The flag falls first, so a change reported
    // while tying is kept for the next Update.
    if (std::exchange(haveJointsChanged, false)) {
        for (RagdollJoint* joint : joints)
            joint->Tie();
    }
}

void PhysicsRoom::Step()
{
    Update();
    Stepping.Raise();
    lastStepTime = Clock::Time();
    // A copy, so that the same actors get BeginStep and EndStep even if the list changes in
    // between.
    stepping = moving;
    for (Actor* actor : stepping)
        actor->BeginStep();
    simulation.Step(Clock::PhysicsStep);
    for (Actor* actor : stepping)
        actor->EndStep();
    // The list is emptied beforehand; actors that settle meanwhile wait for the next step.
    for (Actor* actor : std::exchange(settling, {}))
        actor->Rest();
    for (std::size_t i = 0; i < moving.size(); i++)
        moving[i]->TakePush();
    contacts.Collect(*simulation.getDispatcher());
    // Last, when the step is complete, because listeners may change the scene.
    contacts.Report();
}

} // namespace Engine
