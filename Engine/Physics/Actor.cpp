/*
 * Builds the library's objects for a scene object and its colliders, and takes them in and out of
 * the room's simulation. A change in the scene is noted in a flag, and Update later either
 * rebuilds everything or just follows the moved object. Rebuild leaves the simulation, sorts the
 * parts into solid ones, triggers and those without a shape, makes one body of the solid ones and
 * an object for each trigger, and enters again. The contact lookups and filters rely on that order
 * of the parts.
 */
#include "Engine/Physics/Actor.h"

#include "Engine/Base/Clock.h"
#include "Engine/Physics/Character/CharacterController.h"
#include "Engine/Physics/Character/RagdollJoint.h"
#include "Engine/Physics/Colliders/ColliderShape.h"
#include "Engine/Physics/IObjectMover.h"
#include "Engine/Physics/PhysicsLayers.h"
#include "Engine/Physics/PhysicsRoom.h"
#include "Engine/Physics/RigidBody.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace Engine {
namespace {

constexpr float WalkerMass = 80;   // Of a controller without a body.
constexpr float Friction = 0.775f; // The library multiplies both sides': 0.6.

// A body needs some shape even without solid parts. One static shape serves every actor, so nobody
// may free or change it.
btCollisionShape* NoShape()
{
    static btEmptyShape shape;
    return &shape;
}

// The library takes the share that is lost in a second.
float LostInSecond(float damping)
{
    // The share kept in one step, raised to the number of steps in a second, is what a second
    // leaves. With steps of 0.02 s, say, a damping of 1 leaves 0.98 to the 50th, about 0.36, so
    // 0.64 is lost. The limit at 0 keeps the base from going negative: very strong damping loses
    // everything.
    return 1 - std::pow(std::max(0.0f, 1 - damping * Clock::PhysicsStep), 1 / Clock::PhysicsStep);
}

} // namespace

btTransform Actor::PoseOf(const SceneObject& object)
{
    return ToBullet(object.Position(), object.Rotation());
}

void Actor::SetActive(btCollisionObject& object, bool active)
{
    // Forced, as the plain setter does not override each state. The timer starts anew, so a woken
    // body gets its full time before it may sleep.
    object.forceActivationState(active ? ACTIVE_TAG : ISLAND_SLEEPING);
    object.setDeactivationTime(0);
}

Actor::Actor(PhysicsRoom& room, SceneObject& object, RigidBody* body)
    : object(object)
    , body(body)
    , room(room)
    , solid(btRigidBody::btRigidBodyConstructionInfo(0, nullptr, NoShape()))
{
    // Code that gets only a collision object from the simulation casts this pointer back to the
    // Actor. Triggers carry it too.
    solid.setUserPointer(this);
    solid.setUserIndex(-1);
    solid.setFriction(Friction);
    solid.setSleepingThresholds(0.15f, 0.3f); // Metres and radians a second.
    frame.setIdentity();
    place = previous = stepped = shown = PoseOf(object);
    object.SetListener(this);
    Invalidate();
}

Actor::~Actor()
{
    // Comes first, while the solid and the triggers still exist to be taken out of the simulation.
    Leave();
    room.Forget(*this);
    object.SetListener(nullptr);
    for (const Part& part : parts) {
        part.collider->actor = nullptr;
        part.collider->Object().SetListener(nullptr);
    }
}

std::vector<Collider*> Actor::Colliders() const
{
    std::vector<Collider*> colliders;
    for (const Part& part : parts)
        colliders.push_back(part.collider);
    return colliders;
}

bool Actor::Has(const Collider& collider) const
{
    return collider.actor == this;
}

void Actor::Add(Collider& collider)
{
    collider.actor = this;
    collider.Object().SetListener(this);
    // Without shape and trigger until Rebuild sorts it in. At the end of the list it also stops
    // the loops over triggers.
    parts.push_back({&collider, nullptr, btTransform::getIdentity(), nullptr});
    Invalidate();
}

void Actor::Remove(Collider& collider)
{
    // Leaving finds the triggers through the parts, so it must happen before the part is erased.
    LoseShapes();
    collider.actor = nullptr;
    std::erase_if(parts, [&](const Part& part) { return part.collider == &collider; });
    // The listener stays while the object is the actor's own or carries another of its colliders;
    // otherwise their changes would go unnoticed.
    const bool isListening = &collider.Object() == &object
        || std::any_of(parts.begin(), parts.end(),
            [&](const Part& part) { return &part.collider->Object() == &collider.Object(); });
    if (!isListening)
        collider.Object().SetListener(nullptr);
}

