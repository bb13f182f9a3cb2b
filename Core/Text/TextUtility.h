#pragma once

#include <cstddef>
#include <optional>
#include <string>
#include <string_view>

namespace Halvern::Utility {

enum class TextCaseFormat { Raw = 0, UpperCase = 1, LowerCase = 2, SentenceCase = 3, TitleCase = 4 };

// Letter case, direction and length of texts that people read. A language ("tr", "en-GB") brings its own rules of
// letter case; without one those common to all languages hold. Any thread.
namespace TextUtility {

// Throws std::out_of_range for a number that is no format.
std::string ToCase(std::string_view text, TextCaseFormat format, std::string_view language = {});
// Trims the text; after every delimiter the first letter becomes a capital, all others small ones.
std::string ToSentenceCase(std::string_view text, char delimiter = '.', std::string_view language = {});
std::string ToTitleCase(std::string_view text, std::string_view language = {});

bool IsAnyCharacterRightToLeft(std::string_view text);
// Of the character that begins at this byte. False past the end.
bool IsCharacterRAndAlCat(std::string_view text, std::size_t positionInText);

std::string RemoveWhitespaces(std::string_view text);
// Without white space at its ends, and with one space for each run of it.
std::string CollapseWhitespaces(std::string_view text);
// Text from outside as UTF-8: it is that already, unless it begins with the byte-order mark of another Unicode form.
std::string Decode(std::string_view bytes);
// In UTF-16 units.
int Length(std::string_view text);
// The whole text, against a regular expression. Throws std::invalid_argument for a pattern that is none.
bool Matches(std::string_view text, std::string_view pattern);
// As many whole characters as fit into maxChars UTF-16 units.
std::string Truncate(std::string_view text, int maxChars);
// "true" or "false" in any letter case, with any white space; none for everything else.
std::optional<bool> ParseBool(std::string_view text);

} // namespace TextUtility
} // namespace Halvern::Utility
