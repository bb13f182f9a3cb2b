#pragma once

#include "Game/Base/Names.h"
#include "UI/Windows/StandardWindow.h"

// Asks at the first start who the player wants to be. There is no way out but a choice.
class ChooseCharacterWindow final : public Halvern::UI::StandardWindow, public Halvern::UI::IBackRequestHandler {
public:
    static Event<int>& OnCharacterSelected();
    // Nobody has been chosen yet. Stored.
    static bool IsFirstShow();
    static void SetIsFirstShow(bool value);

    void ChooseCharacterButton(int index);
    void ProcessBackRequest() override { }
};
