/*
 * Keeps a door open while a collider tagged Player is in its trigger. OnTriggerStay repeats the
 * request, but SetOpen passes only changes on to the animator. The visitor is remembered so that
 * OnUpdate can close the door when his collider is gone or inactive.
 */
#include "Game/Multiplayer/Companions/DoorManager.h"

#include "Engine/Animation/Animator.h"
#include "Engine/Physics/Colliders/Collider.h"
#include "Engine/Types/Types.h"

#include <utility>

namespace {

bool IsCharacter(const Collider& collider)
{
    return collider.Object().HasTag("Player");
}

} // namespace

void DoorManager::OnTriggerStay(Collider& other)
{
    if (!IsCharacter(other))
        return;
    visitor = other;
    SetOpen(true);
}

void DoorManager::OnTriggerExit(Collider& other)
{
    // Nobody counts those inside: when one of two leaves, the door is told to close, and the
    // other's next stay opens it again.
    if (IsCharacter(other))
        SetOpen(false);
}

// A trigger does not report one whose collider is switched off or destroyed inside it.
void DoorManager::OnUpdate()
{
    if (isShownOpen && !(visitor && visitor->IsActiveAndEnabled()))
        SetOpen(false);
}

void DoorManager::SetOpen(bool isOpen)
{
    isDoorOpen = isOpen;
    if (std::exchange(isShownOpen, isOpen) == isOpen || !animator)
        return;
    // The opposite trigger may still be waiting in the animator and would otherwise move the door
    // back after this one.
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
