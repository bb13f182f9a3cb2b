/*
 * Shows or hides a canvas group according to the icons below it. Enabling collects the icon
 * displays and listens to their Shown and Hidden; either event makes Refresh look at all of them
 * afresh, so no count has to be kept in step. Disabling drops the icons and subscriptions, and the
 * next enabling builds them anew.
 */
#include "CrossPromo/InteractiveIcons/InteractiveIconsUiSingleDisplay.h"
#include "Engine/Objects/SceneObject.h"
#include "Engine/Types/Types.h"

#include <algorithm>

namespace Halvern::CrossPromo {
namespace {

// What surrounds several icons: seen while at least one of them is.
class IconContainer final : public Engine::Component {
public:
    Engine::Ref<Engine::CanvasGroup> canvasGroup;

    void OnEnabled() override
    {
        for (auto* icon : Object().GetComponentsInChildren<InteractiveIconsUiSingleDisplay>(true)) {
            icons.emplace_back(icon);
            icon->Shown().Subscribe(changes, [this] { Refresh(); });
            icon->Hidden().Subscribe(changes, [this] { Refresh(); });
        }
    }
    void OnDisabled() override
    {
        // Otherwise enabling again would listen to the same icons twice.
        changes.Clear();
        icons.clear();
    }

private:
    void Refresh()
    {
        if (!canvasGroup)
            return;
        // An icon whose reference has become empty counts as not visible.
        const bool isAnyVisible =
            std::ranges::any_of(icons, [](const auto& icon) { return icon && icon->IsVisible(); });
        canvasGroup->opacity = isAnyVisible ? 1 : 0;
        canvasGroup->isInteractable = isAnyVisible;
    }

    std::vector<Engine::Ref<InteractiveIconsUiSingleDisplay>> icons;
    Engine::Subscriptions changes;
};

} // namespace

void DescribeIconContainer(Engine::Types& types)
{
    types.Add<IconContainer>("Halvern.CrossPromo.IconContainer")
        .Base<Engine::Component>()
        .Field("canvasGroup", &IconContainer::canvasGroup);
}

} // namespace Halvern::CrossPromo
