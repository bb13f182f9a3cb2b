/*
 * Keeps a character's health and carries his body through blows, falls and death. TakeDamage is
 * the centre: it picks between a throw, death, a knock-over and a counter-attack. Being down is a
 * chain of routines held in one handle: the body goes limp, comes to rest, stands up and regains
 * control. Three flags steer this: isKnockedOver and isDeath make up unconsciousness, while isLimp
 * tells whether physics moves the limbs. Death ends the running routines first and then starts its
 * own.
 */
#include "Game/Town/Shell/Character/Health.h"

#include "Engine/Animation/Animator.h"
#include "Engine/Navigation/NavigationAgent.h"
#include "Engine/Navigation/NavigationMesh.h"
#include "Engine/Objects/Resources.h"
#include "Engine/Objects/World.h"
#include "Engine/Physics/Character/CharacterController.h"
#include "Engine/Physics/Colliders/CapsuleCollider.h"
#include "Engine/Physics/Physics.h"
#include "Engine/Physics/RigidBody.h"
#include "Engine/Types/Types.h"
#include "Game/Base/Economy/Achievements/Achievements.h"
#include "Game/Base/MissionOutcome.h"
#include "Game/Base/Sounds.h"
#include "Game/Town/People/PlayerAI.h"
#include "Game/Town/Shell/Character/MMAModule.h"
#include "Game/Town/Shell/Character/ManageTPController.h"
#include "Game/Town/Shell/Character/Player.h"
#include "Game/Town/Shell/Character/PlayerInteraction.h"
#include "Game/Town/Shell/Character/ThirdPersonController.h"
#include "Game/Town/Shell/Extensions/VectorExtensionMethods.h"
#include "Game/Town/Shell/Placement/Spawn.h"
#include "Game/Town/Shell/World/GameManager.h"
#include "Game/Town/Shell/World/MultiProjectTypeConfig.h"
#include "Game/Town/Vehicles/Seats/VehicleSync.h"

#include <algorithm>

using VectorExtensionMethods::WithY;

namespace {

// KilledEvent fetches this from the current world, so those who listen are tied to that world and
// not to the whole run of the program.
struct Statics {
    Event<const Health&, AttackType, bool> killed;
};

constexpr float RestBeforeRecovery = 5; // Seconds without a hit.
constexpr float RecoveryPerSecond = 1;
constexpr float FallSeconds = 1.5f; // From the last blow until the body lies loose.
constexpr float LongestTumble = 6;  // Seconds that a knocked-over body may take to come to rest.
constexpr float StandUpSeconds = 2;
constexpr float EjectedAside = 3;   // Metres a second.
constexpr float HighestLift = 4.5f; // Metres a second.
constexpr float LeapHeight = 0.6f;  // Metres.
constexpr const char* OnTheBelly = "standingupbelly";
constexpr const char* Locomotion = "Idle Walk Run Blend";

// A null component is passed over, so callers can name parts that a character may lack.
template<class T>
void Enable(const Ref<T>& component, bool enabled)
{
    if (component)
        component->SetEnabled(enabled);
}

// Two titles count gun kills, each towards an achievement of its own. In any other title this does
// nothing.
void CountGunKill()
{
    if (MultiProjectTypeConfig::ItsProjectType({MultiProjectTypeEnum::Brevantor}))
        Achievements::IncreaseAchievement("marksman", 1);
    else if (MultiProjectTypeConfig::ItsProjectType({MultiProjectTypeEnum::Farrowind}))
        Achievements::IncreaseAchievement("brutality", 1);
}

} // namespace

