/*
 * Carries a shot from the muzzle to its one hit, and holds the blast that rockets and barrels
 * share. OnWake starts the clock on the projectile's life; the first contact deals the damage,
 * then halts and hides the object, and OnCollided lets a subclass add its own end. Blast works
 * apart from any projectile: it hurts what stands within the radius, then throws loose bodies in a
 * second, wider search.
 */
#include "Game/Town/Shell/Weapons/Projectile.h"

#include "Engine/Physics/Colliders/CapsuleCollider.h"
#include "Engine/Physics/Contact.h"
#include "Engine/Physics/Physics.h"
#include "Engine/Physics/RigidBody.h"
#include "Engine/Render/ParticleEmitter.h"
#include "Engine/Render/Renderer.h"
#include "Engine/Types/Types.h"
#include "Game/Base/Economy/Amounts.h"
#include "Game/Base/GameLayers.h"
#include "Game/Town/Shell/Placement/Spawn.h"
#include "Game/Town/Vehicles/Damage/VehicleHealth.h"
#include "Game/Town/Vehicles/Seats/VehicleSync.h"
#include "Game/Town/Vehicles/Traffic/TrafficCar.h"

namespace {

constexpr float LifeSeconds = 5;
constexpr float BlastDamage = 100; // To a character.
constexpr float BlastVehicleDamage = 50;
constexpr float BlastSpeed = 9; // Metres a second.

// A car of the traffic wakes as when it is stolen, and its driver runs.
const SceneObject& Wake(const SceneObject& object)
{
    // The search includes sleeping children, as the real vehicle may be inactive under its traffic
    // car. Anything else is returned as it is.
    auto* sleeper = object.GetComponent<TrafficCar>() ? object.GetComponentInChildren<VehicleSync>(true) : nullptr;
    if (!sleeper)
        return object;
    sleeper->InitializedAutonomousVehicle();
    sleeper->RequesExitingAll();
    // The damage must go to the woken vehicle, not to the traffic car that was found.
    return sleeper->Object();
}

} // namespace

void Blast(Vector3 center, float radius, AttackType attackType)
{
    // Distance does not matter within the radius: the damage is the same at the edge as at the
    // centre.
    for (Collider* collider : Physics::OverlapSphere(center, radius)) {
        const SceneObject& object = Wake(collider->Object());
        if (auto* car = object.GetComponent<VehicleHealth>(); car && object.HasTag(GameTags::Vehicle))
            Projectile::TakeDamageVehicle(*car, BlastVehicleDamage, false);
        if (auto* health = object.GetComponent<Health>(); health && object.HasTag(GameTags::Player))
            health->TakeDamage(BlastDamage, attackType, {}, false);
    }
    // Asked anew, since those whom it has just felled have limbs now.
    for (const Collider* collider :
        Physics::OverlapSphere(center, radius * 2, LayerMask::Of({GameLayers::PassesCharacters}))) {
        // The throw reaches twice as far as the damage: a rocket with a radius of 5 pushes bodies
        // within 10. Colliders without a body are passed over.
        if (RigidBody* loose = collider->Body())
            loose->AddExplosion(BlastSpeed, center, radius * 2, 2);
    }
}

void Projectile::TakeDamage(Health& health, float damage, bool isFromPlayer) const
{
    health.TakeDamage(damage, attackType, {}, isFromPlayer);
}

void Projectile::TakeDamageVehicle(VehicleHealth& health, float damage, bool fromPlayer)
{
    health.TakeDamage(Amounts::Whole(damage), fromPlayer, true);
}

void Projectile::OnWake()
{
    // Without a parent the flash stays behind while the projectile flies off, and does not end
    // with it.
    if (gunfireEffect)
        gunfireEffect->SetParent(nullptr);
    // Counted from waking, whether it hits anything or not.
    Destroy(&Object(), LifeSeconds);
}

void Projectile::OnContactBegin(const Contact& contact)
{
    // A projectile can touch several things before it is stopped; only the first contact counts,
    // even if that has no health.
    if (std::exchange(hasHit, true))
        return;
    SceneObject& met = contact.other->Object();
    // The collider met may be a limb or a part, so the health is sought up through its parents.
    if (auto* health = met.GetComponentInParents<Health>()) {
        TakeDamage(*health, Damage, fromPlayer);
    } else if (commonHitEffect && !contact.points.empty()) {
        const Engine::ContactPoint& point = contact.points.front();
        // As a child of what was hit, the mark moves along with it.
        SpawnFor(*this, *commonHitEffect, point.point, Quaternion::FromTo(-Vector3::Forward(), point.normal))
            .SetParent(&met);
    }
    // Asked apart from the character's health, so a car gets both the hit effect and the damage.
    if (auto* car = met.GetComponentInParents<VehicleHealth>())
        TakeDamageVehicle(*car, Damage, fromPlayer);
    // The object lives on until its time is up, so it is halted, made untouchable and hidden
    // instead of destroyed.
    if (auto* body = Object().GetComponent<RigidBody>()) {
        body->SetVelocity({});
        body->SetKinematic(true);
    }
    if (auto* capsule = Object().GetComponent<CapsuleCollider>())
        capsule->SetEnabled(false);
    // A spent bullet is not seen any more.
    for (Renderer* renderer : Object().GetComponentsInChildren<Renderer>())
        renderer->SetEnabled(false);
    for (auto* trail : Object().GetComponentsInChildren<Engine::ParticleEmitter>())
        trail->Stop();
    // Comes last, when the object rests where it hit: a rocket takes its blast's centre from
    // there.
    OnCollided(met);
}

void DescribeProjectile(Engine::Types& types)
{
    types.Add<Projectile>("Projectile")
        .Base<Component>()
        .Field("Damage", &Projectile::Damage)
        .Field("AttackType", &Projectile::attackType)
        .Field("commonHitEffect", &Projectile::commonHitEffect)
        .Field("gunfireEffect", &Projectile::gunfireEffect);
}
