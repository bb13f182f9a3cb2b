/*
 * Records the name of this trigger's own object as the mission save when the player enters or
 * leaves. Both events share one check, and without a mission controller nothing is recorded.
 */
#include "Game/Missions/Triggers/TriggerSave.h"

#include "Engine/Physics/Colliders/Collider.h"
#include "Engine/Types/Types.h"
#include "Game/Missions/MissionController.h"
#include "Game/Missions/Triggers/TriggerGame.h"

void TriggerSave::SaveFor(const Collider& other) const
{
    if (MissionController::Ins && layerMask.Has(other.Layer()) && TriggerGame::IsPlayer(other.Object()))
        MissionController::Ins->SetMissionSave(Object().Name());
}

void DescribeTriggerSave(Engine::Types& types)
{
    types.Add<TriggerSave>("TriggerSave").Base<Component>().Field("layerMask", &TriggerSave::layerMask);
}
