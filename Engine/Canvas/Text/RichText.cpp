/*
 * Turns UTF-8 text with tags into UTF-16 text without them, plus the spans that tell how each
 * stretch looks. ReadRichText walks the text once and hands what stands between '<' and '>' to a
 * TagReader, which keeps the open tags as counters and stacks. A tag that it takes closes the span
 * before it, unless that is empty; what it refuses is copied as plain characters.
 */
#include "Engine/Canvas/Text/RichText.h"

#include "Engine/Base/Text.h"

#include <unicode/utf16.h>

#include <algorithm>
#include <charconv>

namespace Engine {

namespace {

// Shifts one part after another out of the number: "F80" is 0xF80, so red is 0xF80 >> 8 & 15 = 15
// of 15, green 8 of 15 and blue 0. Without digits for opacity the color is opaque.
std::optional<Color> ReadColor(std::string_view digits)
{
    std::uint32_t number = 0;
    const auto [end, error] = std::from_chars(digits.data(), digits.data() + digits.size(), number, 16);
    // Everything must be read: "12G" stops at the G, and more than eight digits may overflow. No
    // digits at all are an error too.
    if (error != std::errc() || end != digits.data() + digits.size())
        return {};
    const bool isShort = digits.size() == 3 || digits.size() == 4;
    if (!isShort && digits.size() != 6 && digits.size() != 8)
        return {};
    const bool hasOpacity = digits.size() % 4 == 0;
    const std::uint32_t largest = isShort ? 15 : 255;
    const auto part = [&](std::size_t index) {
        const std::size_t after = (hasOpacity ? 3 : 2) - index;
        return static_cast<float>(number >> after * (isShort ? 4 : 8) & largest) / static_cast<float>(largest);
    };
    return Color{part(0), part(1), part(2), hasOpacity ? part(3) : 1};
}

struct NamedColor {
    std::string_view name;
    std::string_view digits;
};

constexpr NamedColor NamedColors[] = {{"black", "000"}, {"blue", "00F"}, {"brown", "A52A2A"}, {"cyan", "0FF"},
    {"gray", "808080"}, {"green", "008000"}, {"grey", "808080"}, {"lime", "0F0"}, {"magenta", "F0F"},
    {"orange", "FFA500"}, {"purple", "800080"}, {"red", "F00"}, {"silver", "C0C0C0"}, {"white", "FFF"},
    {"yellow", "FF0"}};

std::optional<Color> FindColor(std::string_view value)
{
    if (value.starts_with('#'))
        return ReadColor(value.substr(1));
    const auto* named = std::ranges::find(NamedColors, value, &NamedColor::name);
    return named == std::end(NamedColors) ? std::nullopt : ReadColor(named->digits);
}

class TagReader {
public:
    explicit TagReader(FontStyle style)
        : style(style)
    {
    }

    TextSpan Look(std::size_t end) const
    {
        // The tags only add to the style of the whole text: in a bold one, a closing b does not
        // end the bold.
        const bool bold = isBold > 0 || IsBold(style);
        const bool italic = isItalic > 0 || IsItalic(style);
        TextSpan span{end, static_cast<FontStyle>((bold ? 1 : 0) + (italic ? 2 : 0)), {}, {}};
        if (!colors.empty())
            span.color = colors.back();
        if (!sizes.empty())
            span.size = sizes.back();
        return span;
    }

    // False for what is not a tag.
    bool Take(std::string_view tag)
    {
        if (tag == "b" || tag == "/b")
            return Change(isBold, tag);
        if (tag == "i" || tag == "/i")
            return Change(isItalic, tag);
        if (tag == "/color")
            return Drop(colors);
        if (tag == "/size")
            return Drop(sizes);
        const std::size_t sign = tag.find('=');
        if (sign == std::string_view::npos)
            return false;
        std::string_view value = tag.substr(sign + 1);
        // A lone quote is both front and back, hence the check of the size.
        if (value.size() > 1 && value.front() == '"' && value.back() == '"')
            value = value.substr(1, value.size() - 2);
        if (tag.substr(0, sign) == "color") {
            const auto color = FindColor(value);
            if (color)
                colors.push_back(*color);
            return color.has_value();
        }
        float size = 0;
        if (tag.substr(0, sign) != "size"
            || std::from_chars(value.data(), value.data() + value.size(), size).ec != std::errc())
            return false;
        sizes.push_back(std::clamp(size, 1.0f, 1000.0f));
        return true;
    }

private:
    static bool Change(int& depth, std::string_view tag)
    {
        // Stops at 0, so that a closing tag too many does not use up the next opening one.
        depth = std::max(0, depth + (tag[0] == '/' ? -1 : 1));
        return true;
    }
    template<class T>
    static bool Drop(std::vector<T>& open)
    {
        if (!open.empty())
            open.pop_back();
        return true;
    }

    FontStyle style;
    int isBold = 0;
    int isItalic = 0;
    std::vector<Color> colors;
    std::vector<float> sizes;
};

} // namespace

RichText ReadRichText(std::string_view text, FontStyle style, bool hasTags)
{
    RichText result;
    result.text.reserve(text.size());
    TagReader tags(style);
    for (std::size_t position = 0; position < text.size();) {
        if (hasTags && text[position] == '<') {
            const std::size_t close = text.find('>', position);
            // Asked for before Take changes the state, since the text up to here still has the old
            // look.
            const TextSpan before = tags.Look(result.text.size());
            if (close != std::string_view::npos && tags.Take(text.substr(position + 1, close - position - 1))) {
                // Tags that follow one another have no text between them, and an empty span is not
                // stored.
                const std::size_t begun = result.spans.empty() ? 0 : result.spans.back().end;
                if (before.end > begun)
                    result.spans.push_back(before);
                position = close + 1;
                continue;
            }
        }
        // ReadUtf8 moves the position on. A '<' that opened no tag arrives here too and is copied.
        char32_t character = ReadUtf8(text, position);
        if (character == U'\t')
            character = U' '; // Fonts have no glyph for it.
        if (character > 0xFFFF)
            result.text.push_back(static_cast<char16_t>(U16_LEAD(character)));
        result.text.push_back(static_cast<char16_t>(character > 0xFFFF ? U16_TRAIL(character) : character));
    }
    // Pushed even for an empty text: there is at least one span, and the last one ends with the
    // text. TextLayout steps through the spans without a check for their end and counts on this.
    result.spans.push_back(tags.Look(result.text.size()));
    return result;
}

} // namespace Engine
