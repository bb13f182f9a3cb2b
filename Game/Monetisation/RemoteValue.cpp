/*
 * Keeps the fetched settings as one table of texts in the current world and converts a text at
 * each read. The number and boolean reads go through the text read, trim its result and give their
 * default when it does not fit. A fetch stores the new table before it raises the event, so
 * listeners already read the new values.
 */
#include "Game/Monetisation/RemoteValue.h"

#include "Core/Text/TextUtility.h"
#include "Engine/Objects/World.h"

#include <charconv>
#include <optional>

namespace {

struct Values {
    // Empty until the first fetch. A fetched table without entries still counts as loaded.
    std::optional<RemoteValue::Table> table;
    Event<> loadingSucceeded;
};

Values& TheValues()
{
    return World::Current().Room<Values>();
}

std::string Trimmed(std::string_view keyName)
{
    constexpr const char* blanks = " \t\r\n";
    std::string text = RemoteValue::GetParameter(keyName);
    // For a text of blanks alone the search gives npos, and npos + 1 wraps round to 0, so the
    // whole text is erased.
    text.erase(text.find_last_not_of(blanks) + 1);
    return text.erase(0, text.find_first_not_of(blanks));
}

template<class Number>
Number Parsed(std::string_view text, Number fallback)
{
    // from_chars accepts no leading plus. "+5" is read as 5, while "+-5" keeps its plus and so
    // gives the fallback rather than -5.
    if (text.starts_with('+') && !text.starts_with("+-"))
        text.remove_prefix(1);
    Number number{};
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    // The number must use up the whole text: "12abc" gives the fallback, as do an empty text, a
    // number out of range, infinity and NaN.
    return error == std::errc() && end == text.data() + text.size() && std::isfinite(number) ? number : fallback;
}

} // namespace

bool RemoteValue::IsRemoteConfigLoaded()
{
    return TheValues().table.has_value();
}

Event<>& RemoteValue::RemoteConfigLoadingSucceeded()
{
    return TheValues().loadingSucceeded;
}

void RemoteValue::RemoteConfigFetchedSuccess(Table config)
{
    TheValues().table = std::move(config);
    RemoteConfigLoadingSucceeded().Raise();
}

std::string RemoteValue::GetParameter(std::string_view keyName, const char* defaultValue)
{
    const auto& table = TheValues().table;
    if (!table)
        return defaultValue;
    const auto found = table->find(keyName);
    return found == table->end() ? defaultValue : found->second;
}

int RemoteValue::GetParameter(std::string_view keyName, int defaultValue)
{
    return Parsed(Trimmed(keyName), defaultValue);
}

float RemoteValue::GetParameter(std::string_view keyName, float defaultValue)
{
    std::string text = Trimmed(keyName);
    // "1,250.5" is read as 1250.5.
    std::erase(text, ',');
    return Parsed(text, defaultValue);
}

bool RemoteValue::GetParameter(std::string_view keyName, bool defaultValue)
{
    using namespace Halvern::Utility;
    const std::string text = TextUtility::ToCase(Trimmed(keyName), TextCaseFormat::UpperCase);
    return text == "TRUE" || (text != "FALSE" && defaultValue);
}