void Actor::Invalidate()
{
    isValid = false;
    room.Changed(*this);
}

void Actor::LoseShapes()
{
    // At once, not in the next Update, because the simulation still points to the shapes.
    Leave();
    Invalidate();
}

void Actor::OnPoseChanged()
{
    // The bones of a person, say, move in every frame while none of them has a shape to touch.
    if (!isPlacing && !std::exchange(hasMoved, true) && isInWorld)
        room.Changed(*this);
}

void Actor::Update()
{
    // Once a part was handed to the room, this actor may be gone, so no member may be touched any
    // more.
    if (hasMoved && !FollowParts())
        return;
    // Rebuild reads the poses itself, so a move at the same time needs no further work.
    if (!std::exchange(isValid, true))
        Rebuild();
    else if (hasMoved)
        FollowObject();
    hasMoved = false;
}

Actor::Mode Actor::FindMode() const
{
    // Asked before the body: who has a controller or an active mover walks, even with a RigidBody.
    if (FindController() || FindMover())
        return Mode::Walking;
    return !body ? Mode::Standing : body->isKinematic ? Mode::Kinematic : Mode::Dynamic;
}

CharacterController* Actor::FindController() const
{
    for (const Part& part : parts) {
        // Only the exact type counts, which makes the cast below valid.
        if (&part.collider->DynamicType() == &TypeOf<CharacterController>())
            return static_cast<CharacterController*>(part.collider);
    }
    return nullptr;
}

const IObjectMover* Actor::FindMover() const
{
    const auto* mover = object.GetComponent<IObjectMover>();
    return mover && mover->IsMovingObject() ? mover : nullptr;
}

Vector3 Actor::WalkingVelocity() const
{
    if (const IObjectMover* mover = FindMover())
        return mover->Velocity();
    const CharacterController* controller = FindController();
    return controller ? controller->Velocity() : Vector3();
}

btTransform Actor::LocalPose(const Collider& collider) const
{
    const btTransform center(btQuaternion::getIdentity(), ToBullet(collider.shape->center));
    // Scale is not part of these poses. Without rotations, an object at x = 2, a child at x = 5
    // and a shape center at x = 1 give 5 - 2 + 1 = 4.
    return &collider.Object() == &object ? center : PoseOf(object).inverseTimes(PoseOf(collider.Object())) * center;
}

void Actor::Rebuild()
{
    Leave();
    // PoseByCode compares the object with the old shown pose and depends on the old mode, so both
    // may be renewed only after it. Otherwise a move by code would look like none.
    place = previous = stepped = PoseByCode();
    shown = PoseOf(object);
    mode = FindMode();
    hasMover = FindMover() != nullptr;
    calls = object.Calls();
    depth = 0;
    for (const SceneObject* above = object.Parent(); above; above = above->Parent())
        depth += above->GetComponent<RigidBody>() != nullptr;

    // Trigger, solid, shapeless, solid become solid, solid, trigger, shapeless, with solidParts =
    // 2. The stable sort keeps the order within each group.
    const auto rank = [](const Part& part) { return !part.shape ? 2 : part.collider->isTrigger ? 1 : 0; };
    for (Part& part : parts) {
        part.collider->BuildShape(part.collider->isTrigger || mode == Mode::Dynamic || mode == Mode::Walking);
        part.shape = part.collider->shape->shape.get();
        part.trigger.reset();
        calls |= part.collider->Object().Calls();
    }
    std::stable_sort(parts.begin(), parts.end(), [&](const Part& a, const Part& b) { return rank(a) < rank(b); });
    solidParts = static_cast<std::size_t>(
        std::count_if(parts.begin(), parts.end(), [&](const Part& part) { return rank(part) == 0; }));

    // Before the triggers, because it sets the frame that their poses are relative to.
    BuildSolid();
    for (std::size_t i = solidParts; i < parts.size() && parts[i].shape; i++) {
        Part& part = parts[i];
        part.pose = frame.inverseTimes(LocalPose(*part.collider));
        part.trigger = std::make_unique<btCollisionObject>();
        part.trigger->setUserPointer(this);
        // PartsOf uses this number as an index into parts, so parts must not be reordered while
        // the trigger is in the simulation.
        part.trigger->setUserIndex(static_cast<int>(i));
        part.trigger->setCollisionShape(part.shape);
        part.trigger->setCollisionFlags(
            btCollisionObject::CF_STATIC_OBJECT | btCollisionObject::CF_NO_CONTACT_RESPONSE);
    }
    Enter();
}

