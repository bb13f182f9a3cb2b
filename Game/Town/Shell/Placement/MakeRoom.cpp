/*
 * Clears the place where a solid thing now stands. The thing's colliders give a box, and road
 * users whose footprint overlaps it are sorted: wrecks are removed, vehicles and people on foot
 * are collected and then set down around the box. For each of them rays look for level ground and
 * a box test for free space. A thing without solid colliders clears nothing.
 */
#include "Game/Town/Shell/Placement/MakeRoom.h"

#include "Engine/Navigation/NavigationAgent.h"
#include "Engine/Physics/Colliders/Collider.h"
#include "Engine/Physics/Physics.h"
#include "Engine/Physics/RigidBody.h"
#include "Game/Base/GameLayers.h"
#include "Game/Town/Shell/Character/Player.h"
#include "Game/Town/Shell/Character/PlayerInteraction.h"
#include "Game/Town/Shell/Weapons/ExplosiveObject.h"
#include "Game/Town/Vehicles/Cars/CarController.h"
#include "Game/Town/Vehicles/Damage/ExplodedVehicle.h"
#include "Game/Town/Vehicles/Machines/VehicleDriver.h"
#include "Game/Town/Vehicles/Traffic/TrafficCar.h"
#include "Game/Town/Vehicles/Traffic/TrafficController.h"

#include <algorithm>
#include <optional>
#include <vector>

using Engine::Bounds;

namespace {

// Road users are taken out, so a ray that looks for ground doesn't stop on a car's roof.
constexpr LayerMask Ground{Physics::QueryLayers.bits & ~GameLayers::RoadUsers.bits};

// Of all that is solid in it.
std::optional<Bounds> RoomOf(const SceneObject& thing)
{
    std::optional<Bounds> room;
    for (const Collider* collider : thing.GetComponentsInChildren<Collider>()) {
        if (collider->IsTrigger() || !collider->IsEnabled())
            continue;
        const Bounds part = collider->WorldBounds();
        // The first solid collider starts the box; growing from an empty one would draw in the
        // world's origin.
        room = room ? room->Including(part.Minimum()).Including(part.Maximum()) : part;
    }
    return room;
}

bool Overlap(const Bounds& a, const Bounds& b)
{
    // Compares footprints only; height plays no part. Half sizes 1 and 2 with centres 3 apart
    // merely touch, which doesn't count.
    const Vector3 apart = a.center - b.center;
    const Vector3 reach = a.extents + b.extents;
    return std::abs(apart.x) < reach.x && std::abs(apart.z) < reach.z;
}

// The root of a vehicle or of a body on foot; none for what stays or is carried.
SceneObject* MovableOf(const Collider& collider)
{
    const SceneObject& object = collider.Object();
    // Vehicles are asked for before people, so a collider below both moves the vehicle.
    if (auto* machine = object.GetComponentInParents<VehicleDriver>())
        return &machine->Object();
    if (auto* car = object.GetComponentInParents<CarController>())
        return &car->Object();
    const auto* person = object.GetComponentInParents<PlayerInteraction>();
    return person && !person->inVehicle() ? &person->Object() : nullptr;
}

void SetDown(SceneObject& object, Vector3 place)
{
    if (auto* machine = object.GetComponent<VehicleDriver>())
        return machine->SetPositionAndRotation(place, object.Rotation());
    if (auto* agent = object.GetComponent<NavigationAgent>(); agent && agent->IsActiveAndEnabled())
        agent->Warp(place);
    object.SetPosition(place);
    auto* body = object.GetComponent<RigidBody>();
    if (!body || body->IsKinematic())
        return;
    // Otherwise the body would carry its old motion on from the new place.
    body->SetVelocity({});
    body->SetAngularVelocity({});
}

// On the ground around the room, not on what stands there, as near to where it is as there is a free place.
void SetBeside(SceneObject& object, const Bounds& room)
{
    const std::optional<Bounds> own = RoomOf(object);
    if (!own)
        return;
    constexpr float gap = 0.6f; // Metres.
    constexpr float step = 0.3f;
    constexpr int rings = 5;
    constexpr float ringWidth = 2;
    const float size = std::max(own->extents.x, own->extents.z);
    // Half the room's diagonal clears its corners in every direction. Half sizes 3 and 4 give 5,
    // and with an object of half size 1 the first ring lies at 5 + 1 + 0.6 = 6.6 metres.
    const float reach = room.extents.Flat().Length() + size + gap;
    const Vector3 apart = (own->center - room.center).Flat();
    // With centres within 0.1 metres of each other there is no useful direction, so forward stands
    // in.
    const Vector3 away = apart.SquaredLength() > 0.01f ? apart.Normalized() : Vector3::Forward();
    // A whole ring is tried before the next one, 2 metres further out, and on each ring the turns
    // begin with the way the object already lies. If all places fail, the object stays where it
    // is.
    for (int ring = 0; ring < rings; ring++) {
        for (const float turn : {0, 30, -30, 60, -60, 90, -90, 120, -120, 150, -150, 180}) {
            const Vector3 way = Quaternion::Euler(0, turn, 0) * away;
            const Vector3 above = room.center + way * (reach + static_cast<float>(ring) * ringWidth)
                + Vector3::Up() * (room.extents.y + 1);
            // The ray starts 1 metre above the room's top and ends 4 metres below its bottom, so
            // it also finds ground that falls away.
            const auto ground =
                Physics::Raycast(above, -Vector3::Up(), 2 * room.extents.y + 5, Ground, Triggers::Ignore);
            // Refuses slopes steeper than about 37 degrees and ground more than 0.3 metres above
            // the room's bottom, such as a roof or a wall.
            if (!ground || ground->normal.y < 0.8f || ground->point.y > room.Minimum().y + step)
                continue;
            // The tested box hangs 0.6 metres above the ground, so the ground itself and low kerbs
            // don't count as obstacles.
            const Vector3 middle = ground->point + Vector3::Up() * (own->extents.y + gap);
            if (Physics::CheckBox(middle, {size, own->extents.y, size}, {}, Physics::QueryLayers, Triggers::Ignore))
                continue;
            // An origin 0.5 above the lowest point ends 0.55 above the ground. One 0.4 below it
            // would give -0.35, which is raised to 0.
            const float height = object.Position().y - own->Minimum().y; // Of its origin over its lowest point.
            const Vector3 shift = (object.Position() - own->center).Flat();
            // What is on wheels, which are not solid, stands on its origin.
            return SetDown(object, ground->point + shift + Vector3::Up() * std::max(height + 0.05f, 0.0f));
        }
    }
}

} // namespace

