#include "Engine/Types/Describe.h"

void DescribeMissionsHints(Engine::Types& types)
{
    DESCRIBE(MissionHighlights);
}
