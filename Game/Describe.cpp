#include "Game/Describe.h"

#include "Engine/Types/Describe.h"
#include "Engine/Types/Types.h"

void NameGameLayers();

void DescribeGame(Engine::Types& types)
{
    types.SetModule("Game");
    NameGameLayers();
    DESCRIBE(Economy);
    DESCRIBE(Shell);
    DESCRIBE(People);
    DESCRIBE(Town);
    DESCRIBE(Vehicles);
    DESCRIBE(Missions);
    DESCRIBE(Monetisation);
    DESCRIBE(Screens);
    DESCRIBE(Multiplayer);
}
