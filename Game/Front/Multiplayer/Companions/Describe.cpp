/*
 * Puts the descriptions of the companion, outfit and door types behind one call.
 */
#include "Engine/Types/Describe.h"

void DescribeCompanions(Engine::Types& types)
{
    DESCRIBE(Companion);
    DESCRIBE(CompanionManager);
    DESCRIBE(OutfitManager);
    DESCRIBE(DoorManager);
}
