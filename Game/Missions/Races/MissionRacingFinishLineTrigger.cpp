/*
 * Decides the race by the first valid crossing. A collider has to be on a layer of the mask and
 * belong either to a vehicle with the player inside or to a marked rival; then one of the two
 * events is raised.
 */
#include "Game/Missions/Races/MissionRacingFinishLineTrigger.h"

#include "Engine/Physics/Colliders/Collider.h"
#include "Engine/Types/Types.h"
#include "Game/Missions/Races/MissionRacingVehicle.h"
#include "Game/Missions/Triggers/TriggerGame.h"

void MissionRacingFinishLineTrigger::OnTriggerEnter(Collider& other)
{
    if (triggered || !layerMask.Has(other.Layer()))
        return;
    // Asked first, so a marked car with the player in it counts as his win.
    const bool isPlayer = TriggerGame::IsPlayerInVehicle(other.Object());
    if (!isPlayer && !other.Object().GetComponentInParents<MissionRacingVehicle>())
        return;
    // Set before the event, so that nothing a listener causes can bring a second result.
    triggered = true;
    (isPlayer ? OnPlayerWinEvent : OnPlayerLoseEvent).Raise();
}

void DescribeMissionRacingFinishLineTrigger(Engine::Types& types)
{
    types.Add<MissionRacingFinishLineTrigger>("MissionRacingFinishLineTrigger")
        .Base<Component>()
        .Field("OnPlayerWinEvent", &MissionRacingFinishLineTrigger::OnPlayerWinEvent)
        .Field("OnPlayerLoseEvent", &MissionRacingFinishLineTrigger::OnPlayerLoseEvent)
        .Field("layerMask", &MissionRacingFinishLineTrigger::layerMask);
}
