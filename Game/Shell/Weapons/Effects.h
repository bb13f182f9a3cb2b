#pragma once

#include "Game/Names.h"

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

// Removes its object some seconds after it has started.
class DecalDestroyer final : public Component {
public:
    void OnStart() override { Destroy(&Object(), lifeTime); }
    void OnUpdate() override;

    float lifeTime = 5;
    bool isRocket = false; // Belongs to no parent, whatever it is put under.
};

// The echo of a burst of fire, a moment later.
class GunEcho final : public Component {
public:
    void StartEcho(int shotBullets);

    Ref<Engine::AudioSource> audioSource;
    Ref<Engine::AudioClip> longEcho;
    Ref<Engine::AudioClip> shortEcho;

private:
    Routine Play(Ref<Engine::AudioClip> echo);
};

// A barrel that explodes when bullets have used it up.
class ExplosiveObject final : public Component {
public:
    void TakeDamage(int amount) { currentHealth -= amount; }

    void OnContactBegin(const Engine::Contact& contact) override;
    void OnUpdate() override;

    int currentHealth = 100;
    Ref<SceneObject> hitEffect;
    Ref<SceneObject> explosionEffect;
    Ref<SceneObject> defaultMesh;
    Ref<SceneObject> destroyedMesh;
    SceneEvent<> onExplosion;

private:
    bool isExploded = false;
};
