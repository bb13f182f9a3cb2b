#pragma once

#include "Game/Base/Names.h"

#include <string>
#include <vector>

// While the label beside it shows one of the two texts: puts the names of keys into its places, as the player's
// keyboard has them, and shows the other text to who plays by touch.
class KeysInText final : public Component {
public:
    std::vector<Key> keys;
    std::string text; // Keys of texts.
    std::string textByTouch;

    void OnWake() override { OnUpdate(); }
    void OnUpdate() override;
};
