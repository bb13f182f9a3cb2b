/*
 * Finds the suspect through the mission's path, boards the car that he sits in, and otherwise
 * walks up to him and takes the offer.
 */
#include "Career/Skills/Arresting.h"

#include "Game/Missions/Hints/MissionPath.h"
#include "Game/Town/Shell/Character/PlayerInteraction.h"
#include "Game/Town/Vehicles/Seats/VehicleSync.h"

const PlayerInteraction* Arresting::Suspect()
{
    const auto* path = Mission().GetComponent<MissionPath>();
    return path && path->missionTarget ? path->missionTarget->GetComponent<PlayerInteraction>() : nullptr;
}

void Arresting::Work(Vector3 goal)
{
    // Suspect may be null, so Work relies on Choose having found one.
    if (const Ref<VehicleSync>& car = Suspect()->myVehicle())
        Board(car->Object());
    else if (pilot.GetOut() && pilot.GoTo(goal, 1.5f))
        hands.TapIfOffered(Key::H);
}
