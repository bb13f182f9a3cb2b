/*
 * Adds the descriptions of the debugging components to the engine's types.
 */
#include "Engine/Types/Describe.h"

void DescribeShellDebug(Engine::Types& types)
{
    DESCRIBE(ObjectCounter);
    DESCRIBE(PlayAudioTest);
    DESCRIBE(TestGoogleDoc);
}
