/*
 * Gives keys the names that a player can read, and remembers whether he plays by touch. That
 * memory is one flag in the current world's room, brought up to date whenever PlaysByTouch is
 * asked.
 */
#include "Game/Base/KeyNames.h"

#include "Engine/Input/Input.h"
#include "Engine/Objects/World.h"
#include "Engine/Types/Types.h"
#include "Game/Base/LocalizeString.h"

#include <algorithm>
#include <ranges>

namespace {

struct Statics {
    bool playsByTouch = false;
};

bool WasAnyKeyPressed()
{
    // Starts at 1, so the key with the value 0 is left out, and stops before Count.
    return std::ranges::any_of(
        std::views::iota(1, static_cast<int>(Key::Count)), [](int key) { return Input::WasPressed(Key(key)); });
}

} // namespace

std::string NameOf(Key key)
{
    if (key >= Key::A && key <= Key::Z)
        return Input::LetterOn(key);
    if (key == Key::Space)
        return Utils::Localizations::LocalizeString::GetLocalize("key.space", "Space");
    if (key == Key::Return)
        return "Enter";
    if (key == Key::Escape)
        return "Esc";
    const std::string& name = Engine::TypeOf<Key>().MemberOf(static_cast<int>(key))->name;
    // "Digit7" becomes "7"; other names are shown as the enumeration spells them.
    return name.starts_with("Digit") ? std::string(1, name.back()) : name;
}

bool PlaysByTouch()
{
    bool& playsByTouch = World::Current().Room<Statics>().playsByTouch;
    // A touch wins over a key pressed at the same time. With neither, the last answer stands.
    playsByTouch = !Input::Touches().empty() || (playsByTouch && !WasAnyKeyPressed());
    return playsByTouch;
}
