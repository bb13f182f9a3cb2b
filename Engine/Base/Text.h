#pragma once

#include <string>
#include <string_view>

// UTF-8 helpers.
namespace Engine {

// A lone surrogate or a number past the last character becomes U+FFFD.
void AppendUtf8(std::string& text, char32_t character);

// The character at the position, which moves past it. A broken sequence reads as U+FFFD.
char32_t ReadUtf8(std::string_view text, std::size_t& position);

int CountCharacters(std::string_view text);

// Every broken sequence becomes U+FFFD.
std::string RepairUtf8(std::string_view text);

} // namespace Engine
