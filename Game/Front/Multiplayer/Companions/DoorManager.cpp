/*
 * Opens the door on contact with a character and closes it when he leaves or vanishes. The
 * contacts and the check on each update all end in SetOpen, which fires an animator trigger only
 * when the shown state changes.
 */
#include "Game/Front/Multiplayer/Companions/DoorManager.h"

#include "Engine/Animation/Animator.h"
#include "Engine/Physics/Colliders/Collider.h"
#include "Engine/Types/Types.h"

#include <utility>

namespace {

constexpr float SameSpot = 0.1f; // Metres.

bool IsCharacter(const Collider& collider)
{
    return collider.Object().HasTag("Player");
}

} // namespace

void DoorManager::OnTriggerStay(Collider& other)
{
    if (!IsCharacter(other))
        return;
    // Renewed with each report, so that OnUpdate can compare the visitor with the place where he
    // was last touched.
    visitor = other;
    visitorsPlace = other.Object().Position();
    SetOpen(true);
}

void DoorManager::OnTriggerExit(Collider& other)
{
    if (IsCharacter(other))
        SetOpen(false);
}

// A trigger does not report one whose collider is switched off or destroyed inside it.
void DoorManager::OnUpdate()
{
    if (isShownOpen && HasVisitorVanished())
        SetOpen(false);
}

// A dancer has no collider, but is still there.
bool DoorManager::HasVisitorVanished() const
{
    if (!visitor || !visitor->Object().IsActiveInTree())
        return true;
    // With his collider off he counts as present while he keeps to his spot: 0.05 m away he is
    // still there, 0.3 m away he has gone.
    return !visitor->IsEnabled() && Distance(visitor->Object().Position(), visitorsPlace) > SameSpot;
}

void DoorManager::SetOpen(bool isOpen)
{
    isDoorOpen = isOpen;
    // The exchange stores the new state and yields the old one, so the steady reports of a stay
    // fire one trigger, not one each.
    if (std::exchange(isShownOpen, isOpen) == isOpen || !animator)
        return;
    // A trigger still waiting from the opposite move would otherwise play after this one.
    animator->ResetTrigger(isOpen ? doorCloseTriggerName : doorOpenTriggerName);
    animator->SetTrigger(isOpen ? doorOpenTriggerName : doorCloseTriggerName);
}

void DescribeDoorManager(Engine::Types& types)
{
    types.Add<DoorManager>("DoorManager")
        .Base<Engine::NetworkBehaviour>()
        .Field("animator", &DoorManager::animator)
        .Field("doorOpenTriggerName", &DoorManager::doorOpenTriggerName)
        .Field("doorCloseTriggerName", &DoorManager::doorCloseTriggerName);
}
