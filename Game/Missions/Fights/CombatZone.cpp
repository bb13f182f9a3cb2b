/*
 * Sets the guards of a volume on the player when he enters, calls them off when he leaves, and
 * raises one event when none of them can fight on. OnUpdate and OnTriggerStay both ask whether the
 * zone is cleared, and share nextCheck, so the guards are looked through at most every half
 * second. Once cleaned is set the question is closed, even if guards join later.
 */
#include "Game/Missions/Fights/CombatZone.h"

#include "Engine/Physics/Colliders/Collider.h"
#include "Engine/Types/Types.h"
#include "Game/People/PlayerAI.h"
#include "Game/Shell/Character/Health.h"
#include "Game/Shell/Character/Player.h"
#include "Game/Shell/Character/PlayerInteraction.h"

#include <algorithm>

void CombatZone::OnWake()
{
    for (PlayerAI* guard : Object().GetComponentsInChildren<PlayerAI>(true))
        guards.emplace_back(guard);
}

bool CombatZone::AllGuardsKnockedOver() const
{
    // An empty list passes, so after FreeGuards the next check clears the zone. A guard that is
    // gone counts as beaten.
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
    return layerMask.Has(other.Object().Layer()) && Player::IsPlayer(other.Object());
}

void CombatZone::SetTarget(SceneObject* target)
{
    for (const Ref<PlayerAI>& guard : guards) {
        if (guard)
            guard->SetEnemyTarget(target);
    }
}

void CombatZone::OnTriggerEnter(Collider& other)
{
    if (!IsPlayer(other))
        return;
    CurrentZone = this;
    SetTarget(&other.Object());
}

void CombatZone::OnTriggerStay(Collider& other)
{
    if (!IsPlayer(other))
        return;
    // Set again on each stay: where zones overlap, leaving one empties CurrentZone, and the one he
    // still stands in takes it back.
    CurrentZone = this;
    CheckCleared();
}

void CombatZone::OnTriggerExit(Collider& other)
{
    if (!IsPlayer(other))
        return;
    CurrentZone = nullptr;
    SetTarget(nullptr);
}

void CombatZone::OnDisabled()
{
    // Another zone may be the current one by now, and it keeps its place.
    if (CurrentZone == this)
        CurrentZone = nullptr;
    SetTarget(nullptr);
}

void CombatZone::OnUpdate()
{
    CheckCleared();
}

void CombatZone::CheckCleared()
{
    if (cleaned || Clock::RealTime() < nextCheck)
        return;
    nextCheck = Clock::RealTime() + 0.5;
    if (!AllGuardsKnockedOver())
        return;
    // Set before the event, so that a listener that leads back here cannot raise it twice.
    cleaned = true;
    OnCombatZoneCleaned.Raise();
}

void DescribeCombatZone(Engine::Types& types)
{
    types.Add<CombatZone>("CombatZone")
        .Base<Component>()
        .Field("OnCombatZoneCleaned", &CombatZone::OnCombatZoneCleaned)
        .Field("layerMask", &CombatZone::layerMask)
        .Operation("FreeGuards", &CombatZone::FreeGuards);
}
