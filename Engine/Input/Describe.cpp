/*
 * Registers the names of keys, mouse buttons and touch phases, each paired with its value. The
 * pairs carry their values, so their order here does not decide what a name means.
 */
#include "Engine/Input/Input.h"
#include "Engine/Types/Types.h"

namespace Engine {

void DescribeInput(Types& types)
{
    // Key::Count has no name, as it only sizes the table of key states in Input.cpp. A new key
    // needs a pair here and, to be heard from a keyboard, a place in KeyAt.
    types.AddEnumeration<Key>("Key",
        {{"None", Key::None}, {"A", Key::A}, {"B", Key::B}, {"C", Key::C}, {"D", Key::D}, {"E", Key::E}, {"F", Key::F},
            {"G", Key::G}, {"H", Key::H}, {"I", Key::I}, {"J", Key::J}, {"K", Key::K}, {"L", Key::L}, {"M", Key::M},
            {"N", Key::N}, {"O", Key::O}, {"P", Key::P}, {"Q", Key::Q}, {"R", Key::R}, {"S", Key::S}, {"T", Key::T},
            {"U", Key::U}, {"V", Key::V}, {"W", Key::W}, {"X", Key::X}, {"Y", Key::Y}, {"Z", Key::Z},
            {"Digit0", Key::Digit0}, {"Digit1", Key::Digit1}, {"Digit2", Key::Digit2}, {"Digit3", Key::Digit3},
            {"Digit4", Key::Digit4}, {"Digit5", Key::Digit5}, {"Digit6", Key::Digit6}, {"Digit7", Key::Digit7},
            {"Digit8", Key::Digit8}, {"Digit9", Key::Digit9}, {"F1", Key::F1}, {"F2", Key::F2}, {"F3", Key::F3},
            {"F4", Key::F4}, {"F5", Key::F5}, {"F6", Key::F6}, {"F7", Key::F7}, {"F8", Key::F8}, {"F9", Key::F9},
            {"F10", Key::F10}, {"F11", Key::F11}, {"F12", Key::F12}, {"Up", Key::Up}, {"Down", Key::Down},
            {"Left", Key::Left}, {"Right", Key::Right}, {"Space", Key::Space}, {"Return", Key::Return},
            {"Escape", Key::Escape}, {"Tab", Key::Tab}, {"Backspace", Key::Backspace}, {"Delete", Key::Delete},
            {"Home", Key::Home}, {"End", Key::End}, {"PageUp", Key::PageUp}, {"PageDown", Key::PageDown},
            {"LeftShift", Key::LeftShift}, {"RightShift", Key::RightShift}, {"LeftControl", Key::LeftControl},
            {"RightControl", Key::RightControl}, {"LeftAlt", Key::LeftAlt}, {"RightAlt", Key::RightAlt},
            {"Minus", Key::Minus}, {"Equals", Key::Equals}, {"Comma", Key::Comma}, {"Period", Key::Period},
            {"Slash", Key::Slash}, {"Backquote", Key::Backquote}});
    // Input.cpp keeps the states of exactly three buttons and uses these values as indices, so a
    // fourth would need more room there too.
    types.AddEnumeration<MouseButton>(
        "MouseButton", {{"Left", MouseButton::Left}, {"Right", MouseButton::Right}, {"Middle", MouseButton::Middle}});
    // Ended and Cancelled both finish a touch; Input::ReleaseAll uses the latter for touches that
    // it cuts short.
    types.AddEnumeration<TouchPhase>("TouchPhase",
        {{"Began", TouchPhase::Began}, {"Moved", TouchPhase::Moved}, {"Resting", TouchPhase::Resting},
            {"Ended", TouchPhase::Ended}, {"Cancelled", TouchPhase::Cancelled}});
}

} // namespace Engine
