#pragma once

#include "Engine/Base/Event.h"
#include "Engine/Physics/Contacts.h"
#include "Engine/Physics/Simulation.h"

#include <cstdint>
#include <memory>
#include <unordered_map>
#include <vector>

namespace Engine {

class Actor;
class Collider;
class RagdollJoint;
class SceneObject;

// The physics of a world: takes part in its frames, and keeps all actors up to date.
class PhysicsRoom {
public:
    PhysicsRoom();
    ~PhysicsRoom();

    // Gives the collider to the body above it, or lets it stand by itself.
    void Attach(Collider& collider);
    void Detach(Collider& collider);
    // The same for one that is switched on already, after the bodies have changed.
    void Reattach(Collider& collider);
    // After something has begun or ceased to move the object by itself.
    void MoverChanged(const SceneObject& object);
    void SetIgnored(Collider& one, Collider& other, bool value);
    void SetGravity(Vector3 value);
    // The actor that a collider on this object belongs to.
    Actor& ActorOf(SceneObject& object);

    // Brings everything up to date with the scene. Every query begins with it.
    void Update();

    // For actors.
    void Changed(Actor& actor);
    void AddMoving(Actor& actor);
    void RemoveMoving(Actor& actor);
    void Settle(Actor& actor) { settling.push_back(&actor); }
    void Forget(Actor& actor);
    // A body came or went.
    void JointsChanged() { haveJointsChanged = true; }

    Simulation simulation;
    std::vector<RagdollJoint*> joints; // That are switched on.
    Event<> Stepping;                  // Everything is up to date; the simulation is next.

private:
    void Step();

    std::unordered_map<const SceneObject*, std::unique_ptr<Actor>> standing; // Those without a body.
    std::vector<Actor*> changed;                                             // None for one that is gone.
    std::vector<Actor*> moving;   // Bodies above others first: they carry them along.
    std::vector<Actor*> stepping; // The same, during a step.
    std::vector<Actor*> settling; // New at their place: they look around once.
    Contacts contacts;
    Subscriptions subscriptions;
    double lastStepTime = 0;
    std::uint32_t lastColliderId = 0;
    bool haveJointsChanged = false;
};

} // namespace Engine
