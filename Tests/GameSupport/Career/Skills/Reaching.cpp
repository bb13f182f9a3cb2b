/*
 * Looks each frame for a vehicle other than his own within 3 metres of the goal and boards it, and
 * goes to the goal himself when there is none.
 */
#include "Career/Skills/Reaching.h"

#include "Career/Me.h"
#include "Engine/Objects/Scene.h"
#include "Game/Town/Vehicles/Seats/VehicleSync.h"

void Reaching::Work(Vector3 goal)
{
    constexpr float samePlace = 3; // Metres that a car drives while the arrow rests.
    for (const VehicleSync* car : Scenes::FindAll<VehicleSync>()) {
        if (car != Me::Car() && Distance(car->Object().Position(), goal) < samePlace) {
            Board(car->Object());
            return;
        }
    }
    pilot.GoTo(goal, Me::Car() ? 2 : 0.5f);
}
