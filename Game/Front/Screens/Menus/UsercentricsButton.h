#pragma once

#include "Game/Base/Names.h"

// Opens the screen on which players say who may learn how they play.
struct UsercentricsButton : Component {
    void ButtonClick();
};
