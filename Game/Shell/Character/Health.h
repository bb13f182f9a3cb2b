#pragma once

#include "Game/Names.h"

#include <cstdint>
#include <vector>

class Player;
class PlayerAI;

// What kind of blow a character takes.
enum class AttackType : std::uint8_t { Minigun, Rockets, Exploded, Gun, Car, Plane, MMA, CarExploded };

// The life of a character: damage, recovery, being knocked over, death. The player's death brings the level back; a bot
// leaves money or a red diamond behind.
class Health final : public Component {
public:
    SceneEvent<> OnHitEvent;
    SceneEvent<> OnHitByBullet;
    SceneEvent<> OnDeadEvent;
    SceneEvent<> OnKnockedOverEvent;

    void TakeDamage(float amount, AttackType attackType, Vector3 direction, bool fromPlayer);
    // Both the most and the present health.
    void UpdateHealth(float health);
    bool IsUnconscious() const { return isKnockedOver || isDeath; }
    float normalizedCurrentHealth() const { return maxHealth > 0 ? currentHealth / maxHealth : 0; }
    // The loot of a body, once.
    void DropMoney();
    void NPCDie();
    void RpcPlayAnimation(const std::string& animation);
    void FallingDown();

    void OnWake() override;
    void OnStart() override;
    void OnUpdate() override;

    float maxHealth = 100;
    bool regenerateHealth = false;
    bool deathOnStart = false;
    bool isMen = true; // Picks the voice.
    Ref<SceneObject> healthBar;
    Ref<SceneObject> ragdollMainRigidbody; // The root of the bodies that fall when the character does.

    // Running state.
    float currentHealth = 0;
    bool isDeath = false;
    bool isKnockedOver = false;

private:
    bool IsBot() const;
    void Die();
    void SetStanding(bool standing);
    Routine Death();
    Routine ReturnToLevel();
    Routine KnockOver();
    void SetRagdoll(bool on, Vector3 velocity = {});
    bool IsRagdollAtRest(float speed) const;
    void StandUp();
    void ResetAnimator();

    Ref<Player> player;
    Ref<PlayerAI> brain;
    Ref<Animator> animator;
    Ref<NavigationAgent> agent;
    std::vector<Ref<RigidBody>> ragdollBodies;
    std::vector<Ref<Collider>> ragdollColliders;
    float regenerateHealthDelay = 0;
    bool droppedMoney = false;
};
