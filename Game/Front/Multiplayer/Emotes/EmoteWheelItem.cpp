/*
 * Holds the data of one emote and paints its button. The wheel calls Load once at its start, and
 * Select or Deselect on its items at each Hover, so an item does not remember whether it is
 * chosen.
 */
#include "Game/Front/Multiplayer/Emotes/EmoteWheelItem.h"

#include "Engine/Canvas/Picture.h"
#include "Engine/Types/Types.h"

void EmoteWheelItem::Load()
{
    // An item without this picture can still be chosen and played.
    if (EmoteButtonIconImage)
        EmoteButtonIconImage->texture = EmoteIcon;
}

void EmoteWheelItem::Select()
{
    // The colour is set outright, so a second call changes nothing.
    if (EmoteButtonImage)
        EmoteButtonImage->color = ButtonSelectedColor;
}

void EmoteWheelItem::Deselect()
{
    if (EmoteButtonImage)
        EmoteButtonImage->color = ButtonDeselectedColor;
}

void DescribeEmoteWheelItem(Engine::Types& types)
{
    types.Add<EmoteWheelItem>("EmoteWheelItem")
        .Base<Component>()
        .Field("EmoteName", &EmoteWheelItem::EmoteName)
        .Field("InfoText", &EmoteWheelItem::InfoText)
        .Field("EmoteAnimationTriggerName", &EmoteWheelItem::EmoteAnimationTriggerName)
        .Field("EmoteAnimationLength", &EmoteWheelItem::EmoteAnimationLength)
        .Field("isOnlyUpperBodyAnimation", &EmoteWheelItem::isOnlyUpperBodyAnimation)
        .Field("EmoteIcon", &EmoteWheelItem::EmoteIcon)
        .Field("EmoteButtonImage", &EmoteWheelItem::EmoteButtonImage)
        .Field("EmoteButtonIconImage", &EmoteWheelItem::EmoteButtonIconImage)
        .Field("ButtonDeselectedColor", &EmoteWheelItem::ButtonDeselectedColor)
        .Field("ButtonSelectedColor", &EmoteWheelItem::ButtonSelectedColor);
}
