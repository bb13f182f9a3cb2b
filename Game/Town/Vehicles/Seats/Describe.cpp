/*
 * Registers the component types of the seats with the engine's type list.
 */
#include "Engine/Types/Describe.h"

void DescribeSeats(Engine::Types& types)
{
    DESCRIBE(ButtonVehicle);
    DESCRIBE(TriggerDriverEnterPoint);
    DESCRIBE(VehicleEnter);
    DESCRIBE(VehicleSync);
}
