/*
 * Looks up a layer by name at the start and moves the object to it. An unknown name only logs a
 * warning.
 */
#include "Game/Town/Shell/Props/SetLayer.h"

#include "Engine/Types/Types.h"

void SetLayer::OnStart()
{
    const int layer = Layers::Find(layerName);
    if (layer < 0)
        return Log::Warning("There is no layer \"" + layerName + "\".");
    Object().SetLayer(layer);
}

void DescribeSetLayer(Engine::Types& types)
{
    types.Add<SetLayer>("SetLayer").Base<Component>().Field("layerName", &SetLayer::layerName);
}
