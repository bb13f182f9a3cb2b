/*
 * Reads JSON text into property trees and writes trees and strings back as JSON. Reading goes
 * through Engine::ReadJson; Explain puts a failure into words for the InvalidJsonFormatException,
 * while bare words and doubled names are logged. ParseJsonToPropertyTree reads a tree from inside
 * a longer text and reports where its closing bracket stands. Writing goes through AppendTree and
 * AppendEnquoted down to AppendEscaped, and PrettyPrintJson lays out text that is already
 * finished.
 */
#include "Core/Serialization/JsonText.h"

#include "Core/Logging/Log.h"
#include "Core/Serialization/Json.h"
#include "Engine/Base/Json.h"
#include "Engine/Base/Text.h"

#include <algorithm>
#include <cctype>
#include <iterator>

namespace Halvern {
namespace {

// Says where the text went wrong, and why.
std::string Explain(std::string_view text, const Engine::JsonError& error)
{
    // Past the end there is no character to show, and the code below indexes the text at
    // error.position.
    if (error.position >= text.size() || error.message.starts_with("The incoming"))
        return error.message;
    // Takes up to ten bytes before the error and 30 in all: position 25 shows bytes 15 to 44. The
    // cut may fall inside a character, hence RepairUtf8.
    const std::size_t start = error.position < 10 ? 0 : error.position - 10;
    const std::string excerpt = Engine::RepairUtf8(text.substr(start, 30));
    const std::string place = Format("JSON error at '{0}' '{1}': ", error.position, excerpt);
    const char found = text[error.position];
    const bool followsWord = error.position > 0 && std::isalnum(static_cast<unsigned char>(text[error.position - 1]));
    if (found == '"' && followsWord)
        return place + "Read a '\"' character, but currently parsing unenquoted value, this is not allowed!";
    if (!error.message.starts_with("a name") || std::string_view("{}[]").find(found) != std::string_view::npos)
        return place + Engine::RepairUtf8(error.message);
    if (found == ':')
        return place + "Read a ':' character, but there is no key before it.";
    std::size_t end = error.position;
    std::string character;
    Engine::AppendUtf8(character, Engine::ReadUtf8(text, end));
    return place
        + Format(
            "Read a '{0}' character, but because currently not parsing neither key, nor value, this is not allowed.",
            character);
}

// Of the first level that opens in the text; its length when that never closes.
std::size_t FindClosingBracket(std::string_view text)
{
    int level = 0;
    bool isInText = false;
    // Brackets in quotes do not count, and a backslash there skips the next character, so an
    // escaped quote does not end the text. For {"a":[1]} the level goes 1, 2, 1, 0 and the result
    // is 8.
    for (std::size_t i = 0; i < text.size(); i++) {
        const char c = text[i];
        if (c == '"')
            isInText = !isInText;
        else if (isInText)
            i += c == '\\';
        else if (c == '{' || c == '[')
            level++;
        else if ((c == '}' || c == ']') && --level == 0)
            return i;
    }
    return text.size();
}

bool MustEscape(char32_t character)
{
    struct Range {
        char32_t first, last;
    };
    // Control characters and those that cannot be seen.
    constexpr Range ranges[] = {{0x7F, 0x9F}, {0xAD, 0xAD}, {0x600, 0x604}, {0x70F, 0x70F}, {0x17B4, 0x17B5},
        {0x200C, 0x200F}, {0x2028, 0x202F}, {0x2060, 0x206F}, {0xFEFF, 0xFEFF}, {0xFFF0, 0xFFFF}};
    return std::ranges::any_of(
        ranges, [character](Range range) { return character >= range.first && character <= range.last; });
}

void AppendEscaped(std::string& result, std::string_view text)
{
    constexpr std::string_view characters = "\b\t\n\f\r\"\\";
    constexpr std::string_view names = "btnfr\"\\";
    for (std::size_t position = 0; position < text.size();) {
        const char c = text[position];
        if (const std::size_t found = characters.find(c); found != std::string_view::npos) {
            result += '\\';
            result += names[found];
            position++;
        } else if (c >= 0x20 && c < 0x7F) {
            result += c;
            position++;
        } else if (const char32_t character = Engine::ReadUtf8(text, position);
            character < 0x20 || MustEscape(character)) {
            fmt::format_to(std::back_inserter(result), "\\u{:04x}", static_cast<unsigned>(character));
        } else {
            Engine::AppendUtf8(result, character);
        }
    }
}

void AppendTree(std::string& result, const PropertyTree& tree)
{
    const bool isArray = tree.HasSequentialLayout();
    result += isArray ? '[' : '{';
    bool isFirst = true;
    // Arrays drop the keys. Both loops below share isFirst, so a comma also falls between the last
    // plain value and the first nested tree.
    const auto begin = [&](const std::string& key) {
        if (!isFirst)
            result += ',';
        isFirst = false;
        if (!isArray) {
            AppendEnquoted(result, key);
            result += ':';
        }
    };
    for (const auto& [key, property] : tree.Properties()) {
        begin(key);
        // A value without quotes goes in unescaped, so its text must already be valid JSON, such
        // as 12 or true.
        if (property->EnquoteValue())
            AppendEnquoted(result, property->Value());
        else
            result += property->Value();
    }
    for (const auto& [key, subTree] : tree.PropertyTrees()) {
        begin(key);
        AppendTree(result, *subTree);
    }
    result += isArray ? ']' : '}';
}

} // namespace

void AppendEnquoted(std::string& json, std::string_view text)
{
    json += '"';
    AppendEscaped(json, text);
    json += '"';
}

std::shared_ptr<PropertyTree> Json::GetPropertyTreeFromJson(std::string_view text)
{
    if (text.empty())
        return std::make_shared<PropertyTree>();
    Engine::JsonValue value;
    Engine::JsonError error;
    Engine::JsonOptions options;
    // ParseJsonToPropertyTree passes everything from its opening bracket on, so more text may
    // follow the document.
    options.ignoresRest = true;
    options.onBareWord = [](std::string_view word) {
        Log::ErrorFormat(
            "The value {0} is not a proper unescaped value in JSON. This will throw exceptions in future updates",
            word);
    };
    options.onDoubledName = [](std::string_view name) {
        Log::WarningFormat(
            "A property with the same key '{0}' already exists in the property tree. The first one is kept.", name);
    };
    if (!Engine::ReadJson(text, value, error, options))
        throw InvalidJsonFormatException(Explain(text, error));
    if (!value.IsObject() && !value.IsArray())
        throw InvalidJsonFormatException("A JSON document must be an object or an array.");
    return std::make_shared<PropertyTree>(std::move(value));
}

std::shared_ptr<PropertyTree> Json::ParseJsonToPropertyTree(std::string_view text, std::size_t start, std::size_t& end)
{
    end = start;
    if (start >= text.size())
        return std::make_shared<PropertyTree>();
    // A start above zero lies just past the opening bracket, so one step back takes the bracket
    // in. For x{"a":1} and start 2, opening is 1 and end becomes 7.
    const std::size_t opening = start > 0 ? start - 1 : 0;
    // Parsed before end is moved: when this throws, end still equals start.
    auto tree = GetPropertyTreeFromJson(text.substr(opening));
    end = opening + FindClosingBracket(text.substr(opening));
    return tree;
}

std::string Json::GetJsonFromPropertyTree(const PropertyTree& tree, bool prettyPrint)
{
    std::string text;
    AppendTree(text, tree);
    return prettyPrint ? PrettyPrintJson(text) : text;
}

std::string Json::Escape(std::string_view text)
{
    std::string result;
    AppendEscaped(result, text);
    return result;
}

std::string Json::Enquote(std::string_view text)
{
    // Adds the quotes without escaping, so quotes and backslashes in the text have to be escaped
    // beforehand; AppendEnquoted does both.
    return '"' + std::string(text) + '"';
}

std::string Json::PrettyPrintJson(std::string_view text)
{
    std::string result;
    std::size_t level = 0;
    bool isInText = false;
    const auto breakLine = [&] { result.append(1, '\n').append(level, '\t'); };
    for (std::size_t i = 0; i < text.size(); i++) {
        const char c = text[i];
        // Quoted text is copied unchanged, with a backslash and the character after it taken
        // together, so an escaped quote does not end it and a comma in it breaks no line.
        if (isInText || c == '"') {
            result += c;
            if (c == '\\' && i + 1 < text.size())
                result += text[++i];
            else if (c == '"')
                isInText = !isInText;
            continue;
        }
        if (c == '}' || c == ']') {
            // Lowered before the break, so that the closing bracket lines up with the line that
            // opened it. The level is unsigned and must stay at zero when there are too many
            // closing brackets.
            level -= level > 0;
            breakLine();
        }
        result += c;
        if (c == '{' || c == '[')
            level++;
        if (c == '{' || c == '[' || c == ',')
            breakLine();
        else if (c == ':')
            result += ' ';
    }
    return result;
}

} // namespace Halvern