// Gathers the sibling components and the limbs. Without ragdollMainRigidbody the limb lists stay
// empty, and SetRagdoll then changes nothing but isLimp.
void Health::OnWake()
{
    currentHealth = maxHealth;
    player = Object().GetComponent<Player>();
    brain = Object().GetComponent<PlayerAI>();
    animator = Object().GetComponent<Animator>();
    agent = Object().GetComponentInChildren<NavigationAgent>(true);
    if (!ragdollMainRigidbody)
        return;
    for (RigidBody* body : ragdollMainRigidbody->GetComponentsInChildren<RigidBody>(true)) {
        ragdollBodies.emplace_back(body);
        // Same index as in ragdollBodies; SetRagdoll relies on the two lists running side by side.
        ragdollPlaces.push_back(body->Object().LocalPosition());
    }
    for (Collider* collider : ragdollMainRigidbody->GetComponentsInChildren<Collider>(true))
        ragdollColliders.emplace_back(collider);
}

// What would have got him up ended when he was switched off.
void Health::OnEnabled()
{
    // GetUp runs from its beginning, whatever stage the lost routine had reached, so he may stand
    // up without first coming to rest.
    if (isKnockedOver && !isDeath)
        lying = StartRoutine(GetUp());
}

void Health::OnStart()
{
    SetRagdoll(false);
    // More than any health in ordinary use, and sent through TakeDamage so that the sounds, events
    // and loot of a death come with it. As it does not count as the player's, no gun kill is
    // scored.
    if (deathOnStart)
        TakeDamage(1e9f, AttackType::Gun, {}, false);
    if (healthBar)
        healthBar->SetActive(false);
}

Event<const Health&, AttackType, bool>& Health::KilledEvent()
{
    return World::Current().Room<Statics>().killed;
}

// Having a PlayerAI is not enough: while isSetAsAi is off the character counts as no bot.
bool Health::IsBot() const
{
    return brain && brain->isSetAsAi;
}

bool Health::IsHandcuffed() const
{
    return player && player->playerInteraction && player->playerInteraction->isHandcuffed;
}

// Heals him fully as well, but leaves isDeath as it is, so it does not bring back the dead.
void Health::UpdateHealth(float health)
{
    maxHealth = currentHealth = health;
}

// Takes the blow off first and then chooses one outcome. With 30 health left, a shot of 50 leaves
// -20 and he dies; one of 20 leaves 10, and a bot lives on. The direction is not used.
void Health::TakeDamage(float amount, AttackType attackType, Vector3, bool fromPlayer)
{
    // A body that is put away cannot fall, nor bring the level back.
    if (isDeath || !Object().IsActiveInTree())
        return;
    // Who waits for his pay can no longer defend himself.
    if (player && player->isPlayer && MissionOutcome::Current().IsPending())
        return;
    regenerateHealthDelay = RestBeforeRecovery;
    currentHealth -= amount;
    if (IsBot())
        brain->TakedDamage(amount);
    PlaySound(isMen ? "man_hit" : "woman_hit", &Object());

    // Tested before death, so a blast throws even one whose health is gone. GetUp lets him die
    // once he has come to rest. Somebody in handcuffs cannot be thrown and falls through to the
    // cases below.
    if (attackType == AttackType::CarExploded && CanBeThrown()) {
        BombExplosionAnimation();
    } else if (currentHealth <= 0) {
        // Die sets isDeath before the event goes out, so listeners already find him dead.
        Die(attackType);
        KilledEvent().Raise(*this, attackType, fromPlayer);
        if (IsBot() && attackType == AttackType::Gun && fromPlayer)
            CountGunKill();
    } else if (IsBot()) {
        // Without the test of isKnockedOver a second bump would start another KnockOver beside the
        // one that is running.
        if (attackType == AttackType::Car && !isKnockedOver && CanBeThrown())
            lying = StartRoutine(KnockOver());
        if (attackType == AttackType::MMA && Player::Instance)
            HitBack(Player::Instance->Object());
    }
    if (attackType == AttackType::Gun)
        OnHitByBullet.Raise();
    OnHitEvent.Raise();
}

