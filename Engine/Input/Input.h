#pragma once

#include "Engine/Base/Event.h"
#include "Engine/Base/Vectors.h"

#include <string>
#include <string_view>
#include <vector>

namespace Engine {

// Keys by their place on a keyboard, whatever is printed on them.
// clang-format off
enum class Key {
    None,
    A, B, C, D, E, F, G, H, I, J, K, L, M, N, O, P, Q, R, S, T, U, V, W, X, Y, Z,
    Digit0, Digit1, Digit2, Digit3, Digit4, Digit5, Digit6, Digit7, Digit8, Digit9,
    F1, F2, F3, F4, F5, F6, F7, F8, F9, F10, F11, F12,
    Up, Down, Left, Right, Space, Return, Escape, Tab, Backspace, Delete, Home, End, PageUp, PageDown,
    LeftShift, RightShift, LeftControl, RightControl, LeftAlt, RightAlt, Minus, Equals, Comma, Period, Slash, Backquote,
    Count,
};
// clang-format on

enum class MouseButton { Left, Right, Middle };

enum class TouchPhase { Began, Moved, Resting, Ended, Cancelled };

struct Touch {
    int id = 0;
    TouchPhase phase = TouchPhase::Began;
    Vector2 position; // Pixels from the lower left corner.
    Vector2 movement; // Since the last frame.
};

// The devices as they stand in this frame; they change only at its beginning. Played-back input arrives here too.
class Input {
public:
    // Listens to the devices from now on. The first use of anything below does the same.
    static void Open();

    static bool IsHeld(Key key);
    static bool WasPressed(Key key); // In this frame.
    static bool WasReleased(Key key);
    static bool IsHeld(MouseButton button);
    static bool WasPressed(MouseButton button);
    static bool WasReleased(MouseButton button);

    static Vector2 MousePosition(); // Pixels from the lower left corner.
    static Vector2 MouseMovement(); // Since the last frame; up is positive. Goes on while the mouse is captured.
    static Vector2 Wheel();
    static const std::vector<Touch>& Touches();
    // What the player's keyboard has in the place of a letter: "Z" for W in France. Always a Latin letter, as it stands
    // beside those of other scripts.
    static std::string LetterOn(Key key);
    // What was typed in this frame, UTF-8. Whoever reads a text asks in every frame: the window listens for it only
    // then.
    static const std::string& TypedText();

    // What was copied last, UTF-8. Without a window only the game's own copies.
    static std::string Clipboard();
    static void SetClipboard(const std::string& text);

    // A captured mouse is hidden and only tells its movements.
    static void CaptureMouse(bool captured);
    static bool IsMouseCaptured();

    // From now until the next frame reads the devices, they look untouched to everybody: what the caller has taken
    // must not reach the game too.
    static void Withhold();

    // For played-back input and tests: as if the device had done it, from the next frame on.
    static void Press(Key key);
    static void Release(Key key);
    static void Press(MouseButton button);
    static void Release(MouseButton button);
    static void MoveMouse(Vector2 position);
    static void MoveMouseBy(Vector2 movement);
    static void TurnWheel(Vector2 steps);
    static void Type(std::string_view text);
    static void SetTouch(int id, TouchPhase phase, Vector2 position);
    // All keys, buttons and touches let go.
    static void ReleaseAll();
};

} // namespace Engine
