/*
 * Gathers the descriptions of the store types into one call.
 */
#include "Engine/Types/Describe.h"

void DescribeStores(Engine::Types& types)
{
    DESCRIBE(CarStoreWindow);
    DESCRIBE(GunStoreWindow);
    DESCRIBE(StoreWindow);
    DESCRIBE(UIVehicleItem);
    DESCRIBE(UIVehicleSkins);
    DESCRIBE(UIWeaponItem);
}
