#pragma once

#include "Engine/Input/Input.h"

#include <string_view>

// Keyboard, mouse and fingers behind one set of questions. While a finger is on the screen it stands for the mouse.
class InputWrapper {
public:
    static int touchCount() { return static_cast<int>(Engine::Input::Touches().size()); }
    // With the id -1 when there are not so many fingers on the screen.
    static Engine::Touch GetTouch(int index);

    static Engine::Vector2 mousePosition(); // Pixels from the lower left corner.
    static Engine::Vector2 GetMouseDelta();
    // Two fingers that part turn the wheel up.
    static Engine::Vector2 mouseScrollDelta();
    static bool GetMouseButtonDown(Engine::MouseButton button = Engine::MouseButton::Left);
    static bool GetMouseButton(Engine::MouseButton button = Engine::MouseButton::Left);
    static bool GetMouseButtonUp(Engine::MouseButton button = Engine::MouseButton::Left);

    // "Horizontal" and "Vertical" (-1, 0 or 1, from the arrows and WASD), "Mouse X", "Mouse Y", "Mouse ScrollWheel". 0
    // for any other.
    static float GetAxis(std::string_view name);

    static bool anyKey();
    static bool anyKeyDown();
    static bool anyKeyUp();
};
