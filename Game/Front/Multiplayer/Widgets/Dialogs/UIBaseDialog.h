#pragma once

#include "Engine/Canvas/Label.h"
#include "Game/Base/Names.h"

#include <string>

// What the dialogs of the kit share. Whoever shows one switches it on and off.
class UIBaseDialog : public Component {
protected:
    UIBaseDialog() = default;

    // Sets the text, and makes the dialog so much higher than it is without one.
    void GrowWith(Engine::Label& label, std::string message, Vector2 sizeWithoutText);
};
