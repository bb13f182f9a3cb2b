/*
 * Registers an interest rule that grants no observers and adds none on a rebuild.
 */
#include "Game/Front/Multiplayer/Host/CustomInterestManagement.h"

#include "Engine/Types/Types.h"

void DescribeCustomInterestManagement(Engine::Types& types)
{
    types.Add<CustomInterestManagement>("CustomInterestManagement").Base<Engine::InterestManagement>();
}
