/*
 * Makes the map's picture and size known to the type registry as fields.
 */
#include "Game/Missions/Hints/WorldMap.h"

#include "Engine/Render/Texture.h"
#include "Engine/Types/Types.h"

void DescribeWorldMap(Engine::Types& types)
{
    types.Add<WorldMap>("WorldMap")
        .Base<Component>()
        .Field("picture", &WorldMap::picture)
        .Field("size", &WorldMap::size);
}