// Needs a brain; TakeDamage calls it for bots only. The change to a boxer comes first, so that a
// pedestrian passes the second test in the same call and gets his enemy at once.
void Health::HitBack(SceneObject& attacker)
{
    if (brain->botType == PlayerAI::BotTypeEnum::Pedestrian)
        brain->ChangeBotType(PlayerAI::BotTypeEnum::Boxer);
    // One who guards a place has none once the player has left it, and would let himself be beaten from outside.
    if (brain->botType == PlayerAI::BotTypeEnum::Boxer && !brain->enemyTarget)
        brain->SetEnemyTarget(&attacker);
}

// Isn't guarded against a second call itself: TakeDamage turns away the dead, and GetUp is stopped
// here before it could reach this again.
void Health::Die(AttackType cause)
{
    isDeath = true;
    StopRoutines(); // A body that was about to stand up stays down.
    OnDeadEvent.Raise();
    if (auto* interaction = Object().GetComponent<PlayerInteraction>())
        interaction->OnPlayerImmobilized.Raise();
    if (IsBot()) {
        // These causes make him limp at once, so that SweepOffFeet can act on him straight away. A
        // fighter who is shot keeps his animator instead, and FallDead plays his death.
        const bool isThrown = cause == AttackType::Rockets || cause == AttackType::Exploded || cause == AttackType::Car;
        // A fighter goes down by his own clip first.
        if (isThrown || !Object().GetComponent<MMAModule>())
            NPCDie();
        else
            StopWalking();
        DropMoney();
    }
    StartRoutine(FallDead());
}

// Limbs start at one metre a second upwards. FallDead finds isLimp set later and leaves their
// flight alone.
void Health::NPCDie()
{
    StopWalking();
    Enable(animator, false);
    Enable(agent, false);
    SetRagdoll(true, Vector3::Up());
}

// Works only on a body that is already limp, so NPCDie or the like must come first. At 10 metres a
// second the hips get 11.5 ahead and 2.5 up; a head 0.5 metres above them gets 9.5 ahead, and feet
// 0.9 below get 15.1. From 18 metres a second on, the lift stays at 4.5.
void Health::SweepOffFeet(Vector3 velocity)
{
    constexpr float lift = 0.25f;  // Of the speed.
    constexpr float ahead = 1.15f; // At the hips.
    constexpr float topple = 4;    // Metres a second less for each metre above them.
    constexpr float flail = 1.5f;  // Metres a second.
    if (!isLimp || !ragdollMainRigidbody)
        return;
    const Vector3 flight = velocity * ahead + Vector3::Up() * std::min(velocity.Length() * lift, HighestLift);
    for (const Ref<RigidBody>& limb : ragdollBodies) {
        if (!limb)
            continue;
        const float height = limb->Object().Position().y - ragdollMainRigidbody->Position().y;
        limb->SetVelocity(flight - velocity.Normalized() * (height * topple) + Random::OnUnitSphere() * flail);
    }
}

void Health::StopWalking()
{
    if (agent && agent->IsActiveAndEnabled())
        agent->SetStopped(true);
    if (auto* capsule = Object().GetComponent<CapsuleCollider>())
        capsule->SetTrigger(true);
    SetStanding(false);
}

// A body that lies has no capsule to stand on: nothing may let it sink into the ground.
void Health::SetStanding(bool standing)
{
    // A bot never gets the controller, standing or not: his agent moves him.
    if (auto* controller = Object().GetComponent<CharacterController>())
        controller->SetEnabled(standing && !IsBot());
    if (auto* body = Object().GetComponent<RigidBody>())
        body->SetKinematic(!standing);
}

// The exchange sets the flag and tells whether it was set before, so a second call does nothing.
void Health::Death()
{
    if (std::exchange(isDeath, true))
        return;
    StopRoutines();
    StartRoutine(FallDead());
}

