/*
 * Copies a text in one pass and puts a value wherever a numbered place stands.
 */
#include "UI/Localization/CompositeFormat.h"

#include <charconv>

namespace Halvern::Localization {

namespace {

constexpr const char* BrokenFormat = "Input string was not in a correct format.";

// Of what stands between the braces.
const std::string& ValueOf(std::string_view place, const std::vector<std::string>& values)
{
    // Of "0,8:N2" only "0" is left; without a separator the whole place stays.
    const std::string_view digits = place.substr(0, place.find_first_of(",:"));
    std::size_t index = 0;
    const auto [end, error] = std::from_chars(digits.data(), digits.data() + digits.size(), index);
    // The number has to fill all the digits, so an empty place, "1a" and an index that overflows
    // are refused.
    if (error != std::errc() || end != digits.data() + digits.size())
        throw FormatException(BrokenFormat);
    if (index >= values.size())
        throw FormatException("There is no value for the place {" + std::string(digits) + "}.");
    return values[index];
}

} // namespace

std::string CompositeFormat(std::string_view text, const std::vector<std::string>& values)
{
    std::string result;
    for (std::size_t i = 0; i < text.size(); i++) {
        if (text[i] != '{' && text[i] != '}') {
            result += text[i];
        } else if (i + 1 < text.size() && text[i + 1] == text[i]) {
            // Writes one brace and steps onto the second, which the loop then passes.
            result += text[i++];
        } else {
            const std::size_t close = text.find('}', i);
            // A single '}' finds itself, so close equals i; npos means an opening brace without an
            // end.
            if (close == i || close == std::string_view::npos)
                throw FormatException(BrokenFormat);
            result += ValueOf(text.substr(i + 1, close - i - 1), values);
            i = close;
        }
    }
    return result;
}

} // namespace Halvern::Localization
