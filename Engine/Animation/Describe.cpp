/*
 * Registers the animation types by running the description of each part in turn.
 */
#include "Engine/Types/Describe.h"

namespace Engine {

void DescribeAnimation(Types& types)
{
    DESCRIBE(Tween);
    DESCRIBE(Clip);
    DESCRIBE(Controller);
    DESCRIBE(Animator);
    DESCRIBE(ClipPlayer);
    DESCRIBE(AimRig);
}

} // namespace Engine
