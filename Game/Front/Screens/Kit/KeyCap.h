#pragma once

#include "Engine/Input/Input.h"
#include "Game/Base/Names.h"

#include <string>

namespace Halvern::UI {
class Label;
}

// Shows the key of the control that is its parent. If that is a UIButton, the key presses it whenever a click could:
// not while it is hidden, locked or covered. Of several with one key, the one on top gets it.
//
// Who plays by touch sees none: they vanish with the first touch, and come back with the next key.
class KeyCap final : public Component {
public:
    Key key = Key::None; // Escape only outside windows: they get it as the back key. None: a picture of the mouse.
    Ref<Halvern::UI::Label> label;

    // A control with this key can be used now. For keys that are held, which their controls read themselves.
    static bool IsOffered(Key key);

    void OnWake() override { Print(); }
    void OnEnabled() override { ShowUnlessTouched(); }
    void OnUpdate() override;

private:
    static KeyCap* Topmost(Key key);
    bool IsUsable() const;
    void ShowUnlessTouched();
    void Print();

    std::string printed;
    bool isShown = true;
};
