/*
 * Enters the mask in its object's node; having no fields, it has no change to tell.
 */
#include "Engine/Canvas/ClipMask.h"

#include "Engine/Canvas/CanvasRoom.h"
#include "Engine/Types/Types.h"

namespace Engine {

void DescribeClipMask(Types& types)
{
    types.Add<ClipMask>("ClipMask").Base<Component>();
}

void ClipMask::Join(CanvasNode& node)
{
    node.mask = this;
}

} // namespace Engine
