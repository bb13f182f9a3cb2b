/*
 * Builds a bubble with a header, a space and a small label on a canvas, lets one frame lay them
 * out and compares the sizes they end up with.
 */
#include "UI/Tools/UIElementExtensions.h"

#include "../Windows/WindowWorld.h"
#include "Engine/Canvas/Canvas.h"

using namespace Halvern::Utility;
using namespace Halvern::Utility::UIElementExtensions;

TEST(UIElementExtensions, ABubbleIsAsLargeAsItsContentAndItsRoom)
{
    WindowWorld world;
    auto& canvas = Engine::SceneObject::Create("Page").AddComponent<Engine::Canvas>();
    VisualElement& bubble = VisualElement::Create(&canvas.Object());
    MakeElementBubble(bubble);
    SetBorder(bubble, 1);
    const Engine::Label& header = AddLabelHeader(&bubble, "Saves");
    AddSpace(bubble);
    const Engine::Label& small = AddLabelSmall(&bubble, "None");
    world.RunFrames(1);

    const auto size = [](const Engine::Component& part) {
        return part.Object().GetComponent<Engine::LayoutRect>()->Size();
    };
    EXPECT_GT(size(header).y, size(small).y);
    // The border of 1 set above counts on both sides: 22 in height and 28 in width lie around the
    // content.
    EXPECT_NEAR(size(bubble).y, size(header).y + 15 + size(small).y + 2 * (5 + 1 + 5), 0.01f);
    EXPECT_NEAR(size(small).x, size(bubble).x - 2 * (5 + 1 + 4 + 4), 0.01f);
}
