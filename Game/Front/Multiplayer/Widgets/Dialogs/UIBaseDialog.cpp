/*
 * Fits the height of a dialog to its message.
 */
#include "Game/Front/Multiplayer/Widgets/Dialogs/UIBaseDialog.h"

#include "Engine/Canvas/Layout/LayoutRect.h"
#include "Engine/Types/Types.h"

void UIBaseDialog::GrowWith(Engine::Label& label, std::string message, Vector2 sizeWithoutText)
{
    label.text = std::move(message);
    LayoutRect& rect = *Object().GetComponent<LayoutRect>();
    // Back to the bare size first, so that growth does not add up from message to message. A bare
    // height of 200 and a text of 60 give 260.
    rect.SetSizeDelta(sizeWithoutText);
    const float height = label.PreferredSize(label.Object().GetComponent<LayoutRect>()->Size().x).y;
    rect.SetSizeDelta(sizeWithoutText + Vector2{0, height});
}

void DescribeUIBaseDialog(Engine::Types& types)
{
    types.Add<UIBaseDialog>("UIBaseDialog").Base<Component>();
}