Routine Health::FallDead()
{
    // Runs beside this routine. It must not wait its turn, for it is what asks the player to leave
    // the vehicle, and the wait below ends only when he is out.
    if (player && player->isPlayer)
        StartRoutine(ReturnToLevel());
    ResetAnimator();
    const Ref<PlayerInteraction> seating = Object().GetComponent<PlayerInteraction>();
    if (seating && seating->IsThePlayer() && seating->inVehicle()) {
        // He is found in his seat, and drops as soon as he is out of it.
        co_await Until([seating] { return !seating->inVehicle(); });
    } else {
        if (animator) {
            animator->CrossFade(Locomotion, 0);
            animator->SetInteger("Death", Random::Range(0, 4));
        }
        if (agent)
            agent->speed = 0;
        co_await Seconds(FallSeconds);
    }
    Enable(animator, false);
    Enable(agent, false);
    SetStanding(false);
    Enable(Ref<CapsuleCollider>(Object().GetComponent<CapsuleCollider>()), false);
    // A body that NPCDie made limp is flying by now; going limp again would set its limbs to zero
    // velocity in mid-air.
    if (!isLimp)
        SetRagdoll(true);
}

// Clears what walking, aiming and fighting left behind, so that nothing competes with the death
// clip. -1 in Kick and Punch means no blow, as in MMAModule.
void Health::ResetAnimator()
{
    if (!animator)
        return;
    animator->ResetTrigger("Guard");
    animator->SetLayerWeight(0, 1);
    animator->SetLayerWeight(1, 0);
    animator->SetLayerWeight(2, 0);
    animator->ResetTrigger("FearfulWalk");
    animator->ResetTrigger("FearfulRunning");
    animator->SetFloat("MotionSpeed", 0);
    animator->SetBool("Grounded", true);
    animator->SetInteger("Kick", -1);
    animator->SetInteger("Punch", -1);
}

// The level ends three seconds after death: two until he leaves the vehicle and one more. FallDead
// has checked player, so it is not tested here.
Routine Health::ReturnToLevel()
{
    co_await Seconds(2);
    if (player->playerInteraction)
        player->playerInteraction->InstantExitVehicle();
    co_await Seconds(1);
    if (GameManager::Ins)
        GameManager::Ins->LoseOrBeginAgain();
}

Routine Health::KnockOver()
{
    Collapse(Vector3::Up());
    Achievements::IncreaseAchievement("carmageddon", 1);
    DropMoney();
    OnKnockedOverEvent.Raise();
    // Collapse gives the limbs just one metre a second, which is already below the limit of 2.
    // Without the three seconds he would count as at rest at once and get up before he had fallen.
    co_await ComeToRest(3, 2);
    co_await GetUp();
}

void Health::BombExplosionAnimation()
{
    if (!CanBeThrown())
        return;
    // Ends whatever way of lying or getting up was under way, or two routines would move the same
    // body.
    lying.Stop();
    lying = StartRoutine(Eject());
}

Routine Health::Eject()
{
    constexpr float aboveCar = 2; // Metres.
    if (auto* interaction = Object().GetComponent<PlayerInteraction>()) {
        // Must come before the exit, while myVehicle still names the vehicle.
        if (interaction->myVehicle())
            Object().SetPosition(interaction->myVehicle()->Object().Position() + Vector3::Up() * aboveCar);
        interaction->InstantExitVehicle();
    }
    co_await BeFlung(OnTheBelly, {});
    // Aside as well, or he would come down on the wreck.
    const Vector3 aside = Object().Right() * -EjectedAside;
    for (const Ref<RigidBody>& limb : ragdollBodies) {
        if (!limb)
            continue;
        // Drawn anew for each limb, so the body spreads and turns in the air. The 3 metres a
        // second aside are common to them all.
        limb->SetVelocity(aside + Vector3::Up() * Random::Range(10.0f, 15.0f));
        // The range is in radians a second: 5 to 20 become about 286 to 1146 degrees.
        limb->SetAngularVelocity(Vector3::Up() * (Random::Range(5.0f, 20.0f) * RadiansToDegrees));
    }
    co_await ComeToRest(2, 2);
    co_await GetUp();
}

