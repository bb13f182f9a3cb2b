/*
 * Lets one object rule the opacity, the pointer blocking and the answering of what lies below it.
 * The first two are offered to the canvas through the node the group joins; whether controls
 * answer is asked live, by climbing the parents.
 */
#include "Engine/Canvas/CanvasGroup.h"

#include "Engine/Canvas/CanvasRoom.h"
#include "Engine/Types/Types.h"

namespace Engine {

void DescribeCanvasGroup(Types& types)
{
    types.Add<CanvasGroup>("CanvasGroup")
        .Base<Component>()
        .Field("opacity", &CanvasGroup::opacity)
        .Field("isInteractable", &CanvasGroup::isInteractable)
        .Field("blocksPointer", &CanvasGroup::blocksPointer);
}

bool CanvasGroup::IsInteractable(const SceneObject& object)
{
    for (const SceneObject* above = &object; above; above = above->Parent()) {
        const auto* group = above->GetComponent<CanvasGroup>();
        if (group && group->IsEnabled() && !group->isInteractable)
            return false;
    }
    return true;
}

void CanvasGroup::Join(CanvasNode& node)
{
    node.group = this;
}

bool CanvasGroup::TakeChange()
{
    // isInteractable is left out: IsInteractable reads it anew at each call, so no change of it
    // has to be told.
    const bool hasChanged = seenOpacity != opacity || seenBlocksPointer != blocksPointer;
    seenOpacity = opacity;
    seenBlocksPointer = blocksPointer;
    return hasChanged;
}

} // namespace Engine
