/*
 * Registers the three marker components, which have no fields to describe.
 */
#include "Game/Town/Shell/Props/Markers.h"

#include "Engine/Types/Types.h"

void DescribeMarkers(Engine::Types& types)
{
    types.Add<WorldGround>("WorldGround").Base<Component>();
    types.Add<MaterialIdentifier>("MaterialIdentifier").Base<Component>();
    types.Add<SFXPlayer>("SFXPlayer").Base<Component>();
}
