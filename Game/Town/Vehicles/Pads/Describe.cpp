/*
 * Registers the component types of the pads with the engine's type list.
 */
#include "Engine/Types/Describe.h"

void DescribePads(Engine::Types& types)
{
    DESCRIBE(TriggerDrag);
    DESCRIBE(TriggerInGameButton);
    DESCRIBE(TriggerPassing);
}