void Actor::BuildSolid()
{
    // The library takes a body's origin as its center of mass. The frame therefore lies at the
    // center the body names, at that of a single shape on the object itself, or at the mean of the
    // parts weighted by their bounds.
    compound.reset();
    frame.setIdentity();
    const bool hasOwnCenter = body && body->centerOfMass;
    if (hasOwnCenter)
        frame.setOrigin(ToBullet(*body->centerOfMass * object.Scale()));
    if (solidParts == 0) {
        solid.setCollisionShape(NoShape());
    } else if (solidParts == 1 && !hasOwnCenter && &parts[0].collider->Object() == &object) {
        // Without the detour over a compound, which costs time.
        frame = LocalPose(*parts[0].collider);
        parts[0].pose.setIdentity();
        solid.setCollisionShape(parts[0].shape);
    } else {
        btVector3 sum(0, 0, 0);
        float weight = 0;
        for (std::size_t i = 0; i < solidParts; i++) {
            btVector3 minimum, maximum;
            parts[i].pose = LocalPose(*parts[i].collider);
            parts[i].shape->getAabb(btTransform::getIdentity(), minimum, maximum);
            const btVector3 size = maximum - minimum;
            const float volume = std::max(size.x() * size.y() * size.z(), 1e-6f); // Meshes may be flat.
            sum += parts[i].pose.getOrigin() * volume;
            weight += volume;
        }
        // Volumes of 1 at x = 0 and 3 at x = 4 give 12 / 4 = 3.
        if (!hasOwnCenter)
            frame.setOrigin(sum / weight);
        compound = std::make_unique<btCompoundShape>(true, static_cast<int>(solidParts));
        for (std::size_t i = 0; i < solidParts; i++) {
            // Until here the pose was in the object's space, as the mean needed it; now it becomes
            // relative to the frame.
            parts[i].pose = frame.inverseTimes(parts[i].pose);
            parts[i].shape->setUserIndex(static_cast<int>(i));
            compound->addChildShape(parts[i].pose, parts[i].shape);
        }
        solid.setCollisionShape(compound.get());
    }
    ApplySettings();
    solid.setCenterOfMassTransform(place * frame);
}

void Actor::ApplySettings()
{
    if (mode == Mode::Standing || mode == Mode::Kinematic) {
        // Only once: it makes a moving kinematic body static.
        if (solid.getInvMass() > 0)
            solid.setMassProps(0, {0, 0, 0});
        return;
    }
    // Zero would mean a static body to the library, hence the lower limit.
    const float mass = std::max(body ? body->mass : WalkerMass, 1e-3f);
    btVector3 inertia(0, 0, 0);
    // Inertia stays zero for a walker, which means to the library that no push can turn him.
    if (mode == Mode::Walking) {
        solid.setDamping(0, 0);
    } else {
        // The empty shape yields no inertia, so a body without solid parts gets a plain one that
        // still lets it turn.
        if (solidParts)
            solid.getCollisionShape()->calculateLocalInertia(mass, inertia);
        else
            inertia.setValue(mass, mass, mass);
        solid.setDamping(LostInSecond(body->damping), LostInSecond(body->angularDamping));
    }
    solid.setMassProps(mass, inertia);
    solid.updateInertiaTensor();
    const bool falls = mode == Mode::Dynamic && body->usesGravity;
    solid.setGravity(falls ? room.simulation.getGravity() : btVector3(0, 0, 0));

    float radius = 0;
    if (mode == Mode::Dynamic && body->detection == CollisionDetection::Continuous && solidParts) {
        btVector3 minimum, maximum;
        solid.getCollisionShape()->getAabb(btTransform::getIdentity(), minimum, maximum);
        const btVector3 size = maximum - minimum;
        // Half the thinnest side: a box of 2 by 0.5 by 1 is swept once it moves more than 0.25 in
        // a step, with a sphere of 0.2. A threshold of zero switches sweeping off.
        radius = size[size.minAxis()] / 2;
    }
    solid.setCcdMotionThreshold(radius);
    solid.setCcdSweptSphereRadius(radius * 0.8f);
}

