/*
 * Wears a barrel down by bullets and blows it up once. A contact only lowers the health; OnUpdate
 * watches that value and does the explosion, so damage from TakeDamage by any other caller leads
 * there too. The private flag, not the health, is what keeps the explosion from repeating.
 */
#include "Game/Town/Shell/Weapons/ExplosiveObject.h"

#include "Engine/Physics/Colliders/Collider.h"
#include "Engine/Physics/Contact.h"
#include "Engine/Types/Types.h"
#include "Game/Town/Shell/Placement/Spawn.h"
#include "Game/Town/Shell/Weapons/NetworkBullet.h"

void ExplosiveObject::OnContactBegin(const Engine::Contact& contact)
{
    // Only a NetworkBullet counts here; other projectiles leave the health alone.
    if (!contact.other->Object().GetComponent<NetworkBullet>())
        return;
    if (hitEffect && !contact.points.empty())
        SpawnFor(*this, *hitEffect, contact.points.front().point,
            Quaternion::FromTo(Vector3::Up(), contact.points.front().normal));
    constexpr int bulletDamage = 50;
    // Two bullets use up the default 100: 100, 50, 0. From 75 it goes to 25 and then -25, which
    // OnUpdate sets back to 0.
    if (currentHealth != 0)
        TakeDamage(bulletDamage);
}

void ExplosiveObject::OnUpdate()
{
    if (isExploded || currentHealth > 0)
        return;
    // Set before the blast and the event, so nothing they start can explode this barrel again.
    isExploded = true;
    currentHealth = 0;
    if (destroyedMesh)
        destroyedMesh->SetActive(true);
    if (defaultMesh)
        defaultMesh->SetActive(false);
    if (explosionEffect)
        SpawnFor(*this, *explosionEffect, Object().Position()).SetParent(&Object());
    if (blastRadius > 0)
        Blast(Object().Position(), blastRadius, AttackType::Exploded);
    onExplosion.Raise();
}

void DescribeExplosiveObject(Engine::Types& types)
{
    types.Add<ExplosiveObject>("ExplosiveObject")
        .Base<Engine::NetworkBehaviour>()
        .Field("currentHealth", Authored(&ExplosiveObject::currentHealth))
        .Field("blastRadius", &ExplosiveObject::blastRadius)
        .Field("hitEffect", &ExplosiveObject::hitEffect)
        .Field("explosionEffect", &ExplosiveObject::explosionEffect)
        .Field("defaultMesh", &ExplosiveObject::defaultMesh)
        .Field("destroyedMesh", &ExplosiveObject::destroyedMesh)
        .Field("onExplosion", &ExplosiveObject::onExplosion)
        .Operation("TakeDamage", &ExplosiveObject::TakeDamage);
}
