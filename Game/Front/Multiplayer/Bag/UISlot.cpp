/*
 * Registers the slot's parts by name. The slot has no behaviour of its own: UIPlayerInventory
 * fills the parts and listens to the button.
 */
#include "Game/Front/Multiplayer/Bag/UISlot.h"

#include "Engine/Canvas/Picture.h"
#include "Engine/Types/Types.h"
#include "Game/Front/Multiplayer/Widgets/UIUtils/UIDragAndDrop.h"
#include "Game/Front/Multiplayer/Widgets/UIUtils/UITooltip.h"
#include "UI/Controls/Label.h"

// Two of these fields may be none, cooldownIndicator and emptyHint, so code that uses them has to
// test them first.
void DescribeUISlot(Engine::Types& types)
{
    types.Add<UISlot>("UISlot")
        .Base<Component>()
        .Field("button", &UISlot::button)
        .Field("uITooltip", &UISlot::uITooltip)
        .Field("uIDragAndDrop", &UISlot::uIDragAndDrop)
        .Field("image", &UISlot::image)
        .Field("rarityImage", &UISlot::rarityImage)
        .Field("rarityText", &UISlot::rarityText)
        .Field("amountContent", &UISlot::amountContent)
        .Field("amountText", &UISlot::amountText)
        .Field("cooldownIndicator", &UISlot::cooldownIndicator)
        .Field("emptyHint", &UISlot::emptyHint);
}
