#include "Engine/Canvas/Layout/SafeArea.h"

#include "Engine/Canvas/Layout/LayoutRect.h"
#include "Engine/Display/Display.h"
#include "Engine/Types/Types.h"

namespace Engine {

void DescribeSafeArea(Types& types)
{
    types.Add<SafeArea>("SafeArea").Base<Component>();
}

void SafeArea::Fit()
{
    const ScreenInfo& screen = Display::Screen();
    const Vector2 share{1 / static_cast<float>(screen.width), 1 / static_cast<float>(screen.height)};
    const Rect& safe = screen.safeArea;
    if (auto* rect = Object().GetComponent<LayoutRect>())
        rect->SetAnchors(Vector2{safe.x, safe.y} * share, Vector2{safe.x + safe.width, safe.y + safe.height} * share);
}

} // namespace Engine
