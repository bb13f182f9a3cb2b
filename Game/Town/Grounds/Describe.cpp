#include "Engine/Types/Describe.h"

void DescribeTown(Engine::Types& types)
{
    DESCRIBE(Building);
    DESCRIBE(Terrace);
    DESCRIBE(Streets);
    DESCRIBE(Land);
}
