/*
 * Sets a group of guards on the player while he is in the zone, and reports once they are all
 * down. Trigger calls only record the visitor; OnUpdate turns that into the guards' enemy, so a
 * player just outside can still be followed. CurrentZone names the zone that has an enemy, and it
 * is released only by the zone that holds it. The same update checks now and then whether the zone
 * is cleared and, during a fight, drives pedestrians away.
 */
#include "Game/Town/People/CombatZone.h"

#include "Engine/Physics/Colliders/Collider.h"
#include "Engine/Physics/Physics.h"
#include "Engine/Types/Types.h"
#include "Game/Base/GameLayers.h"
#include "Game/Town/People/PlayerAI.h"
#include "Game/Town/Shell/Character/Health.h"
#include "Game/Town/Shell/Character/Player.h"
#include "Game/Town/Shell/Character/PlayerInteraction.h"
#include "Game/Town/Vehicles/Machines/VehicleDriver.h"

#include <algorithm>

namespace {

bool IsDown(const Ref<PlayerAI>& guard)
{
    // A guard that no longer exists counts as beaten, or the zone could never be cleared.
    if (!guard)
        return true;
    const auto* health = guard->Object().GetComponent<Health>();
    const auto* interaction = guard->Object().GetComponent<PlayerInteraction>();
    return (health && health->isDeath) || (interaction && interaction->isHandcuffed);
}

} // namespace

void CombatZone::OnWake()
{
    for (PlayerAI* guard : Object().GetComponentsInChildren<PlayerAI>(true))
        guards.emplace_back(guard);
    // Boarding switches his collider off, and no trigger sees such a one leave. The next step meets his car.
    Listen(PlayerInteraction::PlayerInOutVehicleEvent(), [this](bool) { visitor = nullptr; });
}

bool CombatZone::AllGuardsKnockedOver() const
{
    // Also true for a zone without guards, which therefore reports itself cleared at its first
    // check.
    return std::ranges::all_of(guards, IsDown);
}

bool CombatZone::IsGuardNearPlayer() const
{
    constexpr float near = 5; // Metres.
    const Ref<Player>& player = Player::Instance;
    // A player who is dead or in a vehicle is not followed beyond the zone.
    if (!player || player->healthModule->isDeath || PlayerInteraction::PlayerInVehicle())
        return false;
    return std::ranges::any_of(guards, [&](const Ref<PlayerAI>& guard) {
        return !IsDown(guard) && Distance(guard->Object().Position(), player->Object().Position()) < near;
    });
}

bool CombatZone::IsPlayer(const Collider& other) const
{
    // A driver does not count, even if his own collider still touches the zone.
    return layerMask.Has(other.Object().Layer()) && Player::IsPlayer(other.Object())
        && !VehicleDriver::CurrentVehicleDriver();
}

void CombatZone::OnTriggerStay(Collider& other)
{
    // Set on every step rather than on entry, so the visitor is found again after the vehicle
    // event has cleared him inside the zone.
    if (IsPlayer(other))
        visitor = other.Object();
}

void CombatZone::OnTriggerExit(Collider& other)
{
    if (visitor == &other.Object())
        visitor = nullptr;
}

void CombatZone::OnDisabled()
{
    visitor = nullptr;
    // Must be forgotten too, or a zone enabled again would follow a player who has not entered it
    // since.
    hasBegun = false;
    SetEnemy(nullptr);
}

void CombatZone::OnUpdate()
{
    // Who steps back from a blow has not left the fight, and who comes back finds it where it has stopped.
    hasBegun = hasBegun || visitor;
    // Outside the zone a standing guard must be nearer than 5 metres: at 3 the fight goes on, at 6
    // the enemy is dropped, and back at 4 it resumes without entering.
    const bool isFollowed = !visitor && hasBegun && IsGuardNearPlayer();
    SetEnemy(isFollowed ? &Player::Instance->Object() : visitor.Get());
    CheckCleared();
}

void CombatZone::SetEnemy(SceneObject* value)
{
    // Stands before the early return, so a zone with an unchanged enemy claims CurrentZone again
    // in every frame.
    if (value)
        CurrentZone = this;
    else if (CurrentZone == this)
        CurrentZone = nullptr;
    // The guards hear only of changes, not of the same enemy in each frame.
    if (enemy == value)
        return;
    enemy = value;
    for (const Ref<PlayerAI>& guard : guards) {
        if (guard)
            guard->SetEnemyTarget(value);
    }
}

void CombatZone::CheckCleared()
{
    if (cleaned || Clock::RealTime() < checkInterval)
        return;
    constexpr double secondsBetweenChecks = 0.5;
    // Despite its name checkInterval holds the time of the next check: one made at 10.0 sets it to
    // 10.5.
    checkInterval = Clock::RealTime() + secondsBetweenChecks;
    if (!AllGuardsKnockedOver()) {
        if (CurrentZone == this && Player::Instance)
            ScareBystanders();
        return;
    }
    // Set before the event is raised, so a listener that leads back here does not raise it again.
    cleaned = true;
    OnCombatZoneCleaned.Raise();
}

// One who is hit by mistake would join the fight.
void CombatZone::ScareBystanders() const
{
    constexpr float reach = 12; // Metres.
    const Vector3 middle = Player::Instance->Object().Position();
    for (const Collider* body :
        Physics::OverlapSphere(middle, reach, LayerMask::Of({GameLayers::Bot}), Triggers::Ignore)) {
        auto* brain = body->Object().GetComponent<PlayerAI>();
        // The reach is measured from the player, not from the zone. Those already fleeing from
        // there are left alone, since this runs again every half second.
        if (brain && brain->botType == PlayerAI::BotTypeEnum::Pedestrian && !brain->IsFleeingFrom(middle))
            brain->FleeFrom(middle);
    }
}

void DescribeCombatZone(Engine::Types& types)
{
    types.Add<CombatZone>("CombatZone")
        .Base<Component>()
        .Field("OnCombatZoneCleaned", &CombatZone::OnCombatZoneCleaned)
        .Field("layerMask", &CombatZone::layerMask)
        .Operation("FreeGuards", &CombatZone::FreeGuards);
}
