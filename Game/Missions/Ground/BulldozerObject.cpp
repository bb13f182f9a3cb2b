/*
 * Wears an object down mesh by mesh. Configure fixes the parts in place with kinematic bodies;
 * HitByBulldozer then lowers the durability and frees as many parts as the wear calls for, and
 * each freed part removes itself later. TakeBlow is the way in for tools and asks TakesHits first,
 * whereas a direct call of HitByBulldozer skips the check of the area.
 */
#include "Game/Missions/Ground/BulldozerObject.h"

#include "Engine/Physics/Colliders/BoxCollider.h"
#include "Engine/Physics/Colliders/MeshCollider.h"
#include "Engine/Physics/RigidBody.h"
#include "Engine/Render/Renderer.h"
#include "Engine/Types/Types.h"
#include "Game/Missions/Ground/BulldozerAreaController.h"
#include "Game/Town/Shell/Props/DestroyObjects.h"
#include "Game/Town/Shell/Props/HeldBody.h"

#include <algorithm>

namespace {

constexpr float LeafColliderShare = 0.4f; // Of the size of its mesh.
constexpr float PartMass = 100;
constexpr float LooseSeconds = 10;

void ReplaceColliders(SceneObject& part, Mesh& mesh)
{
    for (Collider* collider : part.GetComponents<Collider>())
        DestroyNow(collider);
    if (part.ChildCount() == 0) {
        auto& box = part.AddComponent<BoxCollider>();
        box.SetCenter(mesh.LocalBounds().center);
        // Extents are half sizes, so a mesh 2 metres wide gets a box of 0.8 metres.
        box.SetSize(mesh.LocalBounds().extents * (2 * LeafColliderShare));
        return;
    }
    auto& hull = part.AddComponent<Engine::MeshCollider>();
    hull.SetConvex(true);
    hull.SetSharedMesh(&mesh);
}

} // namespace

void BulldozerObject::Configure(float time)
{
    bulldozerTime = initialBulldozerTime = time;
    rigidbodies.clear();
    for (const MeshRenderer* renderer : Object().GetComponentsInChildren<MeshRenderer>(true)) {
        if (!renderer->mesh)
            continue;
        ReplaceColliders(renderer->Object(), *renderer->mesh);
        RigidBody& body = HeldBodyOf(renderer->Object());
        // Being kinematic is also how HitByBulldozer later tells fixed parts from freed ones.
        body.SetKinematic(true);
        body.SetDamping(PartDamping);
        body.SetAngularDamping(PartDamping);
        body.SetMass(PartMass);
        rigidbodies.emplace_back(body);
    }
}

bool BulldozerObject::TakesHits() const
{
    const auto* area = Object().GetComponentInParents<BulldozerAreaController>();
    // An object outside any area can be hit at any time until it is down.
    return !isDemolished && (!area || area->isBulldozerAreaEnabled);
}

Blow BulldozerObject::TakeBlow(DemolitionVehicleController&, SceneObject& met, float damage)
{
    if (!TakesHits())
        return Blow::Missed;
    HitByBulldozer(met, damage);
    return Blow::Worn;
}

void BulldozerObject::HitByBulldozer(SceneObject&, float dps)
{
    if (isDemolished)
        return;
    bulldozerTime -= dps;
    onHit.Raise();
    // A copy, since rigidbodies must keep its full size for the count below.
    auto fixed = rigidbodies;
    std::erase_if(fixed, [](const auto& body) { return !body || !body->IsKinematic(); });
    std::ranges::stable_partition(
        fixed, [](const Ref<RigidBody>& body) { return !body->Object().GetComponent<BulldozerObject>(); });

    isDemolished = bulldozerTime <= 0 || fixed.empty();
    const auto count = static_cast<float>(rigidbodies.size());
    const float worn = 1 - bulldozerTime / std::max(initialBulldozerTime, 0.01f);
    // With 10 parts and a quarter of the durability worn, 2.5 rounds down to 2 and 8 stay. Once
    // demolished, none do.
    const float staying = isDemolished ? 0 : count - std::floor(worn * count);
    for (std::size_t i = 0; static_cast<float>(fixed.size() - i) > staying; i++) {
        // Freed before the event, so that a listener can give the body a speed.
        EnableRigidbodyDynamics(*fixed[i]);
        onLoosened.Raise(*fixed[i]);
    }
}

void BulldozerObject::EnableRigidbodyDynamics(RigidBody& body)
{
    LetGo(body);
    DisableAfterTime(body, LooseSeconds);
}

// The part sees to its own end, since it may outlive the object that it came from.
void BulldozerObject::DisableAfterTime(RigidBody& body, float time)
{
    auto& removal = body.Object().AddComponent<DestroyObjects>();
    // For 10 seconds the collider goes at 8 and the object at 11. If that is the BulldozerObject's
    // own, its area finds the reference empty and counts it as down.
    removal.disableColliderTime = 0.8f * time;
    removal.destroyTime = time + 1;
}

void DescribeBulldozerObject(Engine::Types& types)
{
    types.Add<BulldozerObject>("BulldozerObject")
        .Base<Component>()
        .Field("bulldozerTime", &BulldozerObject::bulldozerTime)
        .Field("initialBulldozerTime", &BulldozerObject::initialBulldozerTime)
        .Field("rigidbodies", &BulldozerObject::rigidbodies);
}
