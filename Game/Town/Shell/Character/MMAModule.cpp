/*
 * Fights hand to hand, for the player and for bots. A blow starts in ThrowPunch or
 * ThrowSinglePunch, which set the animator going and fix a deadline; it lands when the clip calls
 * AnimEvent, and damage goes to the enemy's Health. OnUpdate ends a blow whose event never came,
 * searches for the player's enemies and holds the agent still in reach of one. The present enemy
 * may change at any time, while enemyToHit is the one at whom the running blow was aimed.
 * Initialze has to run first, as the rest works on the components it finds.
 */
#include "Game/Town/Shell/Character/MMAModule.h"

#include "Engine/Animation/Animator.h"
#include "Engine/Navigation/NavigationAgent.h"
#include "Engine/Types/Types.h"
#include "Game/Base/GameLayers.h"
#include "Game/Base/Sounds.h"
#include "Game/Town/People/PlayerAI.h"
#include "Game/Town/Shell/Character/Health.h"
#include "Game/Town/Shell/Character/Player.h"
#include "Game/Town/Shell/Character/PlayerInteraction.h"
#include "Game/Town/Shell/Placement/Turning.h"
#include "Game/Town/Shell/Weapons/Weapon.h"
#include "Game/Town/Shell/Weapons/WeaponsController.h"

#include <algorithm>

namespace {

constexpr double LongestBlow = 1.2;    // Seconds of real time.
constexpr double PauseAfterBlow = 0.1; // Seconds of real time.
constexpr float SearchDistance = 20;
// About 45 degrees to either side.
constexpr float FacingCosine = 0.7f; // A blow begins only when the enemy stands in front.

} // namespace

void MMAModule::Initialze()
{
    player = Object().GetComponent<Player>();
    brain = Object().GetComponent<PlayerAI>();
    health = Object().GetComponent<Health>();
    animator = Object().GetComponent<Animator>();
    agent = Object().GetComponentInChildren<NavigationAgent>(true);
    lastPos = Object().Position();
}

// False without a Health, which keeps such a character out of fights altogether.
bool MMAModule::IsStanding() const
{
    const PlayerInteraction* interaction = player ? player->playerInteraction.Get() : nullptr;
    return health && !health->IsUnconscious()
        && !(interaction && (interaction->isHandcuffed || interaction->IsBlocked()));
}

// One who lies knocked over or wears handcuffs does not count either, so he is left alone until he
// is up or free.
bool MMAModule::IsEnemyAlive() const
{
    return enemy && !enemy->IsUnconscious() && !enemy->IsHandcuffed();
}

bool MMAModule::IsEnemyNear(float distance) const
{
    return brain && brain->FindClosestEnemy(GameLayers::Characters, distance);
}

bool MMAModule::IsMoving() const
{
    return Distance(Object().Position(), lastPos) > 1;
}

// Measured in fightDist: a blow begins within 1, still lands within 1.3, and within 2 the two
// count as being at blows.
bool MMAModule::IsEnemyVeryClose(float multiplier) const
{
    return enemy && Distance(enemy->Object().Position(), Object().Position()) < fightDist * multiplier;
}

bool MMAModule::IsAtBlows() const
{
    return moduleEnabled && IsEnemyAlive() && IsEnemyVeryClose(2);
}

bool MMAModule::CanMMAHit() const
{
    return !IsHitDelay() && !IsHitting() && IsEnemyVeryClose(1) && IsEnemyAlive() && moduleEnabled && IsStanding();
}

void MMAModule::ChangeModuleState(bool state)
{
    if (moduleEnabled == state)
        return;
    moduleEnabled = state;
    // Both are dropped whichever way the state changes, so a fight begins with a fresh search.
    enemy = enemyToHit = nullptr; // A passer-by, perhaps.
    lastPos = Object().Position();
    isMoving = false;
    if (state)
        return;
    EndBlow();
    // OnUpdate leaves the agent alone once the module is off, so its stop must be lifted here. One
    // who lies gets his agent back from Health.
    if (agent && IsStanding())
        agent->SetStopped(false);
}

