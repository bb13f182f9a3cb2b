/*
 * Brings the descriptions of the three sound types into one call.
 */
#include "Engine/Types/Describe.h"

namespace Engine {

void DescribeSound(Types& types)
{
    DESCRIBE(AudioClip);
    DESCRIBE(AudioListener);
    DESCRIBE(AudioSource);
}

} // namespace Engine
