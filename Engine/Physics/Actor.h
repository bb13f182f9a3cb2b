#pragma once

#include "Engine/Objects/SceneObject.h"
#include "Engine/Physics/Bullet.h"

#include <cstdint>
#include <memory>
#include <span>
#include <vector>

namespace Engine {

class CharacterController;
class Collider;
class IObjectMover;
class PhysicsRoom;
class RigidBody;

// What moves as one: a RigidBody with its colliders, or the colliders of an object without any body above it. Keeps the
// library's objects in step with the scene.
class Actor final : public IObjectListener {
public:
    enum class Mode {
        Standing, // Moved by code at most; meets only what can move.
        Kinematic,
        Dynamic,
        Walking, // Moved by a character controller or a navigation agent, but others can push it.
    };

    static constexpr std::uint32_t ContactCalls = Call::ContactBegin | Call::ContactStay | Call::ContactEnd;
    static constexpr std::uint32_t TriggerCalls = Call::TriggerEnter | Call::TriggerStay | Call::TriggerExit;

    Actor(PhysicsRoom& room, SceneObject& object, RigidBody* body);
    Actor(const Actor&) = delete;
    Actor& operator=(const Actor&) = delete;
    ~Actor();

    void Add(Collider& collider);
    void Remove(Collider& collider);
    std::vector<Collider*> Colliders() const;
    bool Has(const Collider& collider) const;
    // Something it is built from has changed; or even a shape is about to go.
    void Invalidate();
    void LoseShapes();
    void OnPoseChanged() override;
    void OnCallsChanged() override { Invalidate(); }
    void OnLayerChanged() override { Invalidate(); }

    // Brings it up to date with the scene.
    void Update();

    // The room calls both around each physics step, for what moves.
    void BeginStep();
    void EndStep();
    // Moves a walker as others have pushed it.
    void TakePush();
    // Shows a body between the steps, by the share of a step that has passed since the last one; and puts it back to
    // where physics has it.
    void ShowBetweenSteps(float share);
    void ShowExactly();
    bool IsShownBetweenSteps() const;

    void Wake();
    void Rest();
    void ApplySettings();

    // Where physics has the object.
    const btTransform& Place() const { return place; }
    Mode CurrentMode() const { return mode; }
    btRigidBody& Solid() { return solid; }
    const btRigidBody& Solid() const { return solid; }
    int Depth() const { return depth; }
    // Which calls the components here may answer, see Type::Calls().
    std::uint32_t Calls() const { return calls; }
    // The velocity that a point of it had when the step began.
    Vector3 VelocityBefore(Vector3 point) const;

    struct Part {
        Collider* collider = nullptr;
        btCollisionShape* shape = nullptr;          // None for a collider without extent, which does nothing.
        btTransform pose;                           // In the space of the solid.
        std::unique_ptr<btCollisionObject> trigger; // None for a part of the solid.
    };
    // The colliders of the solid or of one trigger.
    std::span<const Part> PartsOf(const btCollisionObject& own) const;
    // By the identifiers of a contact point.
    Collider& FindCollider(const btCollisionObject& own, int partId, int index) const;
    bool Meets(const btCollisionObject& own, const Actor& other, const btCollisionObject& otherObject) const;
    static bool DoCollidersMeet(const Collider& one, const Collider& other);

    SceneObject& object;
    RigidBody* const body;

private:
    static btTransform PoseOf(const SceneObject& object);
    static void SetActive(btCollisionObject& object, bool active);
    btTransform PoseByCode() const;
    Mode FindMode() const;
    CharacterController* FindController() const;
    const IObjectMover* FindMover() const;
    Vector3 WalkingVelocity() const;
    Vector3 SidewaysEscape() const;
    void Rebuild();
    void BuildSolid();
    void Enter();
    void Leave();
    bool FollowParts();
    void FollowObject();
    void MoveTo(const btTransform& to);
    void PlaceTriggers();
    void SetMoving(bool moves);
    void WakeNeighbors();
    void Show(const btTransform& pose);
    btTransform LocalPose(const Collider& collider) const;

    PhysicsRoom& room;
    btRigidBody solid;
    std::unique_ptr<btCompoundShape> compound;
    std::vector<Part> parts; // Those of the solid first.
    std::size_t solidParts = 0;

    btTransform frame;    // Of the solid, in the object's space.
    btTransform place;    // Of the object.
    btTransform previous; // One step before.
    btTransform stepped;  // In the last step, of what code moves.
    btTransform shown;    // As the object was left.
    Vector3 velocityBefore;
    Vector3 push;       // Of a walker, by others. Metres a second.
    Vector3 spinBefore; // Radians a second.

    Mode mode = Mode::Standing;
    std::uint32_t calls = 0;
    int depth = 0; // Bodies above this one.
    int stillSteps = 0;
    bool hasMover = false;
    bool isInWorld = false;
    bool isMoving = false; // In the room's list.
    bool isValid = false;
    bool hasMoved = false;
    bool isPlacing = false;
};

} // namespace Engine