// The caller must have checked enemy. Height is dropped from the direction, so he does not lean
// towards one who stands higher.
void MMAModule::Turn(float factor)
{
    const Vector3 direction = (enemy->Object().Position() - Object().Position()).Flat().Normalized();
    TurnTowards(Object(), direction, factor);
}

void MMAModule::RotateTowardsEnemy(float speed)
{
    if (!IsHitting() && !isMoving && IsEnemyAlive() && IsStanding())
        Turn(Clock::FrameTime() * 2 * speed);
}

// Unlike RotateTowardsEnemy, this turns him during a blow too. At 60 frames a second the factor is
// 0.5, against 0.033 there at speed 1.
void MMAModule::RotateInstantTowardsEnemy()
{
    if (!isMoving && IsEnemyAlive() && IsStanding())
        Turn(Clock::FrameTime() * 30);
}

// Nobody can step out of a blow that he does not see coming.
bool MMAModule::DrawsBack() const
{
    return !player || !player->isPlayer;
}

void MMAModule::StartBlow()
{
    if (animator) {
        animator->SetLayerWeight(0, 1);
        animator->SetLayerWeight(1, 0);
        animator->SetLayerWeight(2, 0);
        animator->SetBool("Armed", std::ranges::any_of(Object().GetComponentsInChildren<Weapon>(), &Weapon::isSwung));
        animator->SetBool("DrawsBack", DrawsBack());
        constexpr float kicks = 0.4f;
        // Four blows in ten are kicks.
        if (Random::Value() < kicks)
            animator->SetInteger("Kick", Random::Range(0, 4));
        else
            animator->SetInteger("Punch", Random::Range(0, 5));
        animator->ResetTrigger("Guard");
    }
    // Kept apart from hittingUntil, which EndBlow clears: CancelBlow still has to know whether the
    // clip is running.
    blowBegan = Clock::RealTime();
    hittingUntil = blowBegan + LongestBlow;
    enemyToHit = enemy;
}

void MMAModule::EndBlow()
{
    hittingUntil = 0;
    enemyToHit = nullptr;
    if (!animator)
        return;
    animator->SetInteger("Kick", -1);
    animator->SetInteger("Punch", -1);
    animator->ResetTrigger("Guard");
}

// Turns him a little on each call and strikes once he faces the enemy: at 60 degrees the cosine is
// 0.5, so he only turns. Neither reach nor the pause after a blow is tested here; CanMMAHit
// answers for those.
void MMAModule::ThrowPunch()
{
    if (!IsEnemyNear(SearchDistance))
        return;
    if (IsHitting() || isMoving || !IsEnemyAlive() || !IsStanding())
        return;
    // Has to precede StartBlow, since it does nothing during a blow.
    RotateTowardsEnemy(1);
    const Vector3 direction = (enemy->Object().Position() - Object().Position()).Flat().Normalized();
    if (Dot(direction, Object().Forward().Flat().Normalized()) < FacingCosine)
        return;
    StartBlow();
    Object().SetRotation(Quaternion::LookRotation(direction));
    if (!DrawsBack()) // Or one would hear a hit long before it lands.
        PlaySound("punch", &Object());
}

// Needs no enemy: with nobody in reach he strikes the air, and AnimEvent then hurts no one.
void MMAModule::ThrowSinglePunch()
{
    if (IsHitting() || isMoving || !IsStanding() || IsHitDelay())
        return;
    CheckEnemy(2);
    RotateTowardsEnemy(100000);
    StartBlow();
}

// Keeps an enemy in reach; otherwise looks for a new one. In a fight these are only the fighters: a passer-by who is
// hit would join them.
void MMAModule::CheckEnemy(float distance)
{
    const auto enemies = moduleEnabled ? PlayerAI::Enemies::Attackers : PlayerAI::Enemies::All;
    if (!IsEnemyVeryClose(1) || !IsEnemyAlive())
        enemy = brain ? brain->FindClosestEnemy(GameLayers::Characters, distance, enemies) : nullptr;
}

