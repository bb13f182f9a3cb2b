#pragma once

#include "Engine/Network/NetworkBehaviour.h"
#include "Game/Base/Names.h"

namespace Engine {
class AudioClip;
class AudioSource;
} // namespace Engine

// The echo of a burst of fire, a moment later.
class GunEcho final : public Engine::NetworkBehaviour {
public:
    void StartEcho(int shotBullets);

    Ref<Engine::AudioSource> audioSource;
    Ref<Engine::AudioClip> longEcho;
    Ref<Engine::AudioClip> shortEcho;

private:
    Routine Play(Ref<Engine::AudioClip> echo);
};
