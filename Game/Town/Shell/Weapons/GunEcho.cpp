/*
 * Plays an echo 2.5 seconds after a burst, long or short by the number of bullets.
 */
#include "Game/Town/Shell/Weapons/GunEcho.h"

#include "Engine/Sound/AudioClip.h"
#include "Engine/Sound/AudioSource.h"
#include "Engine/Types/Types.h"

void GunEcho::StartEcho(int shotBullets)
{
    constexpr int longBurst = 25;
    // A burst of 25 still gets the short echo, one of 26 the long.
    StartRoutine(Play(shotBullets > longBurst ? longEcho : shortEcho));
}

Routine GunEcho::Play(Ref<Engine::AudioClip> echo)
{
    co_await Seconds(2.5);
    // Asked after the wait, since the source may have gone in the meantime.
    if (!audioSource)
        co_return;
    audioSource->clip = echo;
    audioSource->Play();
}

void DescribeGunEcho(Engine::Types& types)
{
    types.Add<GunEcho>("GunEcho")
        .Base<Engine::NetworkBehaviour>()
        .Field("audioSource", &GunEcho::audioSource)
        .Field("longEcho", &GunEcho::longEcho)
        .Field("shortEcho", &GunEcho::shortEcho)
        .Operation("StartEcho", &GunEcho::StartEcho);
}
