/*
 * Holds the fetched table of remote values and turns its texts into numbers, switches and lists.
 * InitializeAndFetch allows one fetch at a time; its outcome clears the fetching flag and raises
 * one of two events, and a failure leaves an earlier table in use. The typed getters start from
 * the text getter, and fall back on a default, or an empty list, when the text cannot be read.
 */
#include "Game/Front/Monetisation/RemoteValue.h"

#include "Core/Services/Core.h"
#include "Core/Services/Interfaces/IFirebaseRemoteConfigService.h"
#include "Core/Text/TextUtility.h"
#include "Engine/Objects/World.h"

#include <charconv>
#include <optional>
#include <utility>

namespace {

struct Values {
    std::optional<RemoteValue::Table> table;
    bool isFetching = false;
    Event<> loadingSucceeded;
    Event<> loadingFailed;
};

Values& TheValues()
{
    return World::Current().Room<Values>();
}

std::string Upper(std::string_view text)
{
    using namespace Halvern::Utility;
    return TextUtility::ToCase(std::string(text), TextCaseFormat::UpperCase);
}

std::string Trimmed(std::string text)
{
    constexpr const char* blanks = " \t\r\n";
    // For a text of blanks alone the search gives npos, and npos + 1 is 0, so everything is
    // erased.
    text.erase(text.find_last_not_of(blanks) + 1);
    return text.erase(0, text.find_first_not_of(blanks));
}

template<class Number>
std::optional<Number> Parse(std::string text)
{
    text = Trimmed(std::move(text));
    // Commas in fractions are taken as separators of thousands: "1,500.5" gives 1500.5, and "1,5"
    // gives 15.
    if constexpr (std::is_floating_point_v<Number>)
        std::erase(text, ',');
    // from_chars takes no leading plus. "+-5" keeps its plus and is thus refused rather than read
    // as -5.
    if (text.starts_with('+') && !text.starts_with("+-"))
        text.erase(0, 1);
    Number number{};
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    // The whole text must be one number in range, so "12a" gives nothing; "inf" and "nan" would
    // parse as floats and are refused here.
    if (error != std::errc() || end != text.data() + text.size() || !std::isfinite(number))
        return {};
    return number;
}

template<class Number>
std::vector<Number> ParseAll(const std::vector<std::string>& texts)
{
    std::vector<Number> numbers;
    for (const std::string& text : texts) {
        const std::optional<Number> number = Parse<Number>(text);
        if (!number)
            return {};
        numbers.push_back(*number);
    }
    return numbers;
}

} // namespace

void RemoteValue::InitializeAndFetch(bool forceFetch)
{
    if (IsFetching()) {
        Log::Error("[Vortle] [RemoteValue] [InitializeAndFetch] IsFetching: true");
        return;
    }
    if (IsRemoteConfigLoaded() && !forceFetch)
        return RemoteConfigLoadingSucceeded().Raise();
    // Set before asking, since the service may answer within the call.
    TheValues().isFetching = true;
    const bool isAsked = Core::Try<Halvern::Firebase::IFirebaseRemoteConfigService>(
        [](auto& service) { service.FetchRemoteConfig(RemoteConfigFetchedSuccess, RemoteConfigFetchedFail); });
    // Nobody will answer when the service was not asked, so the failure is reported here, unless
    // an answer has already cleared the flag.
    if (!isAsked && IsFetching())
        RemoteConfigFetchedFail();
}

bool RemoteValue::IsRemoteConfigLoaded()
{
    return TheValues().table.has_value();
}

bool RemoteValue::IsFetching()
{
    return TheValues().isFetching;
}

Event<>& RemoteValue::RemoteConfigLoadingSucceeded()
{
    return TheValues().loadingSucceeded;
}

Event<>& RemoteValue::RemoteConfigLoadingFailed()
{
    return TheValues().loadingFailed;
}

void RemoteValue::RemoteConfigFetchedSuccess(Table config)
{
    TheValues().table = std::move(config);
    // Table and flag are in place before the event, so a listener can read values or fetch again.
    TheValues().isFetching = false;
    RemoteConfigLoadingSucceeded().Raise();
}

void RemoteValue::RemoteConfigFetchedFail()
{
    TheValues().isFetching = false;
    RemoteConfigLoadingFailed().Raise();
}

std::string RemoteValue::GetParameter(std::string_view keyName, const char* defaultValue, bool toUpper)
{
    std::string_view text = defaultValue;
    if (const auto& table = TheValues().table) {
        if (const auto found = table->find(keyName); found != table->end())
            text = found->second;
    }
    return toUpper ? Upper(text) : std::string(text);
}

int RemoteValue::GetParameter(std::string_view keyName, int defaultValue)
{
    return Parse<int>(GetParameter(keyName)).value_or(defaultValue);
}

float RemoteValue::GetParameter(std::string_view keyName, float defaultValue)
{
    return Parse<float>(GetParameter(keyName)).value_or(defaultValue);
}

bool RemoteValue::GetParameter(std::string_view keyName, bool defaultValue)
{
    return ToBool(GetParameter(keyName), defaultValue);
}

bool RemoteValue::ToBool(std::string text, bool defaultValue)
{
    text = Upper(Trimmed(std::move(text)));
    // A text that is neither, such as "1" or "yes", gives the default.
    return text == "TRUE" || (text != "FALSE" && defaultValue);
}

std::vector<std::string> RemoteValue::GetSplitParameters(
    char separator, std::string_view keyName, const char* defaultValue)
{
    const std::string text = GetParameter(keyName, defaultValue);
    const std::size_t first = text.find_first_not_of(separator);
    if (first == std::string::npos)
        return {};
    const std::size_t end = text.find_last_not_of(separator) + 1;
    // Separators at the ends are dropped, those within are not: ";a;;b;" gives "a", "" and "b".
    std::vector<std::string> parts(1);
    for (std::size_t i = first; i < end; ++i) {
        if (text[i] == separator)
            parts.emplace_back();
        else
            parts.back() += text[i];
    }
    return parts;
}

std::vector<int> RemoteValue::GetSplitParametersInt(char separator, std::string_view keyName, const char* defaultValue)
{
    // One part that is no number empties the whole list: "1;;2" gives none, because of the empty
    // part between.
    return ParseAll<int>(GetSplitParameters(separator, keyName, defaultValue));
}

std::vector<float> RemoteValue::GetSplitParametersFloat(
    char separator, std::string_view keyName, const char* defaultValue)
{
    return ParseAll<float>(GetSplitParameters(separator, keyName, defaultValue));
}
