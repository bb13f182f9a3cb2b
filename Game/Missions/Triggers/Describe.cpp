/*
 * Gathers the type descriptions of the trigger components in one call.
 */
#include "Engine/Types/Describe.h"

void DescribeMissionsTriggers(Engine::Types& types)
{
    DESCRIBE(TriggerEvent);
    DESCRIBE(TriggerGame);
    DESCRIBE(TriggerReset);
    DESCRIBE(TriggerSave);
}
