/*
 * What shots leave behind: impact sounds, decals that expire, a delayed echo and barrels that blow
 * up. The components work independently of each other. In a barrel, contacts and TakeDamage merely
 * lower the health, and the next update finds it used up and runs the explosion once.
 */
#include "Game/Shell/Weapons/Effects.h"

#include "Engine/Physics/Collider.h"
#include "Engine/Physics/Contact.h"
#include "Engine/Sound/AudioClip.h"
#include "Engine/Sound/AudioSource.h"
#include "Engine/Types/Types.h"
#include "Game/Shell/Helpers/Spawn.h"
#include "Game/Shell/Weapons/Projectile.h"

void ProjectileImpact::OnStart()
{
    // Without a parent the impact neither moves nor dies with what was hit.
    if (detachFromParent)
        Object().SetParent(nullptr);
    // The check for an empty list also keeps the random index from being drawn out of nothing.
    if (audioSource && !impactSounds.empty()) {
        audioSource->clip = impactSounds[Random::Range(0, static_cast<int>(impactSounds.size()))];
        audioSource->Play();
    }
    Destroy(&Object(), 10);
}

// Looked at in every update, so a rocket's decal that is put under a parent later is freed again.
void DecalDestroyer::OnUpdate()
{
    if (isRocket && Object().Parent())
        Object().SetParent(nullptr);
}

void GunEcho::StartEcho(int shotBullets)
{
    constexpr int longBurst = 25;
    // A burst of 25 bullets still gets the short echo, one of 26 the long.
    StartRoutine(Play(shotBullets > longBurst ? longEcho : shortEcho));
}

Routine GunEcho::Play(Ref<Engine::AudioClip> echo)
{
    co_await Seconds(2.5);
    // Checked after the wait, since the source may have gone in the meantime.
    if (!audioSource)
        co_return;
    audioSource->clip = echo;
    audioSource->Play();
}

void ExplosiveObject::OnContactBegin(const Engine::Contact& contact)
{
    if (!contact.other->Object().GetComponent<NetworkBullet>())
        return;
    // The first contact point gives the place, and the effect is turned so that its up axis
    // follows the surface normal there.
    if (hitEffect && !contact.points.empty())
        SpawnFor(*this, *hitEffect, contact.points.front().point,
            Quaternion::FromTo(Vector3::Up(), contact.points.front().normal));
    constexpr int bulletDamage = 50;
    // Two bullets use up the default health: 100, 50, 0. At exactly 0 further bullets take
    // nothing.
    if (currentHealth != 0)
        currentHealth -= bulletDamage;
}

void ExplosiveObject::OnUpdate()
{
    // The flag keeps the explosion to one time, even if TakeDamage lowers the health again
    // afterwards.
    if (isExploded || currentHealth > 0)
        return;
    isExploded = true;
    currentHealth = 0;
    if (destroyedMesh)
        destroyedMesh->SetActive(true);
    if (defaultMesh)
        defaultMesh->SetActive(false);
    if (explosionEffect)
        SpawnFor(*this, *explosionEffect, Object().Position()).SetParent(&Object());
    onExplosion.Raise();
}

void DescribeWeaponEffects(Engine::Types& types)
{
    types.Add<ProjectileImpact>("ProjectileImpact")
        .Base<Component>()
        .Field("audioSource", &ProjectileImpact::audioSource)
        .Field("impactSounds", &ProjectileImpact::impactSounds)
        .Field("detachFromParent", &ProjectileImpact::detachFromParent);
    types.Add<DecalDestroyer>("DecalDestroyer")
        .Base<Component>()
        .Field("lifeTime", &DecalDestroyer::lifeTime)
        .Field("isRocket", &DecalDestroyer::isRocket);
    types.Add<GunEcho>("GunEcho")
        .Base<Component>()
        .Field("audioSource", &GunEcho::audioSource)
        .Field("longEcho", &GunEcho::longEcho)
        .Field("shortEcho", &GunEcho::shortEcho)
        .Operation("StartEcho", &GunEcho::StartEcho);
    types.Add<ExplosiveObject>("ExplosiveObject")
        .Base<Component>()
        .Field("currentHealth", &ExplosiveObject::currentHealth)
        .Field("hitEffect", &ExplosiveObject::hitEffect)
        .Field("explosionEffect", &ExplosiveObject::explosionEffect)
        .Field("defaultMesh", &ExplosiveObject::defaultMesh)
        .Field("destroyedMesh", &ExplosiveObject::destroyedMesh)
        .Field("onExplosion", &ExplosiveObject::onExplosion)
        .Operation("TakeDamage", &ExplosiveObject::TakeDamage);
}
