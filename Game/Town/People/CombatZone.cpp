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

void CombatZone::OnWake()
{
    for (PlayerAI* guard : Object().GetComponentsInChildren<PlayerAI>(true))
        guards.emplace_back(guard);
    // Boarding switches his collider off, and no trigger sees such a one leave.
    Listen(PlayerInteraction::PlayerInOutVehicleEvent(), [this](bool isInVehicle) {
        if (isInVehicle && isPlayerInside)
            Release();
    });
}

bool CombatZone::AllGuardsKnockedOver() const
{
    return std::all_of(guards.begin(), guards.end(), [](const Ref<PlayerAI>& guard) {
        if (!guard)
            return true;
        const auto* health = guard->Object().GetComponent<Health>();
        const auto* interaction = guard->Object().GetComponent<PlayerInteraction>();
        return (health && health->isDeath) || (interaction && interaction->isHandcuffed);
    });
}

bool CombatZone::IsPlayer(const Collider& other) const
{
    return layerMask.Has(other.Object().Layer()) && Player::IsPlayer(other.Object())
        && !VehicleDriver::CurrentVehicleDriver();
}

void CombatZone::SetTarget(SceneObject* target)
{
    for (const Ref<PlayerAI>& guard : guards) {
        if (guard)
            guard->SetEnemyTarget(target);
    }
}

void CombatZone::Engage(SceneObject& player)
{
    isPlayerInside = true;
    CurrentZone = this;
    SetTarget(&player);
}

void CombatZone::Release()
{
    isPlayerInside = false;
    if (CurrentZone == this)
        CurrentZone = nullptr;
    SetTarget(nullptr);
}

void CombatZone::OnTriggerEnter(Collider& other)
{
    if (IsPlayer(other))
        Engage(other.Object());
}

void CombatZone::OnTriggerStay(Collider& other)
{
    if (!IsPlayer(other))
        return;
    if (!isPlayerInside)
        Engage(other.Object());
    CurrentZone = this;
    CheckCleared();
}

void CombatZone::OnTriggerExit(Collider& other)
{
    if (IsPlayer(other))
        Release();
}

void CombatZone::OnUpdate()
{
    CheckCleared();
}

void CombatZone::CheckCleared()
{
    if (cleaned || Clock::RealTime() < checkInterval)
        return;
    constexpr double secondsBetweenChecks = 0.5;
    checkInterval = Clock::RealTime() + secondsBetweenChecks;
    if (!AllGuardsKnockedOver()) {
        if (isPlayerInside && Player::Instance)
            ScareBystanders();
        return;
    }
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
        if (brain && brain->botType == PlayerAI::BotTypeEnum::Pedestrian && !brain->isfearful())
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
