/*
 * Registers the economy's types, achievements included, with the engine's type registry.
 */
#include "Engine/Types/Describe.h"

void DescribeEconomy(Engine::Types& types)
{
    DESCRIBE(EconomyAchievements);
    DESCRIBE(UpgradeController);
    DESCRIBE(VehicleCatalogue);
    DESCRIBE(VehicleParameter);
    DESCRIBE(Wallet);
    DESCRIBE(WeaponParameters);
}
