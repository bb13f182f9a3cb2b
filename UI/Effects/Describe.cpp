#include "Engine/Types/Describe.h"

namespace Halvern::Effects {

void DescribeEffects(Engine::Types& types)
{
    DESCRIBE(Effectors);
    DESCRIBE(EffectData);
    DESCRIBE(Effect);
    DESCRIBE(TransformationsController);
}

} // namespace Halvern::Effects
