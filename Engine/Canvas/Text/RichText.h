#pragma once

#include "Engine/Base/Vectors.h"
#include "Engine/Canvas/Text/Font.h"

#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace Engine {

// How a stretch of a text looks where it differs from the rest.
struct TextSpan {
    std::size_t end = 0; // In the text without tags, in UTF-16 units.
    FontStyle style = FontStyle::Normal;
    std::optional<Color> color;
    std::optional<float> size;
};

struct RichText {
    std::u16string text;
    std::vector<TextSpan> spans; // One after the other up to the end of the text.
};

// Reads the tags b, i, color=#RGB[A], #RRGGBB[AA] or NAME ("red") and size=NUMBER and takes them out; any other is left
// as text. With plain text nothing is a tag.
RichText ReadRichText(std::string_view text, FontStyle style, bool hasTags);

} // namespace Engine
