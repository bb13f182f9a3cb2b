#include "Engine/Base/Text.h"

namespace Engine {

namespace {
constexpr char32_t Replacement = 0xFFFD;

bool IsCharacter(char32_t character)
{
    return character <= 0x10FFFF && (character < 0xD800 || character > 0xDFFF);
}
} // namespace

void AppendUtf8(std::string& text, char32_t character)
{
    if (!IsCharacter(character))
        character = Replacement;
    const auto tail = [&](int shift) { text += static_cast<char>(0x80 | ((character >> shift) & 0x3F)); };
    if (character < 0x80) {
        text += static_cast<char>(character);
    } else if (character < 0x800) {
        text += static_cast<char>(0xC0 | (character >> 6));
        tail(0);
    } else if (character < 0x10000) {
        text += static_cast<char>(0xE0 | (character >> 12));
        tail(6);
        tail(0);
    } else {
        text += static_cast<char>(0xF0 | (character >> 18));
        tail(12);
        tail(6);
        tail(0);
    }
}

char32_t ReadUtf8(std::string_view text, std::size_t& position)
{
    const auto byte = [&](std::size_t i) { return static_cast<unsigned char>(text[i]); };
    const unsigned char first = byte(position);
    if (first < 0x80)
        return text[position++];
    const std::size_t length = first >= 0xF0 ? 4 : first >= 0xE0 ? 3 : 2;
    constexpr char32_t smallest[] = {0, 0, 0x80, 0x800, 0x10000};
    char32_t character = first & (0x7F >> length);
    const bool fits = first >= 0xC2 && first < 0xF5 && position + length <= text.size();
    for (std::size_t i = 1; fits && i < length; i++) {
        if ((byte(position + i) & 0xC0) != 0x80) {
            position++;
            return Replacement;
        }
        character = (character << 6) | (byte(position + i) & 0x3F);
    }
    if (!fits || character < smallest[length] || !IsCharacter(character)) {
        position++;
        return Replacement;
    }
    position += length;
    return character;
}

std::string RepairUtf8(std::string_view text)
{
    std::string repaired;
    repaired.reserve(text.size());
    for (std::size_t position = 0; position < text.size();)
        AppendUtf8(repaired, ReadUtf8(text, position));
    return repaired;
}

} // namespace Engine
