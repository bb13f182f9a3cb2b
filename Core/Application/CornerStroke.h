#pragma once

#include "Engine/Base/Vectors.h"

#include <vector>

namespace Halvern::Utility {

enum class ScreenCorner { TopLeft = 0, BottomLeft = 1, TopRight = 2, BottomRight = 3, None = 4 };

// The way that the first finger, or the mouse with its left button, takes through the corners of the screen.
class CornerStroke {
public:
    // To be asked in every frame. True in the one in which the stroke has passed these corners, one after the other and
    // without being lifted; the way between them does not matter, and whatever it passed before neither. A None wants
    // the middle of the screen. The size of a corner is in parts of the screen's width and height.
    bool Follow(const std::vector<ScreenCorner>& sequence, float cornerSize = 0.2f);

private:
    int fingerId = 0; // When it is lifted, another one that is down already begins anew.
    Engine::Vector2 position;
    std::vector<ScreenCorner> passed;
};

} // namespace Halvern::Utility
