#pragma once

#include "Game/Base/Names.h"

// Who wants the keyboard. The first that is there gets it.
enum class KeyTaker { TextField, Console, KitMenu, Window, Play };

// While it is switched on, keys do not get to those who come later in the order. Sheets and cards have one.
class TakesKeys final : public Component {
public:
    KeyTaker taker = KeyTaker::Window;

    // Nobody who comes earlier has the keyboard.
    static bool Reach(KeyTaker asking);

    void OnEnabled() override;
    void OnDisabled() override;
};
