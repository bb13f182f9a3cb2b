/*
 * Clones the original at the given pose into the scene of the maker's object.
 */
#include "Game/Town/Shell/Placement/Spawn.h"

SceneObject& SpawnFor(const Component& maker, const SceneObject& original, Vector3 position, const Quaternion& rotation)
{
    return Clone(original, {.position = &position, .rotation = &rotation, .scene = maker.Object().Scene()});
}
