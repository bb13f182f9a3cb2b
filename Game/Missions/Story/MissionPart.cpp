/*
 * Switches the scenery of one step on when it begins and off when it is done. Mission calls both
 * methods, and handles the part's own object itself.
 */
#include "Game/Missions/Story/MissionPart.h"

#include "Engine/Types/Types.h"
#include "Game/Base/Switching.h"
#include "Game/Town/Shell/Placement/MakeRoom.h"

void MissionPart::Activate()
{
    OnActivateMissionPartEvent.Raise();
    SetAllActive(activateGOsWhenMissionPartActivated, true);
    // Comes last, when the objects of the list are already active.
    MakeRoomForPartsOf(Object());
}

void MissionPart::Complete()
{
    // Mission has switched this part's object off by now, so listeners find it inactive.
    OnCompleteMissionPartEvent.Raise();
    SetAllActive(disableGOsWhenMissionPartCompleted, false);
}

void DescribeMissionPart(Engine::Types& types)
{
    types.Add<MissionPart>("MissionPart")
        .Base<Component>()
        .Field("OnActivateMissionPartEvent", &MissionPart::OnActivateMissionPartEvent)
        .Field("OnCompleteMissionPartEvent", &MissionPart::OnCompleteMissionPartEvent)
        .Field("activateGOsWhenMissionPartActivated", &MissionPart::activateGOsWhenMissionPartActivated)
        .Field("disableGOsWhenMissionPartCompleted", &MissionPart::disableGOsWhenMissionPartCompleted)
        .Field("partIndex", &MissionPart::partIndex);
}
