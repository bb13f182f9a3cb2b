/*
 * Turns a JSON document into a tree of values by recursive descent. ReadValue picks a reader by
 * the first character, and the readers for arrays and objects call it again one level deeper. They
 * share one position and one line count; the first failure fills the error and travels up as
 * false. Numbers are checked while reading but stay text until Number converts them. Options
 * decide on nesting depth, bare words, doubled names and what follows the document.
 */
#include "Engine/Base/Json.h"

#include "Engine/Base/Text.h"

#include <algorithm>
#include <charconv>
#include <cstdint>
#include <set>

namespace Engine {
namespace {

// Serves one document. It keeps references to the error and the options and a view of the
// document, so all three must outlive it.
class JsonReader {
public:
    JsonReader(std::string_view document, JsonError& error, const JsonOptions& options)
        : document(document)
        , error(error)
        , options(options)
    {
        // Skips a UTF-8 byte order mark; positions in errors still count its three bytes.
        if (document.starts_with("\xEF\xBB\xBF"))
            position = 3;
    }

    bool Read(JsonValue& result)
    {
        if (!ReadValue(result, 0))
            return false;
        SkipSpace();
        return options.ignoresRest || position == document.size() || Fail("something follows the end of the document");
    }

private:
    // Returns false so that callers can fail in one statement. It records the position as it
    // stands, which is why some callers step back first.
    bool Fail(std::string message)
    {
        error = {std::move(message), position, line};
        return false;
    }

    void SkipSpace()
    {
        for (; position < document.size(); position++) {
            const char c = document[position];
            // Only the line feed counts, so "\r\n" is one line.
            if (c == '\n')
                line++;
            else if (c != ' ' && c != '\t' && c != '\r')
                return;
        }
    }

    bool ReadValue(JsonValue& value, int level)
    {
        SkipSpace();
        if (position == document.size())
            return Fail("the document ends too early");
        // Taken after the space is skipped, so a value that spans several lines carries the line
        // on which it begins.
        value.line = line;
        switch (document[position]) {
        case '{':
            return ReadObject(value, level);
        case '[':
            return ReadArray(value, level);
        case '"':
            value.kind = JsonValue::Kind::Text;
            return ReadText(value.text);
        default:
            return ReadWord(value);
        }
    }

    bool ReadWord(JsonValue& value)
    {
        const std::size_t start = position;
        // A word ends at whatever could start or end another token. Where one of these stands in
        // place of a value, the word is empty.
        constexpr std::string_view ends = ",]}:{[\" \t\r\n";
        while (position < document.size() && ends.find(document[position]) == std::string_view::npos)
            position++;
        value.text = document.substr(start, position - start);
        if (value.text == "true" || value.text == "false") {
            value.kind = JsonValue::Kind::Boolean;
        } else if (value.text == "null") {
            value.kind = JsonValue::Kind::Null;
        } else if (IsJsonNumber(value.text)) {
            // Literals and numbers are recognised before bare words, so onBareWord is never called
            // for them.
            value.kind = JsonValue::Kind::Number;
        } else if (!value.text.empty() && options.onBareWord) {
            value.kind = JsonValue::Kind::Text;
            options.onBareWord(value.text);
        } else {
            // The error then points at the start of the word, not behind it.
            position = start;
            return Fail(
                value.text.empty() ? std::string("a value is missing") : "\"" + value.text + "\" is not a value");
        }
        return true;
    }

    bool ReadArray(JsonValue& value, int level)
    {
        value.kind = JsonValue::Kind::Array;
        // The outermost container has level 0: with a deepestLevel of 2, "[[1]]" passes and
        // "[[[1]]]" fails. As each level is a recursion, this also bounds the use of the stack.
        if (level >= options.deepestLevel)
            return Fail("the document is nested too deeply");
        position++;
        SkipSpace();
        if (Take(']'))
            return true;
        while (true) {
            // The empty array has returned above, so a value must follow here: "[1,]" fails with a
            // missing value. The element is read in place, so a failure leaves the part read so
            // far in the result.
            if (!ReadValue(value.elements.emplace_back(), level + 1))
                return false;
            SkipSpace();
            if (Take(']'))
                return true;
            if (!Take(','))
                return Fail("a \",\" or \"]\" is missing");
        }
    }

    bool ReadObject(JsonValue& value, int level)
    {
        value.kind = JsonValue::Kind::Object;
        if (level >= options.deepestLevel)
            return Fail("the document is nested too deeply");
        position++;
        SkipSpace();
        if (Take('}'))
            return true;
        while (true) {
            SkipSpace();
            // The reference holds while the member is read, since nothing is added to this vector
            // before the next round; nested values fill vectors of their own.
            JsonMember& member = value.members.emplace_back();
            if (position == document.size() || document[position] != '"')
                return Fail("a name in quotes is missing");
            if (!ReadText(member.name))
                return false;
            SkipSpace();
            if (!Take(':'))
                return Fail("a \":\" is missing");
            if (!ReadValue(member.value, level + 1))
                return false;
            SkipSpace();
            if (Take('}')) {
                DropDoubledNames(value.members);
                return true;
            }
            if (!Take(','))
                return Fail("a \",\" or \"}\" is missing");
        }
    }

