#pragma once

#include "Engine/Network/Sync/SyncVar.h"
#include "Game/Base/Names.h"

// A barrel that explodes when bullets have used it up.
class ExplosiveObject final : public Engine::NetworkBehaviour {
public:
    void TakeDamage(int amount) { currentHealth = currentHealth - amount; }

    void OnContactBegin(const Engine::Contact& contact) override;
    void OnUpdate() override;

    Engine::SyncVar<int> currentHealth{*this, 100};
    float blastRadius = 0; // Metres within which it hurts like a rocket.
    Ref<SceneObject> hitEffect;
    Ref<SceneObject> explosionEffect;
    Ref<SceneObject> defaultMesh;
    Ref<SceneObject> destroyedMesh;
    SceneEvent<> onExplosion;

private:
    bool isExploded = false;
};