// Null clears the enemy; an object without Health leaves the present one in place.
void MMAModule::SetEnemy(const SceneObject* target)
{
    if (!target)
        enemy = nullptr;
    else if (auto* found = target->GetComponent<Health>())
        enemy = found;
}

// The better of fist and weapon, not their sum: a default of 10 and a weapon of 25 give 25. Only
// the player's is then multiplied.
float MMAModule::GetDmg() const
{
    float damage = defaultDmg;
    if (player && player->weaponsController && player->weaponsController->currentWeapon)
        damage = std::max(damage, player->weaponsController->currentWeapon->GetMeleeWeapon());
    return player && player->isPlayer ? damage * Player::PowerMultiplier() : damage;
}

// Any event makes the sound and ends the blow, but only one whose text contains "Hit" can hurt. An
// enemy who has stepped back beyond 1.3 times fightDist escapes.
void MMAModule::AnimEvent(const std::string& info)
{
    constexpr float lastReach = 1.3f;
    const bool lands = IsEnemyVeryClose(lastReach) && IsEnemyAlive() && IsStanding() && !isMoving
        && info.find("Hit") != std::string::npos;
    if (lands && enemyToHit && !enemyToHit->IsUnconscious()) {
        const Vector3 direction = (enemyToHit->Object().Position() - Object().Position()).Normalized();
        enemyToHit->TakeDamage(GetDmg(), AttackType::MMA, direction, false);
        // Lets go of one who went down, so that the next search can find another.
        if (enemyToHit->IsUnconscious())
            enemy = nullptr;
    }
    PlaySound("punch", &Object());
    // Clears enemyToHit, so a second event from the same clip does no damage.
    EndBlow();
    hitDelay = Clock::RealTime() + PauseAfterBlow;
}

void MMAModule::CancelBlow()
{
    // A blow's clip goes on after it has landed.
    if (animator && IsStanding() && Clock::RealTime() < blowBegan + LongestBlow)
        animator->CrossFade("Idle Walk Run Blend", 0);
    EndBlow();
}

void MMAModule::OnUpdate()
{
    if (!IsStanding())
        return;
    // For a clip that was broken off before its event: otherwise Kick or Punch would keep its
    // value.
    if (hittingUntil > 0 && !IsHitting())
        EndBlow();
    const double now = Clock::RealTime();
    // Ten searches a second are enough for the player, and they go on while the module is off.
    if (player && player->isPlayer && now >= nextSearch) {
        nextSearch = now + 0.1;
        CheckEnemy(2.5f);
    }
    if (!moduleEnabled)
        return;
    // It stands while the enemy is in reach, and while it strikes: it would slide after one who steps back. Switched
    // off, it would leave the body to whoever shoves it.
    if (agent) {
        agent->SetStopped(IsHitting() || IsEnemyVeryClose(1));
        if (agent->IsStopped()) // Braking would carry it into the enemy.
            agent->SetVelocity({});
    }
    isMoving = IsMoving();
    if (isMoving && IsHitting())
        CancelBlow();
    if (animator) {
        if (isMoving)
            animator->ResetTrigger("Guard");
        constexpr float lowersPerSecond = 4;
        // Fades the layer from 1 to 0 in a quarter of a second.
        animator->SetLayerWeight(2, MoveTowards(animator->LayerWeight(2), 0, lowersPerSecond * Clock::FrameTime()));
    }
    // Comes after IsMoving, which compares with the place of the previous update.
    lastPos = Object().Position();
}

void DescribeMMAModule(Engine::Types& types)
{
    types.Add<MMAModule>("MMAModule")
        .Base<Component>()
        .Field("defaultDmg", &MMAModule::defaultDmg)
        .Field("fightDist", &MMAModule::fightDist)
        .Operation("AnimEvent", &MMAModule::AnimEvent);
}
