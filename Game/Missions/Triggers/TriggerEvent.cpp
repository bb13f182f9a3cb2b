/*
 * Filters colliders by layer, and on entry also by the player's presence in a vehicle if asked,
 * then raises the matching event. It keeps no memory of visits, so each entry that passes raises
 * the events again.
 */
#include "Game/Missions/Triggers/TriggerEvent.h"

#include "Engine/Physics/Colliders/Collider.h"
#include "Engine/Types/Types.h"
#include "Game/Missions/Triggers/TriggerGame.h"

void TriggerEvent::OnTriggerEnter(Collider& other)
{
    if (!layerMask.Has(other.Layer()) || (checkIfPlayerInVehicle && !TriggerGame::IsPlayerInVehicle(other.Object())))
        return;
    EnterEvent.Raise();
    // Each accepted entry schedules its own delayed event; leaving before then does not cancel it.
    CallLater(&TriggerEvent::RaiseDelayed, eventDelay);
}

void TriggerEvent::OnTriggerExit(Collider& other)
{
    if (layerMask.Has(other.Layer()))
        ExitEvent.Raise();
}

void DescribeTriggerEvent(Engine::Types& types)
{
    types.Add<TriggerEvent>("TriggerEvent")
        .Base<Component>()
        .Field("EnterEvent", &TriggerEvent::EnterEvent)
        .Field("EnterEventWithDelay", &TriggerEvent::EnterEventWithDelay)
        .Field("ExitEvent", &TriggerEvent::ExitEvent)
        .Field("eventDelay", &TriggerEvent::eventDelay)
        .Field("layerMask", &TriggerEvent::layerMask)
        .Field("checkIfPlayerInVehicle", &TriggerEvent::checkIfPlayerInVehicle);
}
