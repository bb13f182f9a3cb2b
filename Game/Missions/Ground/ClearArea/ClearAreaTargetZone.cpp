/*
 * Marks a part as cleared when it enters the trigger, then tells the zone's listeners and after
 * them the controller above.
 */
#include "Game/Missions/Ground/ClearArea/ClearAreaTargetZone.h"

#include "Engine/Physics/Colliders/Collider.h"
#include "Engine/Types/Types.h"
#include "Game/Missions/Ground/ClearArea/ClearAreaController.h"
#include "Game/Missions/Ground/ClearArea/ClearAreaMovingPart.h"

void ClearAreaTargetZone::OnTriggerEnter(Collider& other)
{
    auto* part = triggerLayer.Has(other.Layer()) ? other.Object().GetComponent<ClearAreaMovingPart>() : nullptr;
    // A cleared part can stay active for some seconds and enter again; the flag keeps it from
    // being reported twice.
    if (!part || part->isCleared)
        return;
    part->Clear();
    onPartArrived.Raise(part->Object());
    if (auto* controller = Object().GetComponentInParents<ClearAreaController>(true))
        controller->PartCleared(*part);
}

void DescribeClearAreaTargetZone(Engine::Types& types)
{
    types.Add<ClearAreaTargetZone>("ClearAreaTargetZone")
        .Base<Component>()
        .Field("triggerLayer", &ClearAreaTargetZone::triggerLayer);
}
