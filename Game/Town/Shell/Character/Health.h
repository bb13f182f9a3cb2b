#pragma once

#include "Game/Base/Names.h"

#include <cstdint>
#include <vector>

class Player;
class PlayerAI;

// What kind of blow a character takes.
enum class AttackType : std::uint8_t { Minigun, Rockets, Exploded, Gun, Car, Plane, MMA, CarExploded };

enum class VehicleType { Car = 1, Aircraft };

// The life of a character: damage, recovery, being knocked over, death. The player's death brings the level back; a bot
// leaves money or a red diamond behind.
class Health final : public Component {
public:
    SceneEvent<> OnHitEvent;
    SceneEvent<> OnHitByBullet;
    SceneEvent<> OnDeadEvent;
    SceneEvent<> OnKnockedOverEvent;
    // Whoever dies of a blow: of which kind, and whether it came from the player.
    static Event<const Health&, AttackType, bool>& KilledEvent();

    void TakeDamage(float amount, AttackType attackType, Vector3 direction, bool fromPlayer);
    // Both the most and the present health.
    void UpdateHealth(float health);
    bool IsUnconscious() const { return isKnockedOver || isDeath; }
    bool IsHandcuffed() const;
    float normalizedCurrentHealth() const { return maxHealth > 0 ? currentHealth / maxHealth : 0; }
    // The loot of a body, once.
    void DropMoney();
    // The body goes limp where it stands.
    void NPCDie();
    // Dead without a blow: no events, no loot.
    void Death();
    // A limp body flies off ahead of what ran into it at this velocity, the feet first.
    void SweepOffFeet(Vector3 velocity);
    void RpcPlayAnimation(const std::string& animation);
    void FallingDown();
    // Thrown high, out of any vehicle. He gets up again if he has health left, and dies otherwise.
    void BombExplosionAnimation();
    // From a car he tumbles and gets up; from an aircraft he falls until he hits something, which hurts.
    void FallFromVehicle(VehicleType vehicleType, Vector3 currentVehicleVelocity);

    void OnWake() override;
    void OnEnabled() override;
    void OnStart() override;
    void OnUpdate() override;
    void OnContactBegin(const Contact&) override { Land(); }
    void OnControllerHit(const Engine::ControllerHit&) override { Land(); }

    float maxHealth = 100;
    bool regenerateHealth = false;
    bool deathOnStart = false;
    bool isMen = true; // Picks the voice.
    Ref<SceneObject> healthBar;
    Ref<SceneObject> ragdollMainRigidbody; // The root of the bodies that fall when the character does.

    // Running state.
    float currentHealth = 0;
    bool isDeath = false;
    bool isKnockedOver = false; // By a car, a fall or an explosion, until he stands again.

private:
    bool IsBot() const;
    bool CanBeThrown() const { return !isDeath && !IsHandcuffed(); } // Or he would get up with free hands.
    void HitBack(SceneObject& attacker);
    void Die(AttackType cause);
    void StopWalking();
    void SetStanding(bool standing);
    Routine FallDead();
    Routine ReturnToLevel();
    Routine KnockOver();
    Routine Eject();
    Routine Tumble(Vector3 velocity);
    Routine Plummet(Vector3 velocity);
    void Land();
    void Collapse(Vector3 velocity);
    Routine BeFlung(const char* pose, Vector3 velocity);
    Routine ComeToRest(float leastSeconds, float speed);
    Routine GetUp();
    void RegainControl();
    void SetRagdoll(bool on, Vector3 velocity = {});
    bool IsRagdollAtRest(float speed) const;
    void StandUp();
    Vector3 PlaceToStandUp(Vector3 hips) const;
    void ResetAnimator();

    Ref<Player> player;
    Ref<PlayerAI> brain;
    Ref<Animator> animator;
    Ref<NavigationAgent> agent;
    std::vector<Ref<RigidBody>> ragdollBodies;
    std::vector<Vector3> ragdollPlaces; // Of each body in its parent.
    std::vector<Ref<Collider>> ragdollColliders;
    float regenerateHealthDelay = 0;
    RoutineHandle lying; // One of the ways of being down and getting up.
    bool isLimp = false;
    bool waitingForFallDamage = false;
    bool droppedMoney = false;
};
