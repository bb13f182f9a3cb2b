/*
 * Hands one type registry on to the vehicle folders, which describe their own classes to it.
 */
#include "Engine/Types/Describe.h"

void DescribeVehicles(Engine::Types& types)
{
    DESCRIBE(Cars);
    DESCRIBE(Damage);
    DESCRIBE(Fittings);
    DESCRIBE(Garage);
    DESCRIBE(Machines);
    DESCRIBE(MovingParts);
    DESCRIBE(Pads);
    DESCRIBE(Skins);
    DESCRIBE(Seats);
    DESCRIBE(Tools);
    DESCRIBE(Traffic);
}
