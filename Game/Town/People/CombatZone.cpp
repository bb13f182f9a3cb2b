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
    Listen(PlayerInteraction::PlayerInOutVehicleEvent(), [this](bool) {
        isPlayerInside = false;
        if (CurrentZone == this)
            Release();
    });
}

bool CombatZone::AllGuardsKnockedOver() const
{
    return std::ranges::all_of(guards, IsDown);
}

bool CombatZone::IsGuardNearPlayer() const
{
    constexpr float near = 5; // Metres.
    const Ref<Player>& player = Player::Instance;
    if (!player || player->healthModule->isDeath || PlayerInteraction::PlayerInVehicle())
        return false;
    return std::ranges::any_of(guards, [&](const Ref<PlayerAI>& guard) {
        return !IsDown(guard) && Distance(guard->Object().Position(), player->Object().Position()) < near;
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
    CurrentZone = this;
    SetTarget(&player);
}

void CombatZone::Release()
{
    if (CurrentZone == this)
        CurrentZone = nullptr;
    SetTarget(nullptr);
}

void CombatZone::OnTriggerStay(Collider& other)
{
    if (!IsPlayer(other))
        return;
    isPlayerInside = hasBegun = true;
    if (CurrentZone != this)
        Engage(other.Object());
    CheckCleared();
}

void CombatZone::OnTriggerExit(Collider& other)
{
    if (IsPlayer(other))
        isPlayerInside = false;
}

void CombatZone::OnDisabled()
{
    isPlayerInside = hasBegun = false;
    Release();
}

void CombatZone::OnUpdate()
{
    // Who steps back from a blow has not left the fight, and who comes back finds it where it has stopped.
    if (hasBegun && !isPlayerInside) {
        const bool isNear = IsGuardNearPlayer();
        if (isNear && CurrentZone != this)
            Engage(Player::Instance->Object());
        else if (!isNear && CurrentZone == this)
            Release();
    }
    CheckCleared();
}

void CombatZone::CheckCleared()
{
    if (cleaned || Clock::RealTime() < checkInterval)
        return;
    constexpr double secondsBetweenChecks = 0.5;
    checkInterval = Clock::RealTime() + secondsBetweenChecks;
    if (!AllGuardsKnockedOver()) {
        if (CurrentZone == this && Player::Instance)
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
