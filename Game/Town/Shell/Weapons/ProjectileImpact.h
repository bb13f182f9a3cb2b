#pragma once

#include "Game/Base/Names.h"

#include <vector>

namespace Engine {
class AudioClip;
class AudioSource;
} // namespace Engine

// What a projectile leaves where it ends: one of its sounds, and gone after a while.
class ProjectileImpact final : public Component {
public:
    void OnStart() override;

    Ref<Engine::AudioSource> audioSource;
    std::vector<Ref<Engine::AudioClip>> impactSounds;
    bool detachFromParent = false;
};