// A car leads to Tumble, any other type to Plummet. The dead and the handcuffed stay as they are.
void Health::FallFromVehicle(VehicleType vehicleType, Vector3 currentVehicleVelocity)
{
    if (!CanBeThrown())
        return;
    lying.Stop();
    lying = StartRoutine(
        vehicleType == VehicleType::Car ? Tumble(currentVehicleVelocity) : Plummet(currentVehicleVelocity));
}

Routine Health::Tumble(Vector3 velocity)
{
    if (animator)
        animator->SetTrigger("FallFromVehicle");
    Object().SetPosition(Object().Position() + Vector3::Up() * LeapHeight);
    co_await BeFlung(OnTheBelly, velocity);
    co_await ComeToRest(2.5f, 1);
    co_await GetUp();
}

// He is limp for a moment only and then falls as a standing character, with animator and control
// back. That is why GetUp has no part here: the landing decides what becomes of him.
Routine Health::Plummet(Vector3 velocity)
{
    if (animator)
        animator->SetBool("FreeFall", true);
    co_await BeFlung("InAir", velocity);
    co_await Seconds(0.17);
    SetRagdoll(false);
    Enable(animator, true);
    RegainControl();
    // Set last, so that what he touches while still limp does not count as the landing.
    waitingForFallDamage = true;
}

// Contacts come all the time; the exchange lets just the first one after a fall hurt. The 100
// points kill anyone who has the default maxHealth, while a character with 150 left keeps 50.
void Health::Land()
{
    constexpr float fallDamage = 100;
    if (std::exchange(waitingForFallDamage, false))
        TakeDamage(fallDamage, AttackType::Plane, {}, false);
}

// The common way down. The animator and capsule go off before the limbs are handed to physics, and
// RegainControl later gives back what is taken here.
void Health::Collapse(Vector3 velocity)
{
    isKnockedOver = true;
    SetStanding(false);
    if (player)
        Enable(player->thirdPersonController, false);
    FallingDown();
    Enable(agent, false);
    if (animator) { // Or he would get up still aiming.
        animator->SetLayerWeight(1, 0);
        animator->SetLayerWeight(2, 0);
    }
    SetRagdoll(true, velocity);
}

// He goes limp in the first pose of this state, not in that of the seat which he has left.
Routine Health::BeFlung(const char* pose, Vector3 velocity)
{
    // Set before the wait, so that he counts as unconscious during this frame too, and OnEnabled
    // can take over if he is switched off in it.
    isKnockedOver = true;
    SetStanding(false);
    if (animator)
        animator->CrossFade(pose, 0);
    // The pose needs the rest of the frame to reach the limbs; Collapse then switches the animator
    // off.
    co_await EndOfFrame();
    Collapse(velocity);
}

// Waits the least time, then until the limbs are slower than the given speed, but no more than
// LongestTumble longer. After KnockOver that is 3 to 9 seconds, so a body that keeps sliding gets
// up too.
Routine Health::ComeToRest(float leastSeconds, float speed)
{
    co_await Seconds(leastSeconds);
    const double latest = Clock::Time() + LongestTumble;
    while (!IsRagdollAtRest(speed) && Clock::Time() < latest)
        co_await NextFrame();
}

Routine Health::GetUp()
{
    if (currentHealth <= 0) // Only a blast throws somebody who has none left.
        co_return Die(AttackType::CarExploded);
    StandUp();
    Enable(Ref<CapsuleCollider>(Object().GetComponent<CapsuleCollider>()), true);
    // isKnockedOver stays set and control stays off while the clip plays, so he cannot walk or
    // fight half risen.
    co_await Seconds(StandUpSeconds);
    RegainControl();
}

