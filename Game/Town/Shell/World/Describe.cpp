/*
 * Registers the shell's world components with the engine's types in one call, each by a line of
 * its own.
 */
#include "Engine/Types/Describe.h"

void DescribeShellWorld(Engine::Types& types)
{
    DESCRIBE(ApplicationPauseHelper);
    DESCRIBE(ChangeSceneStartingPosition);
    DESCRIBE(DisableOnChineseBuild);
    DESCRIBE(GameManager);
    DESCRIBE(MultiProjectService);
    DESCRIBE(MultiProjectTypeConfig);
    DESCRIBE(PersistObject);
    DESCRIBE(RemoteParametersController);
    DESCRIBE(SceneLoader);
    DESCRIBE(TriggerChangeScene);
}
