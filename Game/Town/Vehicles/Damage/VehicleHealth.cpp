/*
 * Wears a car down by damage and by bullets, and blows it up when either has gone too far. Blows
 * come in through TakeDamage, OnUpdate turns the remaining health into smoke, and DestroyVehicle
 * hurts the occupants before DestroyVehicleAt swaps the car for its remains. They share
 * isDestroyed, which makes TakeDamage ignore whatever comes after the end.
 */
#include "Game/Town/Vehicles/Damage/VehicleHealth.h"

#include "Engine/Types/Types.h"
#include "Game/Base/Economy/Achievements/Achievements.h"
#include "Game/Base/Economy/Amounts.h"
#include "Game/Base/Sounds.h"
#include "Game/Base/Switching.h"
#include "Game/Town/Shell/Character/Health.h"
#include "Game/Town/Shell/Character/PlayerInteraction.h"
#include "Game/Town/Shell/Placement/Spawn.h"
#include "Game/Town/Vehicles/Seats/VehicleSync.h"

namespace {

constexpr int FullHealth = 100;
// With the pause below this makes 10 points a second: from 40 back to 100 takes about 6 seconds.
constexpr int RecoveryEachTime = 2;
constexpr float RecoverEvery = 0.2f; // Seconds.
constexpr float HornChance = 0.01f;
constexpr float OccupantDamage = 100;

} // namespace

void VehicleHealth::TakeDamage(int amount, bool fromPlayer, bool bullet)
{
    if (isDestroyed)
        return;
    currentHealth = Amounts::Difference(currentHealth, amount);
    // The first damage starts a repeating call, and the check keeps later blows from starting a
    // second one, which would double the pace. One step is also taken at once, so a blow that
    // leaves 90 ends at 92.
    if (shouldRegenerateHealth && !IsCallPending(&VehicleHealth::Regenerate)) {
        Regenerate();
        CallLater(&VehicleHealth::Regenerate, RecoverEvery, RecoverEvery);
    }
    SoundHit(bullet);
    // A bullet adds 1, any other blow 0.
    bulletsHit += bullet;
    if (currentHealth <= 0 && fromPlayer)
        Achievements::IncreaseAchievement("destructor", 1);
    // Bullets count apart from health: with bulletsToDestroy at 20 the 21st ends the car, however
    // healthy it is.
    if (currentHealth <= 0 || bulletsHit > bulletsToDestroy)
        DestroyVehicle();
}

void VehicleHealth::Repair()
{
    // Both counts must go back together, or a car with full health could still fall to the next
    // bullet.
    currentHealth = FullHealth;
    bulletsHit = 0;
}

void VehicleHealth::SoundHit(bool bullet)
{
    const double now = Clock::Time();
    if (now > hornInterval && Random::Value() < HornChance) {
        hornInterval = now + 0.5;
        PlaySound("car_horn", &Object());
    }
    if (now > audioInterval) {
        audioInterval = now + 0.3;
        PlaySound("car_hit", &Object());
        PlaySound("default_hit", &Object());
    }
    // Outside the pause above, so that no bullet goes unheard.
    if (bullet)
        PlaySound("default_hit", &Object());
}

void VehicleHealth::Regenerate()
{
    // A car at 0 or below gains nothing, so regeneration cannot lift it back before TakeDamage
    // checks for its end.
    if (currentHealth > 0 && currentHealth < FullHealth)
        currentHealth += RecoveryEachTime;
}

void VehicleHealth::OnUpdate()
{
    // The ranges do not overlap, so at most one smoke shows: 50 gives the first, 30 the second, 10
    // the third, and a dead car none.
    SetActive(engineDemageLevel1, currentHealth > 45 && currentHealth < 65);
    SetActive(engineDemageLevel2, currentHealth > 25 && currentHealth < 45);
    SetActive(engineDemageLevel3, currentHealth > 0 && currentHealth < 25);
}

void VehicleHealth::DestroyVehicle()
{
    // The flag is set before anything else happens, so a second call ends here, even one that the
    // steps below bring about.
    if (std::exchange(isDestroyed, true))
        return;
    if (auto* vehicleSync = Object().GetComponent<VehicleSync>()) {
        vehicleSync->StopRadio();
        for (const VehicleSync::Seat& seat : vehicleSync->seats) {
            // An empty seat yields null here and is skipped, as is an occupant without Health.
            if (auto* health = seat.Player ? seat.Player->Object().GetComponent<Health>() : nullptr)
                health->TakeDamage(OccupantDamage, AttackType::CarExploded, {}, false);
        }
    }
    DestroyVehicleAt(Object().Position(), Object().Rotation());
}

void VehicleHealth::DestroyVehicleAt(Vector3 position, const Quaternion& rotation)
{
    // Set again because this method can also be called directly, without DestroyVehicle.
    isDestroyed = true;
    Object().SetActive(false);
    Object().SetParent(nullptr);
    for (const Ref<SceneObject>& remains : {explosion, wreck}) {
        if (remains)
            SpawnFor(*this, *remains, position, rotation);
    }
    // Raised last, so listeners find the car switched off and its remains already spawned.
    OnVehicleDestroyed.Raise();
}

void DescribeVehicleHealth(Engine::Types& types)
{
    types.Add<VehicleHealth>("VehicleHealth")
        .Base<Component>()
        .Field("OnVehicleDestroyed", &VehicleHealth::OnVehicleDestroyed)
        .Field("currentHealth", &VehicleHealth::currentHealth)
        .Field("shouldRegenerateHealth", &VehicleHealth::shouldRegenerateHealth)
        .Field("bulletsToDestroy", &VehicleHealth::bulletsToDestroy)
        .Field("explosion", &VehicleHealth::explosion)
        .Field("wreck", &VehicleHealth::wreck)
        .Field("engineDemageLevel1", &VehicleHealth::engineDemageLevel1)
        .Field("engineDemageLevel2", &VehicleHealth::engineDemageLevel2)
        .Field("engineDemageLevel3", &VehicleHealth::engineDemageLevel3)
        .Operation("DestroyVehicle", &VehicleHealth::DestroyVehicle);
}
