/*
 * Seats the player by pinning them to the seat object, switching their animation and setting a
 * flag on both vehicle and player, and undoes the same on exit. The vehicle's flag also gates the
 * pedal queries, so input is ignored while the seat is empty.
 */
#include "Game/Vehicles/Machines/VehicleDriver.h"

#include "Engine/Animation/Animator.h"
#include "Engine/Types/Types.h"
#include "Game/Shell/Character/Player.h"
#include "Game/Shell/Character/PlayerInteraction.h"
#include "Game/Shell/Controls/InputWrapper.h"

void VehicleDriver::DriverEnter(PlayerInteraction& driver)
{
    isDriverInside = driver.player->isInsideVehicle = true;
    driver.PinTo(driverSeat.Get());
    driver.player->animator->Play("EnterVehicle0");
}

void VehicleDriver::DriverExit(PlayerInteraction& driver)
{
    isDriverInside = driver.player->isInsideVehicle = false;
    driver.PinTo(nullptr);
    driver.player->animator->Play("Idle Walk Run Blend");
}

bool VehicleDriver::IsThrottle() const
{
    // Strict here and in IsBraking: an axis of exactly 0 is neither.
    return isDriverInside && InputWrapper::GetAxis("Vertical") > 0;
}

bool VehicleDriver::IsBraking() const
{
    return isDriverInside && InputWrapper::GetAxis("Vertical") < 0;
}

void DescribeVehicleDriver(Engine::Types& types)
{
    types.Add<VehicleDriver>("VehicleDriver")
        .Base<Component>()
        .Field("driverSeat", &VehicleDriver::driverSeat)
        .Field("cameraParameters", &VehicleDriver::cameraParameters);
}
