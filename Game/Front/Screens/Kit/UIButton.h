#pragma once

#include "Game/Base/Names.h"
#include "UI/Controls/Button.h"

// The button of the game's windows. A press runs "clicked", then OnClickedEvent, then Click.
class UIButton : public Halvern::UI::Button {
public:
    SceneEvent<> OnClickedEvent;
    bool playsClick = true; // Cleared where the press has a sound of its own.

    void Press() override;
    // Presses it, and lets it look pressed for a moment.
    void PressByKey() { Halvern::UI::Button::OnSubmit(); }
    // Enter belongs to the button whose key cap says so, not to the one that was clicked last.
    void OnSubmit() final { }

protected:
    void OnClick() override;
};
