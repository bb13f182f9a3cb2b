#include "Core/Text/FontUtility.h"

#include "Core/Logging/Log.h"
#include "Engine/Base/Text.h"

#include <unicode/uchar.h>

#include <string>

namespace Halvern::Utility {
namespace {

Engine::Ref<Engine::Font> defaultFont;

} // namespace

Engine::Font* FontUtility::DefaultFont()
{
    return defaultFont ? defaultFont.Get() : Engine::Font::Default();
}

void FontUtility::SetDefaultFont(Engine::Font* font)
{
    defaultFont = font;
}

bool FontUtility::FontHasCharacter(const Engine::Font& font, char32_t character)
{
    return std::u32string_view(U"\t\n\r\u007F\u00A0\u2011\u2019\u202F").find(character) != std::u32string_view::npos
        || u_charType(static_cast<UChar32>(character)) == U_FORMAT_CHAR || font.For(character).Has(character);
}

Engine::Font* FontUtility::ValidateText(Engine::Font& sourceFont, std::string_view text)
{
    for (std::size_t position = 0; position < text.size();) {
        const std::size_t begin = position;
        const char32_t character = Engine::ReadUtf8(text, position);
        if (character > 0xFFFF || FontHasCharacter(sourceFont, character))
            continue;
        Log::WarningFormat("Unsupported character {0} ({1}) in text \"{2}\"", text.substr(begin, position - begin),
            static_cast<unsigned>(character), text);
        return DefaultFont();
    }
    return &sourceFont;
}

} // namespace Halvern::Utility
