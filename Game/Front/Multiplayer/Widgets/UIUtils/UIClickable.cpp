/*
 * Passes a click on to the derived class while interactable is set.
 */
#include "Game/Front/Multiplayer/Widgets/UIUtils/UIClickable.h"

#include "Engine/Types/Types.h"

namespace SaltmireStudio::UIUtils {

void UIClickable::OnPointerClick(PointerEvent&)
{
    if (interactable)
        OnPointerDownOverride();
}

} // namespace SaltmireStudio::UIUtils

void DescribeKitUIClickable(Engine::Types& types)
{
    using SaltmireStudio::UIUtils::UIClickable;
    // The qualified name keeps this type apart from the global UIClickable, which is registered
    // under the bare name.
    types.Add<UIClickable>("SaltmireStudio.UIUtils.UIClickable")
        .Base<Component>()
        .Field("interactable", &UIClickable::interactable);
}
