/*
 * Sets the anchors of its object's LayoutRect to the safe area of the screen each frame, as shares
 * of the screen size.
 */
#include "Engine/Canvas/Layout/SafeArea.h"

#include "Engine/Canvas/Layout/LayoutRect.h"
#include "Engine/Display/Display.h"
#include "Engine/Types/Types.h"

namespace Engine {

void SafeArea::OnUpdate()
{
    const ScreenInfo& screen = Display::Screen();
    const Vector2 pixel(1 / static_cast<float>(screen.width), 1 / static_cast<float>(screen.height));
    const Rect& safe = screen.safeArea;
    // On 1000 by 2000 pixels, a safe area from y 100 to 1900 gives anchors at 0.05 and 0.95.
    Ref(Object().GetComponent<LayoutRect>())
        ->SetAnchors(Vector2(safe.x, safe.y) * pixel, Vector2(safe.x + safe.width, safe.y + safe.height) * pixel);
}

void DescribeSafeArea(Types& types)
{
    types.Add<SafeArea>("SafeArea").Base<Component>();
}

} // namespace Engine