// Undoes Collapse. The third-person controller returns to the player alone; the agent is switched
// on before it is told to go.
void Health::RegainControl()
{
    isKnockedOver = false;
    SetStanding(true);
    Enable(Ref<CapsuleCollider>(Object().GetComponent<CapsuleCollider>()), true);
    if (player)
        Enable(player->thirdPersonController, !IsBot());
    Enable(agent, true);
    if (agent)
        agent->SetStopped(false);
}

void Health::StandUp()
{
    if (ragdollMainRigidbody) {
        // The limp body has left its object behind. Moving the object to the body would drag the
        // hips along, so their place is noted first and put back afterwards.
        const Vector3 hips = ragdollMainRigidbody->Position();
        Object().SetPosition(PlaceToStandUp(hips));
        ragdollMainRigidbody->SetPosition(hips);
    }
    SetRagdoll(false);
    Enable(animator, true);
    if (!animator)
        return;
    // He may have gone limp before the trigger was used up, and it would then make him fall again
    // on rising.
    animator->ResetTrigger("FallFromVehicle");
    animator->Play(OnTheBelly);
}

// The nearest place from which he can walk away: not behind a wall, nor between the shovel and the cab of a machine.
// The player stays on a house, from which he can drop, and in the river, or nobody could lose to it.
Vector3 Health::PlaceToStandUp(Vector3 hips) const
{
    constexpr float highestBank = 1.3f; // Metres. Little lower, the river ends his job.
    constexpr float highestWall = 4;
    // Looks up to 3 metres down for ground and ignores triggers. If it finds none, the object's
    // own height serves.
    const auto groundBelow = [&](Vector3 place) {
        const auto ground =
            Physics::Raycast(place, -Vector3::Up(), 3, LayerMask::Of({Layers::Default}), Triggers::Ignore);
        return ground ? ground->point : WithY(place, Object().Position().y);
    };
    const Vector3 here = groundBelow(hips);
    // A blast began with him in the air, where a low roof may be nearer than the street.
    const auto free = Engine::NavigationMesh::PlaceWithinReach(groundBelow(Object().Position()), hips);
    if (!free)
        return here;
    const Vector3 there = groundBelow(*free + Vector3::Up());
    const float rise = there.y - here.y;
    // A bot always takes the free place. The player does so only if it lies less than 1.3 metres
    // above or 4 below him: from a roof 6 metres up he stays there, while a bot is set down in the
    // street.
    return IsBot() || (rise < highestBank && rise > -highestWall) ? there : here;
}

// The limbs of one who stands are no bodies at all: a crowd has hundreds.
void Health::SetRagdoll(bool on, Vector3 velocity)
{
    isLimp = on;
    for (std::size_t i = 0; i < ragdollBodies.size(); i++) {
        RigidBody* body = ragdollBodies[i].Get();
        if (!body)
            continue;
        // Physics must own the limb before it is given a velocity. The hips are left out of the
        // restoring below, because StandUp has just placed them.
        body->SetKinematic(!on);
        body->SetEnabled(on);
        if (on)
            body->SetVelocity(velocity);
        else if (ragdollMainRigidbody != &body->Object()) // Joints give a little, and no clip puts them back.
            body->Object().SetLocalPosition(ragdollPlaces[i]);
    }
    for (const Ref<Collider>& collider : ragdollColliders)
        Enable(collider, on);
}

// Lost limbs count as resting, and so does a body without any: such a character waits just the
// least time in ComeToRest.
bool Health::IsRagdollAtRest(float speed) const
{
    return std::all_of(ragdollBodies.begin(), ragdollBodies.end(),
        [&](const Ref<RigidBody>& body) { return !body || body->Velocity().Length() < speed; });
}

