/*
 * Shows a copy of a template with a text once the pointer has been on the object for the delay,
 * and removes it when the pointer leaves.
 */
#include "Game/Front/Multiplayer/Widgets/UIUtils/UITooltip.h"

#include "Engine/Canvas/Label.h"
#include "Engine/Types/Types.h"
#include "Game/Front/Multiplayer/Widgets/UIUtils/ShowOnTop.h"

namespace SaltmireStudio::UIUtils {

void UITooltip::CreateTooltip()
{
    // Removes the previous copy first, so there is at most one.
    Destroy();
    _currentTooltipGO = ShowOnTop(*tooltipTemplate, Object());
    _currentTooltipGO->GetComponentInChildren<Engine::Label>(true)->text = text;
}

void UITooltip::Destroy()
{
    // Otherwise a tooltip could still appear after the pointer has left.
    CancelCall(&UITooltip::CreateTooltip);
    Engine::Destroy(_currentTooltipGO.Get());
    _currentTooltipGO = nullptr;
}

} // namespace SaltmireStudio::UIUtils

void DescribeUITooltip(Engine::Types& types)
{
    using SaltmireStudio::UIUtils::UITooltip;
    types.Add<UITooltip>("SaltmireStudio.UIUtils.UITooltip")
        .Base<Component>()
        .Field("tooltipTemplate", &UITooltip::tooltipTemplate)
        .Field("_delay", &UITooltip::_delay)
        .Field("text", &UITooltip::text);
}
