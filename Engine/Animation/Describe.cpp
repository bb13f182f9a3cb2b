#include "Engine/Types/Types.h"

namespace Engine {

void DescribeClip(Types& types);
void DescribeController(Types& types);
void DescribeAnimator(Types& types);
void DescribeClipPlayer(Types& types);
void DescribeAimRig(Types& types);

void DescribeAnimation(Types& types)
{
    DescribeClip(types);
    DescribeController(types);
    DescribeAnimator(types);
    DescribeClipPlayer(types);
    DescribeAimRig(types);
}

} // namespace Engine
