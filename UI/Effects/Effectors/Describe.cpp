/*
 * Adds the settings of the effectors to the type registry, the base entry ahead of the specific
 * ones.
 */
#include "Engine/Types/Describe.h"

namespace Halvern::Effects {

void DescribeEffectors(Engine::Types& types)
{
    DESCRIBE(Effector);
    DESCRIBE(AlphaEffector);
    DESCRIBE(PlayParticleEffector);
    DESCRIBE(PlaySoundEffector);
    DESCRIBE(RotateEffector);
    DESCRIBE(ScaleEffector);
    DESCRIBE(ShakeEffector);
    DESCRIBE(SlideEffector);
}

} // namespace Halvern::Effects