void MakeRoomFor(const SceneObject& thing)
{
    const std::optional<Bounds> room = RoomOf(thing);
    if (!room)
        return;
    if (TrafficController::Instance)
        TrafficController::Instance->MakeRoomAt(room->center);
    std::vector<SceneObject*> movable;
    // The sphere encloses the whole box and so finds too much; Overlap then narrows it to the
    // footprint.
    for (const Collider* collider :
        Physics::OverlapSphere(room->center, room->extents.Length(), GameLayers::RoadUsers, Triggers::Ignore)) {
        if (!Overlap(collider->WorldBounds(), *room))
            continue;
        if (const auto* wreck = collider->Object().GetComponentInParents<ExplodedVehicle>()) {
            wreck->Object().SetActive(false); // In this frame, not only at its end.
            Destroy(&wreck->Object());
            continue;
        }
        SceneObject* object = MovableOf(*collider);
        // A vehicle can have several colliders but must be moved once. The thing itself and
        // whatever hangs below it stay.
        if (object && object != &thing && !object->IsBelow(thing)
            && std::ranges::find(movable, object) == movable.end())
            movable.push_back(object);
    }
    // Moves begin only after the search, so nothing shifts while colliders are still being
    // compared.
    for (SceneObject* object : movable)
        SetBeside(*object, *room);
}

void MakeRoomForPartsOf(const SceneObject& thing)
{
    // Each car gets a box of its own; one box around the parent would also clear the space between
    // them.
    for (const CarController* car : thing.GetComponentsInChildren<CarController>())
        MakeRoomFor(car->Object());
    for (const ExplosiveObject* barrel : thing.GetComponentsInChildren<ExplosiveObject>())
        MakeRoomFor(barrel->Object());
}
