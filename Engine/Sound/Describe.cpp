#include "Engine/Types/Types.h"

namespace Engine {

void DescribeAudioClip(Types& types);
void DescribeAudioListener(Types& types);
void DescribeAudioSource(Types& types);

void DescribeSound(Types& types)
{
    DescribeAudioClip(types);
    DescribeAudioListener(types);
    DescribeAudioSource(types);
}

} // namespace Engine
