/*
 * Plays one random impact sound, if there are any, and removes its object ten seconds after the
 * start.
 */
#include "Game/Town/Shell/Weapons/ProjectileImpact.h"

#include "Engine/Sound/AudioClip.h"
#include "Engine/Sound/AudioSource.h"
#include "Engine/Types/Types.h"

void ProjectileImpact::OnStart()
{
    // Detached first, so that the end of the parent does not cut the sound short.
    if (detachFromParent)
        Object().SetParent(nullptr);
    // An empty list must be skipped: there would be no element to pick.
    if (audioSource && !impactSounds.empty()) {
        audioSource->clip = impactSounds[Random::Range(0, static_cast<int>(impactSounds.size()))];
        audioSource->Play();
    }
    Destroy(&Object(), 10);
}

void DescribeProjectileImpact(Engine::Types& types)
{
    types.Add<ProjectileImpact>("ProjectileImpact")
        .Base<Component>()
        .Field("audioSource", &ProjectileImpact::audioSource)
        .Field("impactSounds", &ProjectileImpact::impactSounds)
        .Field("detachFromParent", &ProjectileImpact::detachFromParent);
}
