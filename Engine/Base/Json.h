#pragma once

#include <cstddef>
#include <functional>
#include <string>
#include <string_view>
#include <vector>

namespace Engine {

struct JsonMember;

// One value of a JSON document, with everything in the order in which it was written.
struct JsonValue {
    enum class Kind { Null, Boolean, Number, Text, Array, Object };

    Kind kind = Kind::Null;
    // Text: its content, escapes resolved. Number, Boolean and Null: the exact characters of the document.
    std::string text;
    std::vector<JsonMember> members; // Of an object.
    std::vector<JsonValue> elements; // Of an array.
    int line = 0;                    // Where it begins, counted from 1.

    bool IsNumber() const { return kind == Kind::Number; }
    bool IsText() const { return kind == Kind::Text; }
    bool IsArray() const { return kind == Kind::Array; }
    bool IsObject() const { return kind == Kind::Object; }
    bool IsTrue() const { return kind == Kind::Boolean && text == "true"; }
    // 0 for anything but a number.
    double Number() const;
    // None when it is no object or has no such member.
    const JsonValue* Find(std::string_view name) const;
};

struct JsonMember {
    std::string name;
    JsonValue value;
};

struct JsonError {
    std::string message;
    std::size_t position = 0; // In bytes.
    int line = 1;
};

struct JsonOptions {
    // A word that is no value by the rules (yes, 007) is taken as a text and told here. Without it such a word is an
    // error.
    std::function<void(std::string_view word)> onBareWord;
    // Of two members with one name the first stays; the second is told here.
    std::function<void(std::string_view name)> onDoubledName;
    // Anything may follow the outermost closing bracket.
    bool ignoresRest = false;
    int deepestLevel = 64;
};

// The strict reader. Returns false and fills the error for everything that is not a whole document.
bool ReadJson(std::string_view document, JsonValue& result, JsonError& error, const JsonOptions& options = {});

// The number rule of RFC 8259.
bool IsJsonNumber(std::string_view text);

} // namespace Engine
