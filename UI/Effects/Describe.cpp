/*
 * Enters the effectors, their data, the effect and the transformations controller into the type
 * registry when DescribeEffects is called.
 */
#include "Engine/Types/Describe.h"

namespace Halvern {
namespace Effects {

static void DescribeAll(Engine::Types& types)
{
    DESCRIBE(Effectors);
    DESCRIBE(EffectData);
    DESCRIBE(Effect);
    DESCRIBE(TransformationsController);
}

} // namespace Effects

void DescribeEffects(Engine::Types& types)
{
    Effects::DescribeAll(types);
}

} // namespace Halvern
