#include "Engine/Types/Describe.h"

void DescribeMissionsGeneric(Engine::Types& types)
{
    DESCRIBE(MissionGenericBase);
}
