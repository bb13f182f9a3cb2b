#include "Engine/Types/Describe.h"

void DescribeMissions(Engine::Types& types)
{
    DESCRIBE(MissionsFights);
}
