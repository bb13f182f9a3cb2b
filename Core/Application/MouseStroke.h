#pragma once

#include "Engine/Display/Display.h"
#include "Engine/Input/Input.h"

#include <algorithm>

namespace Halvern::Utility {

// Follows the mouse from a press on. One that the game has captured has no position: its movements add up, as far as
// the edges of the screen.
class MouseStroke {
public:
    void Begin() { position = Engine::Input::MousePosition(); }
    // In every frame.
    Engine::Vector2 Follow()
    {
        if (!Engine::Input::IsMouseCaptured())
            return position = Engine::Input::MousePosition();
        const Engine::ScreenInfo& screen = Engine::Display::Screen();
        position += Engine::Input::MouseMovement();
        return position = {std::clamp(position.x, 0.0f, static_cast<float>(screen.width)),
                   std::clamp(position.y, 0.0f, static_cast<float>(screen.height))};
    }

private:
    Engine::Vector2 position;
};

} // namespace Halvern::Utility
