/*
 * Answers where the scripted player is and how fast he drives, taking his machine or car in place
 * of his own body while he sits in one.
 */
#include "Career/Me.h"

#include "Engine/Physics/RigidBody.h"
#include "Game/Town/Shell/Character/Player.h"
#include "Game/Town/Shell/Character/PlayerInteraction.h"
#include "Game/Town/Vehicles/Machines/VehicleDriver.h"
#include "Game/Town/Vehicles/Seats/VehicleSync.h"

namespace Me {

VehicleDriver* Machine()
{
    return Player::Instance->playerInteraction->myVehicleDriver();
}

VehicleSync* Car()
{
    return Player::Instance->playerInteraction->myVehicle();
}

SceneObject& Body()
{
    if (Machine())
        return Machine()->Object();
    return Car() ? Car()->Object() : Player::Instance->Object();
}

float WayTo(Vector3 place)
{
    // Flat leaves out the difference in height.
    return (place - Body().Position()).Flat().Length();
}

float Speed()
{
    // Negative when rolling backwards; sideways sliding does not count.
    return Machine() || Car() ? Dot(Body().GetComponent<RigidBody>()->Velocity(), Body().Forward()) : 0;
}

} // namespace Me
