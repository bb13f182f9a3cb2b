/*
 * Measures on an open page how far a bubble pushes its own content and the element after it, in
 * pixels worked out from a space of known height.
 */
#include "Core/Services/Interfaces/TesterGUI/UIElementExtensions.h"
#include "ConsoleWorld.h"
#include "TesterGUI/Widgets/ElementFactory.h"

using namespace Halvern::TesterGUI;
using namespace Halvern::Utility::UIElementExtensions;

TEST(UIElementExtensions, ABubbleMakesRoomAroundItsContent)
{
    ConsoleWorld world;
    world.Open();
    Foldout& page = world.OpenPage("Cleanup");
    ElementFactory::For(page).Clear();
    const auto add = [](Element& content, auto& element) -> auto& {
        content.Add(element);
        return element;
    };
    Element& bubble = add(page, page.Make<Element>());
    AddLabelHeader(bubble, "Saves");
    const Button& inside = add(bubble, bubble.Make<Button>("Clear"));
    const Button& below = add(page, page.Make<Button>("Close"));
    // Runs a frame first, so that the layout is up to date. Heights on the screen grow upwards,
    // hence the minus sign.
    const auto depthOf = [&world](const Element& element) {
        world.RunFrames(1);
        return -TesterGUIDocumentHandler::Instance().DocumentPanel()->PointOn(element).value().y;
    };

    const float before[] = {depthOf(inside), depthOf(below)};
    MakeElementBubble(bubble);
    const float after[] = {depthOf(inside), depthOf(below)};
    AddSpace(bubble);
    // AddSpace adds 15 points.
    const float pixelsPerPoint = (depthOf(below) - after[1]) / 15;
    EXPECT_GT(pixelsPerPoint, 0);
    EXPECT_NEAR(after[0] - before[0], (5 + 5) * pixelsPerPoint, 0.01f);
    // The content moves by the upper margin and padding; what follows moves by the lower ones too.
    EXPECT_NEAR(after[1] - before[1], 2 * (5 + 5) * pixelsPerPoint, 0.01f);
}
