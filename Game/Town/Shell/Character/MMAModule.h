#pragma once

#include "Game/Base/Names.h"

#include <string>

class Health;
class Player;
class PlayerAI;

// Fights with fists: keeps an enemy in view, turns to him, strikes, and hurts him when the blow of the animation lands.
class MMAModule final : public Component {
public:
    static constexpr int CallOrder = -50; // After the player has begun or ended the fight.

    // In melee mode the body strikes by itself.
    void ChangeModuleState(bool state);
    bool IsAtBlows() const; // Also while he steps about.
    bool CanMMAHit() const;
    bool IsEnemyVeryClose(float multiplier) const;
    bool IsEnemyAlive() const; // And neither down nor handcuffed.
    bool IsEnemyNear(float distance) const;
    bool IsHitDelay() const { return Clock::RealTime() < hitDelay; }
    bool IsMoving() const; // By more than a metre since the last frame.
    bool IsHitting() const { return Clock::RealTime() < hittingUntil; }

    void RotateTowardsEnemy(float speed);
    void RotateInstantTowardsEnemy();
    void ThrowPunch();       // At an enemy in front, within 20 m.
    void ThrowSinglePunch(); // With or without one.
    void CancelBlow();
    void SetEnemy(const SceneObject* target);
    float GetDmg() const;
    void Initialze();

    // Called by the blows' clips.
    void AnimEvent(const std::string& info);

    void OnWake() override { Initialze(); }
    void OnDisabled() override { CancelBlow(); }
    void OnUpdate() override;

    float defaultDmg = 10;
    float fightDist = 1.6f; // Metres.

    // Running state.
    bool moduleEnabled = false;
    Ref<Health> enemy;

private:
    bool IsStanding() const;
    void CheckEnemy(float distance);
    void Turn(float factor);
    bool DrawsBack() const;
    void StartBlow();
    void EndBlow();

    Ref<Player> player;
    Ref<PlayerAI> brain;
    Ref<Health> health;
    Ref<Animator> animator;
    Ref<NavigationAgent> agent;
    Ref<Health> enemyToHit;  // As the present blow began.
    double blowBegan = -10;  // Real time.
    double hittingUntil = 0; // Real time. A blow ends here at the latest, also when its clip never calls.
    double hitDelay = 0;     // Real time before which no new blow begins.
    double nextSearch = 0;   // Real time.
    Vector3 lastPos;
    bool isMoving = false;
};