    void DropDoubledNames(std::vector<JsonMember>& members) const
    {
        // Sorted views show cheaply whether any name is doubled, so the usual object needs no set
        // of copied names. They point into members and must not be used once members are erased.
        std::vector<std::string_view> names;
        names.reserve(members.size());
        for (const JsonMember& member : members)
            names.push_back(member.name);
        std::ranges::sort(names);
        if (std::ranges::adjacent_find(names) == names.end())
            return;
        std::set<std::string> seen;
        // The first of equal names stays: {"a":1,"a":2} keeps 1, and onDoubledName is called for
        // the second.
        std::erase_if(members, [&](const JsonMember& member) {
            if (seen.insert(member.name).second)
                return false;
            if (options.onDoubledName)
                options.onDoubledName(member.name);
            return true;
        });
    }

    // Moves on only if the character matches, so callers can try "]" and then ",".
    bool Take(char expected)
    {
        if (position == document.size() || document[position] != expected)
            return false;
        position++;
        return true;
    }

    bool ReadText(std::string& text)
    {
        // Steps over the opening quote, on which the caller must have stopped.
        position++;
        while (true) {
            const std::size_t start = position;
            while (position < document.size() && document[position] != '"' && document[position] != '\\') {
                // A raw line break inside a text is accepted, and counted to keep later line
                // numbers right.
                if (document[position] == '\n')
                    line++;
                position++;
            }
            text.append(document.substr(start, position - start));
            if (position == document.size())
                return Fail("a text does not end");
            // Steps past the quote or the backslash, whichever ended the run.
            if (document[position++] == '"')
                return true;
            if (!ReadEscape(text))
                return false;
        }
    }

    bool ReadEscape(std::string& text)
    {
        if (position == document.size())
            return Fail("a text does not end");
        const char c = document[position++];
        // The two strings run in parallel: "n" is at index 5 of the first, the line feed at index
        // 5 of the second.
        constexpr std::string_view names = "\"\\/bfnrt";
        constexpr std::string_view characters = "\"\\/\b\f\n\r\t";
        if (const std::size_t found = names.find(c); found != std::string_view::npos) {
            text += characters[found];
            return true;
        }
        if (c != 'u') {
            // Back to the character after the backslash, so that the error points at it and the
            // message can quote it.
            std::size_t end = --position;
            const char32_t character = ReadUtf8(document, end);
            return Fail("The incoming character '" + std::string(document.substr(position, end - position)) + "' ("
                + std::to_string(static_cast<std::uint32_t>(character)) + ") is not a valid escaped character!");
        }
        unsigned unit = 0;
        if (!ReadUnit(unit))
            return false;
        char32_t point = unit;
        // Characters above 0xFFFF come as two escapes, a high and a low surrogate. D83D and DE00
        // give 0x10000 + (0x3D << 10) + 0x200 = 0x1F600.
        if (unit >= 0xD800 && unit < 0xDC00 && document.substr(position, 2) == "\\u") {
            const std::size_t before = position;
            position += 2;
            unsigned low = 0;
            if (!ReadUnit(low))
                return false;
            if (low >= 0xDC00 && low < 0xE000)
                point = 0x10000 + ((unit - 0xD800) << 10) + (low - 0xDC00);
            else
                position = before; // Not a pair: the next escape stands for itself.
        }
        AppendUtf8(text, point);
        return true;
    }

    bool ReadUnit(unsigned& unit)
    {
        // Shorter than four near the end of the document, which the size test below catches. The
        // test of end catches "12G4", where the conversion stops after two digits.
        const std::string_view digits = document.substr(position, 4);
        const auto [end, result] = std::from_chars(digits.data(), digits.data() + digits.size(), unit, 16);
        if (digits.size() < 4 || result != std::errc() || end != digits.data() + 4)
            return Fail(
                "The incoming unicode sequence '0x" + std::string(digits) + "' can not be parsed to an integer!");
        position += 4;
        return true;
    }

    std::string_view document;
    std::size_t position = 0;
    int line = 1;
    JsonError& error;
    const JsonOptions& options;
};

} // namespace

double JsonValue::Number() const
{
    double number = 0;
    // Other kinds give 0. The conversion ignores the locale, and leaves 0 standing when the number
    // is out of range.
    if (kind == Kind::Number)
        std::from_chars(text.data(), text.data() + text.size(), number);
    return number;
}

const JsonValue* JsonValue::Find(std::string_view name) const
{
    // Names are unique after reading, so the first match is the only one. The pointer leads into
    // members and holds until they change.
    const auto found =
        std::find_if(members.begin(), members.end(), [&](const auto& member) { return member.name == name; });
    return found == members.end() ? nullptr : &found->value;
}

bool ReadJson(std::string_view document, JsonValue& result, JsonError& error, const JsonOptions& options)
{
    // Clears what an earlier document left. The error is written only on failure, so the return
    // value has to be checked first.
    result = {};
    return JsonReader(document, error, options).Read(result);
}

bool IsJsonNumber(std::string_view text)
{
    std::size_t i = 0;
    const auto digits = [&] {
        const std::size_t start = i;
        while (i < text.size() && text[i] >= '0' && text[i] <= '9')
            i++;
        return i - start;
    };
    const auto take = [&](std::string_view any) {
        // Steps over the character only if it is one of those given; ++i is never 0 here, so the
        // result is then true.
        return i < text.size() && any.find(text[i]) != std::string_view::npos && ++i;
    };
    take("-");
    const std::size_t start = i;
    const std::size_t whole = digits();
    // "0" and "0.5" pass, "01" does not, and a lone "-" has no digits.
    if (whole == 0 || (whole > 1 && text[start] == '0'))
        return false;
    if (take(".") && digits() == 0)
        return false;
    if (take("eE")) {
        take("+-");
        if (digits() == 0)
            return false;
    }
    // Anything left over spoils the number: "12abc" stops at index 2 of 5.
    return i == text.size();
}

} // namespace Engine
