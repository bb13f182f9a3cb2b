/*
 * Registers the object types with the type registry, along with the operation and the field that
 * are reached through it.
 */
#include "Engine/Types/Describe.h"
#include "Engine/Objects/Layers.h"
#include "Engine/Objects/SceneObject.h"
#include "Engine/Types/Types.h"

namespace Engine {

void DescribeObjects(Types& types)
{
    types.Add<Component>("Component");
    types.Add<SceneObject>("SceneObject").Operation("SetActive", &SceneObject::SetActive);
    types.Add<LayerMask>("LayerMask").Field("bits", &LayerMask::bits);
    DESCRIBE(SceneEvent);
}

} // namespace Engine
