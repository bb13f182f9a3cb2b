/*
 * Passes the pointer on to the wheel. Entering an area sets the choice at once; a click only
 * changes the input, and the wheel's own update does the playing and closing.
 */
#include "Game/Front/Multiplayer/Emotes/EmoteWheelArea.h"

#include "Engine/Types/Types.h"
#include "Game/Town/Shell/Controls/GameInput.h"

void EmoteWheelArea::OnPointerEnter(PointerEvent&)
{
    // Searched for on the first entry and then kept; if none is found, the next entry searches
    // again.
    if (!_emoteWheel)
        _emoteWheel = Object().GetComponentInParents<EmoteWheel>();
    if (_emoteWheel)
        _emoteWheel->Hover(AreaID);
}

void EmoteWheelArea::OnPointerClick(PointerEvent&)
{
    GameInput::Ins->ChangelWeaponWheelInput(false);
}

void DescribeEmoteWheelArea(Engine::Types& types)
{
    using enum EmoteWheel::Area;
    types.AddEnumeration<EmoteWheel::Area>(
        "EmoteWheel.Area", {{"Top", Top}, {"Down", Down}, {"Right", Right}, {"Left", Left}, {"Centre", Centre}});
    types.Add<EmoteWheelArea>("EmoteWheelArea")
        .Base<Component>()
        .Field("_emoteWheel", &EmoteWheelArea::_emoteWheel)
        .Field("AreaID", &EmoteWheelArea::AreaID);
}
