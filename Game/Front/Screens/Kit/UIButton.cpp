/*
 * Adds a click sound and a scene event to the framework's button.
 */
#include "Game/Front/Screens/Kit/UIButton.h"

#include "Engine/Types/Types.h"
#include "Game/Base/Sounds.h"

void UIButton::Press()
{
    // A press while not interactable makes no sound, but still goes on to the base class.
    if (playsClick && IsInteractable())
        PlayButtonClick();
    Button::Press();
}

void UIButton::OnClick()
{
    OnClickedEvent.Raise();
    Button::OnClick();
}

void DescribeUIButton(Engine::Types& types)
{
    types.Add<UIButton>("UIButton")
        .Base<Halvern::UI::Button>()
        .Field("OnClickedEvent", &UIButton::OnClickedEvent)
        .Field("playsClick", &UIButton::playsClick);
}
