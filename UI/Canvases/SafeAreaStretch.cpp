/*
 * Pushes the edges of a rectangle out beyond its parent by the insets of the window's canvas. The
 * insets are calculated afresh at each call, from the canvas name in the window and the
 * configuration in its hierarchy.
 */
#include "UI/Canvases/SafeAreaStretch.h"

#include "Engine/Canvas/Layout/LayoutRect.h"
#include "Engine/Types/Types.h"
#include "UI/Hierarchy/Hierarchy.h"
#include "UI/Windows/Window.h"

namespace Halvern::UI {

void SafeAreaStretch::Apply(const Window& window)
{
    SafeAreaLayout insets;
    // Without a hierarchy the insets stay 0 and only the padding reaches outwards.
    if (const Hierarchy* hierarchy = window.ParentHierarchy())
        insets = CanvasUtility::CalculateSafeArea(window.alternativeCanvas, hierarchy->ConfigNode());
    const float padding = alwaysAddSmallPadding ? smallPadding : 0;
    // An inset of 100 with a padding of 2 reaches 102, which becomes an offset of -102 on the
    // left. A side that does not stretch gets no padding either and ends at the parent's edge.
    const auto reach = [padding](bool stretches, float inset) { return stretches ? inset + padding : 0; };

    auto* rect = Object().GetComponent<Engine::LayoutRect>();
    if (!rect)
        rect = &Object().AddComponent<Engine::LayoutRect>();
    rect->SetAnchors({0, 0}, {1, 1});
    rect->SetOffsets({-reach(stretchToTheLeft, insets.left), -reach(stretchToTheBottom, insets.bottom)},
        {reach(stretchToTheRight, insets.right), reach(stretchToTheTop, insets.top)});
}

void DescribeSafeAreaStretch(Engine::Types& types)
{
    types.Add<SafeAreaStretch>("Halvern.UI.SafeAreaStretch")
        .Base<Engine::Component>()
        .Field("alwaysAddSmallPadding", &SafeAreaStretch::alwaysAddSmallPadding)
        .Field("smallPadding", &SafeAreaStretch::smallPadding)
        .Field("stretchToTheRight", &SafeAreaStretch::stretchToTheRight)
        .Field("stretchToTheLeft", &SafeAreaStretch::stretchToTheLeft)
        .Field("stretchToTheTop", &SafeAreaStretch::stretchToTheTop)
        .Field("stretchToTheBottom", &SafeAreaStretch::stretchToTheBottom);
}

} // namespace Halvern::UI
