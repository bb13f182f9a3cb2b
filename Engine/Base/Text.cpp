/*
 * Converts between UTF-8 bytes and single characters, leaning on ICU's macros; the repair is a
 * read and an append for each character in turn.
 */
#include "Engine/Base/Text.h"

#include <unicode/utf8.h>

#include <algorithm>

namespace Engine {

void AppendUtf8(std::string& text, char32_t character)
{
    constexpr char32_t replacement = 0xFFFD;
    constexpr char32_t last = 0x10FFFF;
    if (character > last || U_IS_SURROGATE(character))
        character = replacement;
    char bytes[U8_MAX_LENGTH];
    std::size_t length = 0;
    // This macro checks nothing itself, so the bad values must be replaced before it.
    U8_APPEND_UNSAFE(bytes, length, character);
    text.append(bytes, length);
}

char32_t ReadUtf8(std::string_view text, std::size_t& position)
{
    UChar32 character = 0;
    U8_NEXT_OR_FFFD(text.data(), position, text.size(), character);
    return static_cast<char32_t>(character);
}

int CountCharacters(std::string_view text)
{
    // Counts the bytes that don't continue a character: é is C3 A9 and counts once.
    return static_cast<int>(
        std::ranges::count_if(text, [](char unit) { return (static_cast<unsigned char>(unit) & 0xC0) != 0x80; }));
}

std::string RepairUtf8(std::string_view text)
{
    std::string repaired;
    repaired.reserve(text.size());
    // Each read moves at least one byte on, so the loop ends.
    for (std::size_t position = 0; position < text.size();)
        AppendUtf8(repaired, ReadUtf8(text, position));
    return repaired;
}

} // namespace Engine
