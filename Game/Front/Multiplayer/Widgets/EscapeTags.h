#pragma once

#include <string>
#include <string_view>

// For names and lines from outside that go into a label: they look the same, and nothing in them is read as a tag.
inline std::string EscapeTags(std::string_view text)
{
    constexpr std::string_view WordJoiner = "\u2060";
    std::string escaped;
    for (const char character : text) {
        escaped += character;
        if (character == '<')
            escaped += WordJoiner;
    }
    return escaped;
}
