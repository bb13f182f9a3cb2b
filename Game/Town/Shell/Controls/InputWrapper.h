#pragma once

#include "Engine/Input/Input.h"

#include <string_view>

// Keyboard, mouse and fingers behind one set of questions. While the mouse rests, a finger stands for it and
// its left button.
class InputWrapper {
public:
    static int touchCount(); // Those that are down.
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
    static float GetAxisRaw(std::string_view name) { return GetAxis(name); }

    static bool GetKey(Engine::Key key) { return Engine::Input::IsHeld(key); }
    static bool GetKeyDown(Engine::Key key) { return Engine::Input::WasPressed(key); }
    static bool GetKeyUp(Engine::Key key) { return Engine::Input::WasReleased(key); }
    static bool anyKey();
    static bool anyKeyDown();
    static bool anyKeyUp();
};
