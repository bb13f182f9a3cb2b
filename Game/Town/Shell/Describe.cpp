/*
 * Registers the shell's groups of component types with the engine's type registry, one line for
 * each group.
 */
#include "Engine/Types/Describe.h"

void DescribeShell(Engine::Types& types)
{
    DESCRIBE(ShellCameras);
    DESCRIBE(ShellChance);
    DESCRIBE(ShellCharacter);
    DESCRIBE(ShellControls);
    DESCRIBE(ShellDebug);
    DESCRIBE(ShellEffects);
    DESCRIBE(ShellPlacement);
    DESCRIBE(ShellProps);
    DESCRIBE(ShellProximity);
    DESCRIBE(ShellWeapons);
    DESCRIBE(ShellWorld);
}
