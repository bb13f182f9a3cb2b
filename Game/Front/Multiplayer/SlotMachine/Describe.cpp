/*
 * Gathers the registration of the slot machine's types in one call.
 */
#include "Engine/Types/Describe.h"

void DescribeSlotMachine(Engine::Types& types)
{
    DESCRIBE(SlotMachineManager);
}