void Health::DropMoney()
{
    // Marked before the roll, so one who is knocked over and yields nothing yields nothing at his
    // death either.
    if (std::exchange(droppedMoney, true))
        return;
    const bool isVehicleTitle = MultiProjectTypeConfig::ItsVehicleTitle();
    // The second bound includes the first. Normally that makes 65 in 100 money, 15 a diamond and
    // 20 nothing; in a vehicle title 20, 4 and 76. A roll of 0.7 gives a diamond in the one and
    // nothing in the other.
    const float moneyBelow = isVehicleTitle ? 0.20f : 0.65f;
    const float diamondBelow = isVehicleTitle ? 0.24f : 0.80f;
    const float roll = Random::Value();
    if (roll >= diamondBelow)
        return;
    const SceneObject* loot = Resources::Load<SceneObject>(roll < moneyBelow ? "DroppedMoney" : "DroppedRubin");
    if (loot)
        SpawnFor(*this, *loot, Object().Position() + Vector3{0, 1.5f, 1}, Object().Rotation());
}

void Health::RpcPlayAnimation(const std::string& animation)
{
    if (animator)
        animator->Play(animation);
}

// Switches off only; StandUp and RegainControl switch on again.
void Health::FallingDown()
{
    if (auto* capsule = Object().GetComponent<CapsuleCollider>())
        capsule->SetEnabled(false);
    Enable(animator, false);
}

void Health::OnUpdate()
{
    regenerateHealthDelay -= Clock::FrameTime();
    // Ten lost points take 15 seconds: five of rest, then one point a second. One whose health is
    // gone must not recover, or a blast that should kill him would have lost its effect by the
    // time he reaches GetUp.
    if (regenerateHealth && currentHealth > 0 && regenerateHealthDelay < 0)
        currentHealth = std::min(currentHealth + Clock::FrameTime() * RecoveryPerSecond, maxHealth);
    if (IsUnconscious() && player && player->manageTPController)
        player->manageTPController->LetGoWithSecondHand();
    if (!healthBar)
        return;
    const float share = normalizedCurrentHealth();
    const bool hasBar = !MultiProjectTypeConfig::ItsVehicleTitle() && !IsHandcuffed();
    // Hidden at full health as well as at none. At 30 of 100 the bar shows at 0.3 of its width.
    healthBar->SetActive(hasBar && share > 0 && share < 1 && !IsUnconscious());
    healthBar->SetLocalScale({share, 1, 1});
}

// Lists the settings, the events and the operations that can be called by name. Running state such
// as currentHealth is left out, since OnWake sets it. A new AttackType needs its entry here too.
void DescribeHealth(Engine::Types& types)
{
    types.AddEnumeration<AttackType>("AttackType",
        {{"Minigun", AttackType::Minigun}, {"Rockets", AttackType::Rockets}, {"Exploded", AttackType::Exploded},
            {"Gun", AttackType::Gun}, {"Car", AttackType::Car}, {"Plane", AttackType::Plane}, {"MMA", AttackType::MMA},
            {"CarExploded", AttackType::CarExploded}});
    types.Add<Health>("Health")
        .Base<Component>()
        .Field("OnHitEvent", &Health::OnHitEvent)
        .Field("OnHitByBullet", &Health::OnHitByBullet)
        .Field("OnDeadEvent", &Health::OnDeadEvent)
        .Field("OnKnockedOverEvent", &Health::OnKnockedOverEvent)
        .Field("maxHealth", &Health::maxHealth)
        .Field("regenerateHealth", &Health::regenerateHealth)
        .Field("deathOnStart", &Health::deathOnStart)
        .Field("isMen", &Health::isMen)
        .Field("healthBar", &Health::healthBar)
        .Field("ragdollMainRigidbody", &Health::ragdollMainRigidbody)
        .Operation("Death", &Health::Death)
        .Operation("NPCDie", &Health::NPCDie)
        .Operation("RpcPlayAnimation", &Health::RpcPlayAnimation)
        .Operation("BombExplosionAnimation", &Health::BombExplosionAnimation)
        .Operation("FallingDown", &Health::FallingDown);
}
