/*
 * Registers the game's types under one module name: the layers first, then group by group.
 */
#include "Game/Describe.h"

#include "Engine/Types/Describe.h"
#include "Engine/Types/Types.h"

void NameGameLayers();

void DescribeGame(Engine::Types& types)
{
    types.SetModule("Game");
    NameGameLayers();
    DESCRIBE(GameBase);
    DESCRIBE(Town);
    DESCRIBE(Missions);
    DESCRIBE(Front);
}
