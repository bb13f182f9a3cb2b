#pragma once

#include <string>
#include <string_view>

// The text with the value wherever the placeholder ("{NAME}") stands.
inline std::string FillIn(std::string text, std::string_view placeholder, std::string_view value)
{
    for (auto at = text.find(placeholder); at != std::string::npos; at = text.find(placeholder, at + value.size()))
        text.replace(at, placeholder.size(), value);
    return text;
}
