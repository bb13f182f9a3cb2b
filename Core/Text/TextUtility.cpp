#include "Core/Text/TextUtility.h"

#include "Engine/Base/Text.h"

#include <stdexcept>
#include <unicode/locid.h>
#include <unicode/regex.h>
#include <unicode/uchar.h>
#include <unicode/ucnv.h>
#include <unicode/unistr.h>
#include <utility>

namespace Halvern::Utility {
namespace {

icu::UnicodeString FromUtf8(std::string_view text)
{
    return icu::UnicodeString::fromUTF8({text.data(), static_cast<std::int32_t>(text.size())});
}

std::string ToUtf8(const icu::UnicodeString& text)
{
    std::string bytes;
    return text.toUTF8String(bytes);
}

icu::Locale LocaleOf(std::string_view language)
{
    return language.empty() ? icu::Locale::getRoot() : icu::Locale::createCanonical(std::string(language).c_str());
}

std::size_t FindVisible(std::string_view text)
{
    std::size_t position = 0;
    while (position < text.size()) {
        std::size_t next = position;
        if (!u_isUWhiteSpace(static_cast<UChar32>(Engine::ReadUtf8(text, next))))
            break;
        position = next;
    }
    return position;
}

// Keeps the white space at its beginning; nothing else makes it empty.
std::string ToSentence(std::string_view segment, const icu::Locale& locale)
{
    const std::size_t first = FindVisible(segment);
    if (first == segment.size())
        return {};
    std::size_t rest = first;
    Engine::ReadUtf8(segment, rest);
    return std::string(segment.substr(0, first)) + ToUtf8(FromUtf8(segment.substr(first, rest - first)).toUpper(locale))
        + ToUtf8(FromUtf8(segment.substr(rest)).toLower(locale));
}

} // namespace

std::string TextUtility::ToCase(std::string_view text, TextCaseFormat format, std::string_view language)
{
    switch (format) {
    case TextCaseFormat::Raw:
        return std::string(text);
    case TextCaseFormat::UpperCase:
        return ToUtf8(FromUtf8(text).toUpper(LocaleOf(language)));
    case TextCaseFormat::LowerCase:
        return ToUtf8(FromUtf8(text).toLower(LocaleOf(language)));
    case TextCaseFormat::SentenceCase:
        return ToSentenceCase(text, '.', language);
    case TextCaseFormat::TitleCase:
        return ToTitleCase(text, language);
    }
    throw std::out_of_range("Unsupported TextCaseFormat");
}

std::string TextUtility::ToSentenceCase(std::string_view text, char delimiter, std::string_view language)
{
    const std::string trimmed = ToUtf8(FromUtf8(text).trim());
    const icu::Locale locale = LocaleOf(language);
    std::string result;
    std::size_t begin = 0;
    while (begin < trimmed.size()) {
        const std::size_t end = trimmed.find(delimiter, begin);
        result += ToSentence(std::string_view(trimmed).substr(begin, end - begin), locale);
        if (end == std::string::npos)
            break;
        result += delimiter;
        begin = end + 1;
    }
    return result;
}

std::string TextUtility::ToTitleCase(std::string_view text, std::string_view language)
{
    const icu::Locale locale = LocaleOf(language);
    return ToUtf8(FromUtf8(text).toLower(locale).toTitle(nullptr, locale));
}

bool TextUtility::IsAnyCharacterRightToLeft(std::string_view text)
{
    for (std::size_t position = 0; position < text.size(); Engine::ReadUtf8(text, position)) {
        if (IsCharacterRAndAlCat(text, position))
            return true;
    }
    return false;
}

bool TextUtility::IsCharacterRAndAlCat(std::string_view text, std::size_t positionInText)
{
    if (positionInText >= text.size())
        return false;
    const UCharDirection direction = u_charDirection(static_cast<UChar32>(Engine::ReadUtf8(text, positionInText)));
    return direction == U_RIGHT_TO_LEFT || direction == U_RIGHT_TO_LEFT_ARABIC;
}

std::string TextUtility::RemoveWhitespaces(std::string_view text)
{
    std::string result;
    for (std::size_t position = 0; position < text.size();) {
        const char32_t character = Engine::ReadUtf8(text, position);
        if (!u_isUWhiteSpace(static_cast<UChar32>(character)))
            Engine::AppendUtf8(result, character);
    }
    return result;
}

std::string TextUtility::CollapseWhitespaces(std::string_view text)
{
    std::string result;
    bool owesSpace = false;
    for (std::size_t position = 0; position < text.size();) {
        const char32_t character = Engine::ReadUtf8(text, position);
        if (u_isUWhiteSpace(static_cast<UChar32>(character))) {
            owesSpace = !result.empty();
            continue;
        }
        if (std::exchange(owesSpace, false))
            result += ' ';
        Engine::AppendUtf8(result, character);
    }
    return result;
}

std::string TextUtility::Decode(std::string_view bytes)
{
    const auto size = static_cast<std::int32_t>(bytes.size());
    std::int32_t markSize = 0;
    UErrorCode error = U_ZERO_ERROR;
    const char* encoding = ucnv_detectUnicodeSignature(bytes.data(), size, &markSize, &error);
    if (!encoding)
        return Engine::RepairUtf8(bytes);
    return ToUtf8(icu::UnicodeString(bytes.data() + markSize, size - markSize, encoding));
}

int TextUtility::Length(std::string_view text)
{
    return FromUtf8(text).length();
}

bool TextUtility::Matches(std::string_view text, std::string_view pattern)
{
    const icu::UnicodeString input = FromUtf8(text);
    UErrorCode status = U_ZERO_ERROR;
    icu::RegexMatcher matcher(FromUtf8(pattern), input, 0, status);
    if (U_FAILURE(status))
        throw std::invalid_argument("No regular expression: " + std::string(pattern));
    return matcher.matches(status);
}

std::string TextUtility::Truncate(std::string_view text, int maxChars)
{
    std::size_t end = 0;
    for (std::size_t position = 0; position < text.size(); end = position) {
        maxChars -= Engine::ReadUtf8(text, position) > 0xFFFF ? 2 : 1;
        if (maxChars < 0)
            break;
    }
    return std::string(text.substr(0, end));
}

std::optional<bool> TextUtility::ParseBool(std::string_view text)
{
    const std::string word = ToCase(RemoveWhitespaces(text), TextCaseFormat::LowerCase);
    if (word != "true" && word != "false")
        return std::nullopt;
    return word == "true";
}

} // namespace Halvern::Utility