void Actor::Enter()
{
    const auto insert = [this](btCollisionObject& into, std::size_t first, std::size_t end) {
        std::uint32_t layers = 0;
        std::uint32_t meeting = 0;
        for (std::size_t i = first; i < end; i++) {
            // Parts on layers 1 and 3 give the bits 2 + 8 = 10. This union is coarse;
            // DoCollidersMeet looks at the single pairs.
            layers |= 1u << parts[i].collider->Layer();
            meeting |= PhysicsLayers::MeetingWith(parts[i].collider->Layer()).bits;
        }
        room.simulation.Insert(into, layers, meeting);
        SetActive(into, true);
    };
    // A dynamic body moves even without a shape. For the others the first part is enough to check,
    // as those without a shape are sorted last.
    isInWorld = mode == Mode::Dynamic || (!parts.empty() && parts[0].shape);
    if (!isInWorld)
        return;
    if (solidParts || mode == Mode::Dynamic)
        insert(solid, 0, solidParts);
    for (std::size_t i = solidParts; i < parts.size() && parts[i].trigger; i++)
        insert(*parts[i].trigger, i, i + 1);
    PlaceTriggers();
    stillSteps = 0;
    SetMoving(mode != Mode::Standing);
    if (mode == Mode::Standing)
        room.Settle(*this);
    else
        room.JointsChanged();
    WakeNeighbors();
}

void Actor::Leave()
{
    if (!std::exchange(isInWorld, false))
        return;
    // Needs the solid's bounds in the simulation, so it comes before the removal.
    WakeNeighbors();
    // Each Untie has to take its constraint off the solid, or this loop would not end.
    while (solid.getNumConstraintRefs() > 0)
        static_cast<RagdollJoint*>(solid.getConstraintRef(0)->getUserConstraintPtr())->Untie();
    SetMoving(false);
    room.simulation.Remove(solid);
    for (const Part& part : parts) {
        if (part.trigger)
            room.simulation.Remove(*part.trigger);
    }
}

std::span<const Actor::Part> Actor::PartsOf(const btCollisionObject& own) const
{
    if (&own == &solid)
        return {parts.data(), solidParts};
    return {&parts[static_cast<std::size_t>(own.getUserIndex())], 1};
}

Collider& Actor::FindCollider(const btCollisionObject& own, int partId, int index) const
{
    // Needs at least one part. A number out of range falls back to the first.
    const std::span<const Part> candidates = PartsOf(own);
    // Triangles take the place of the child's number; meshes put it into the other one.
    const auto child = static_cast<std::size_t>(partId >= 0 ? partId : index);
    return *candidates[candidates.size() == 1 || child >= candidates.size() ? 0 : child].collider;
}

bool Actor::DoCollidersMeet(const Collider& one, const Collider& other)
{
    // The list of the younger one decides, whichever way round the two are passed: for 3 and 7,
    // the 3 is looked up in the list of 7.
    const Collider& elder = one.id < other.id ? one : other;
    const Collider& younger = one.id < other.id ? other : one;
    return PhysicsLayers::Meet(one.Layer(), other.Layer())
        && std::find(younger.ignored.begin(), younger.ignored.end(), elder.id) == younger.ignored.end();
}

bool Actor::Meets(const btCollisionObject& own, const Actor& other, const btCollisionObject& otherObject) const
{
    if (&other == this || (mode == Mode::Standing && other.mode == Mode::Standing))
        return false;
    const bool isTrigger = !own.hasContactResponse() || !otherObject.hasContactResponse();
    // A mover finds ground and walls by itself.
    if (!isTrigger && ((hasMover && other.mode == Mode::Standing) || (other.hasMover && mode == Mode::Standing)))
        return false;
    // Two walkers, for example, do not push each other here; their pair counts only if one side
    // answers contact calls. A trigger pair likewise needs trigger calls on either side.
    const bool canPush = mode == Mode::Dynamic || other.mode == Mode::Dynamic
        || (mode == Mode::Walking && other.mode == Mode::Kinematic)
        || (mode == Mode::Kinematic && other.mode == Mode::Walking);
    if ((isTrigger || !canPush) && !((calls | other.calls) & (isTrigger ? TriggerCalls : ContactCalls)))
        return false;
    // The costly comparison comes last. One pair of colliders that meets is enough for the whole
    // objects.
    for (const Part& part : PartsOf(own)) {
        for (const Part& otherPart : other.PartsOf(otherObject)) {
            if (DoCollidersMeet(*part.collider, *otherPart.collider))
                return true;
        }
    }
    return false;
}

} // namespace Engine
