/*
 * Runs a demolition job on the BulldozerObjects below one container. EnableBulldozerArea makes
 * them breakable and fixes the list that progress is measured against; OnUpdate then counts those
 * that are down, and past the threshold BulldozerAreaCompleted stores the result, tells listeners
 * and starts ClearAway, which removes the leftovers in stages. The stored flag stops the counting,
 * and makes OnWake unload the area at once in later runs. After UnloadArea the container reference
 * is empty, and enabling again does nothing.
 */
#include "Game/Missions/Ground/BulldozerAreaController.h"

#include "Engine/Physics/Colliders/Collider.h"
#include "Engine/Physics/Physics.h"
#include "Engine/Physics/RigidBody.h"
#include "Engine/Types/Types.h"
#include "Game/Base/Economy/StoredValue.h"
#include "Game/Base/GameLayers.h"
#include "Game/Base/Switching.h"
#include "Game/Missions/Ground/BulldozerObject.h"
#include "Game/Missions/MissionTypes.h"

#include <algorithm>

namespace {

constexpr float EnoughDemolished = 0.96f;

// A site called Quarry is stored under BulldozerAreaCompleted_Quarry, so renaming the object
// forgets that the job was done.
StoredFlag CompletedFlag(const SceneObject& site)
{
    return {"BulldozerAreaCompleted_" + site.Name()};
}

// NOLINTNEXTLINE(misc-no-recursion): as deep as the tree.
void ExposeToTools(SceneObject& object)
{
    object.SetActive(true);
    object.SetLayer(GameLayers::Demolition);
    for (int i = 0; i < object.ChildCount(); i++)
        ExposeToTools(object.Child(i));
}

} // namespace

bool BulldozerAreaController::IsBulldozerAreaCompleted() const
{
    return CompletedFlag(Object()).Get();
}

void BulldozerAreaController::OnWake()
{
    if (!IsBulldozerAreaCompleted())
        return;
    BuldozerProgress = 1;
    UnloadArea();
}

void BulldozerAreaController::UnloadArea()
{
    isBulldozerAreaEnabled = false;
    // The reference is emptied before the object goes, so AllInContainer returns nothing from here
    // on and EnableBulldozerArea stops early.
    Destroy(std::exchange(bulldozerAreaContainer, {}).Get());
    SetAllActive(bulldozerAreaHighlights, false);
}

void BulldozerAreaController::CollectObjects()
{
    // Those that are down have left the container, and must still count when the job is begun again.
    if (isBulldozerAreaEnabled)
        return;
    const auto found = AllInContainer<BulldozerObject>();
    bulldozerObjects.assign(found.begin(), found.end());
}

void BulldozerAreaController::ConfigureBulldozerArea()
{
    // Must come first, since TimeOfOneObject divides by the size of the list: 30 in all over 12
    // objects gives each 2.5.
    CollectObjects();
    for (BulldozerObject* object : AllInContainer<BulldozerObject>())
        object->Configure(TimeOfOneObject());
}

void BulldozerAreaController::EnableBulldozerArea()
{
    if (bulldozerAreaContainer)
        Object().SetActive(true);
    // Waking may just have found it completed.
    if (!bulldozerAreaContainer)
        return;
    SetAllActive(bulldozerAreaHighlights, true);
    ExposeToTools(*bulldozerAreaContainer);
    // Has to run before the flag is set, because CollectObjects keeps the old list once the area
    // is enabled.
    CollectObjects();
    isBulldozerAreaEnabled = true;
    for (BulldozerObject* object : AllInContainer<BulldozerObject>()) {
        if (object->rigidbodies.empty())
            object->Configure(TimeOfOneObject());
        object->SetBulldozerTime(TimeOfOneObject());
    }
    // Comes after Configure, which replaces the colliders that the pairs are made of.
    DisableCollisionBetweenParts();
}

// Configure sets a mass of its own on the parts, so this lasts only if it is called afterwards.
void BulldozerAreaController::SetRigidbodyMass()
{
    for (RigidBody* body : AllInContainer<RigidBody>())
        body->SetMass(newPartMass);
}

void BulldozerAreaController::DisableCollisionBetweenParts()
{
    std::vector<Collider*> earlier;
    for (const RigidBody* body : AllInContainer<RigidBody>()) {
        auto* collider = body->Object().GetComponent<Collider>();
        if (!collider)
            continue;
        // Each collider is paired with those before it, so 4 parts give 6 pairs and none twice.
        for (Collider* other : earlier)
            Physics::Ignore(*collider, *other);
        earlier.push_back(collider);
    }
}

void BulldozerAreaController::OnUpdate()
{
    if (!isBulldozerAreaEnabled || bulldozerObjects.empty() || IsBulldozerAreaCompleted())
        return;
    // A demolished object removes itself after a while.
    const auto down =
        std::ranges::count_if(bulldozerObjects, [](const auto& object) { return !object || object->isDemolished; });
    BuldozerProgress = static_cast<float>(down) / static_cast<float>(bulldozerObjects.size());
    // The share must exceed the limit: of 25 objects 24 make just 0.96, so all must fall, while of
    // 50 it is enough that 49 do.
    if (BuldozerProgress > EnoughDemolished)
        BulldozerAreaCompleted();
}

void BulldozerAreaController::BulldozerAreaCompleted()
{
    BuldozerProgress = 1;
    // Stored before the event and the six seconds of clearing, so OnUpdate does not finish the job
    // twice and leaving in between loses nothing.
    CompletedFlag(Object()).Set(true);
    OnBulldozerAreaCompleted.Raise();
    StartRoutine(ClearAway());
}

Routine BulldozerAreaController::ClearAway()
{
    SetAllActive(bulldozerAreaHighlights, false);
    co_await Seconds(2);
    for (const auto& object : bulldozerObjects) {
        if (auto* collider = object ? object->Object().GetComponent<Collider>() : nullptr)
            collider->SetEnabled(false);
    }
    co_await Seconds(3);
    for (const auto& object : bulldozerObjects)
        Destroy(object ? &object->Object() : nullptr);
    co_await Seconds(1);
    UnloadArea();
}

float BulldozerAreaController::GetMissionProgress(std::string_view missionType)
{
    return missionType == MissionTypes::Bulldozer ? BuldozerProgress : 0;
}

std::optional<Vector3> BulldozerAreaController::NextWorkFrom(Vector3 place) const
{
    return NearestOf(bulldozerObjects, place, [](const auto& object) { return !object.isDemolished; });
}

// TestCompleteBulldozerArea does the real thing, the stored flag included.
void DescribeBulldozerAreaController(Engine::Types& types)
{
    using Area = BulldozerAreaController;
    types.Add<Area>("BulldozerAreaController")
        .Base<Component>()
        .Field("OnBulldozerAreaCompleted", &Area::OnBulldozerAreaCompleted)
        .Field("totalBulldozingTime", &Area::totalBulldozingTime)
        .Field("bulldozerAreaContainer", &Area::bulldozerAreaContainer)
        .Field("bulldozerAreaHighlights", &Area::bulldozerAreaHighlights)
        .Field("newPartMass", &Area::newPartMass)
        .Operation("ConfigureBulldozerArea", &Area::ConfigureBulldozerArea)
        .Operation("EnableBulldozerArea", &Area::EnableBulldozerArea)
        .Operation("SetRigidbodyMass", &Area::SetRigidbodyMass)
        .Operation("TestCompleteBulldozerArea", &Area::BulldozerAreaCompleted);
}
