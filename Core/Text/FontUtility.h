#pragma once

#include "Engine/Canvas/Text/Font.h"

#include <string_view>

// Which font can show a text. Main thread only.
namespace Halvern::Utility::FontUtility {

// For texts that another font lacks characters of: the engine's own, unless one is set. None when there are no fonts.
Engine::Font* DefaultFont();
void SetDefaultFont(Engine::Font* font);

// With the fonts that stand in for it. Also true for white space, marks without width, and signs that every font draws
// somehow.
bool FontHasCharacter(const Engine::Font& font, char32_t character);
// The font itself, or the default one, after a warning, when it lacks a character. Those past U+FFFF are not looked at.
Engine::Font* ValidateText(Engine::Font& sourceFont, std::string_view text);

} // namespace Halvern::Utility::FontUtility
