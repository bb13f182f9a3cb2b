/*
 * Turns text into a colour: first as ReadColor takes it, then as a name in the palette document,
 * with an opacity after the first space.
 */
#include "Engine/Objects/Palette.h"

#include "Engine/Base/Maths.h"
#include "Engine/Base/PlainLog.h"
#include "Engine/Objects/SceneReader.h"
#include "Engine/Objects/World.h"

#include <charconv>

namespace Engine {
namespace {

struct Names {
    Names() { SceneReader::Parse("Palette", document); }

    JsonValue document;
};

// "80%" gives 0.8 and "150%" is clamped to 1. False without digits, or when anything but a single
// % follows them.
bool ReadOpacity(std::string_view text, float& opacity)
{
    int percent = 0;
    const char* end = std::from_chars(text.data(), text.data() + text.size(), percent).ptr;
    opacity = Clamp01(static_cast<float>(percent) / 100);
    return end != text.data() && std::string_view(end, text.data() + text.size()) == "%";
}

} // namespace

bool Palette::Read(std::string_view text, Color& color)
{
    if (ReadColor(text, color))
        return true;
    const std::size_t space = text.find(' ');
    // Without a space substr takes the whole text. "Navy 80%" is looked up as "Navy" and leaves
    // "80%" for the opacity.
    const JsonValue* named = World::Current().Room<Names>().document.Find(text.substr(0, space));
    if (!named || !ReadColor(named->text, color))
        return false;
    return space == std::string_view::npos || ReadOpacity(text.substr(space + 1), color.a);
}

Color Palette::Get(std::string_view name)
{
    Color color;
    if (!Read(name, color))
        PlainLog::Error("There is no colour \"" + std::string(name) + "\".");
    return color;
}

} // namespace Engine
