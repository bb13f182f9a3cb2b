#pragma once

#include "Engine/Base/Vectors.h"
#include "Engine/Input/Input.h"

#include <cstddef>
#include <functional>
#include <string>
#include <string_view>
#include <vector>

namespace Engine {

// Which characters a text takes.
enum class TextKind { Any, WholeNumber, Number, LettersAndDigits, Email, Password };

// A text that is typed: with its caret, its selection, and what the keyboard does to them. It is shown by others, who
// tell where its characters stand.
class TextEditor {
public:
    // A line without width, as high as its text line, in front of the character that begins at this byte; y is up.
    using Places = std::function<Rect(std::size_t byte)>;

    TextKind kind = TextKind::Any;
    int characterLimit = 0; // 0: none.
    bool hasManyLines = false;

    const std::string& Text() const { return text; }
    std::size_t Caret() const { return caret; } // In bytes.
    bool HasSelection() const { return caret != selectionEnd; }

    // The caret goes behind the new text.
    void Replace(std::string value);
    // In place of the selection, as far as it is taken. False when that changes nothing.
    bool Insert(std::string_view typed);
    // To the character that is nearest.
    void MoveCaretTo(Vector2 point, bool selects, const Places& places);
    // In each frame in which it is typed into. True when the text has changed.
    bool ReadKeys(const Places& places);
    // What marks the selection or, while it is to be seen, the caret.
    std::vector<Rect> Marks(const Places& places) const;

protected:
    std::string text;

private:
    bool Accepts(char32_t character) const;
    void EraseSelection();
    // With the control key: all, copy, cut, paste.
    void ReadShortcuts();
    void ReadStrokes(const Places& places);
    // Pressed now, or held for long enough to repeat.
    bool Strikes(Key key);
    void MoveCaret(std::size_t place, bool selects);
    std::size_t PlaceAt(Vector2 point, const Places& places) const;
    // In the line above or below; without one, at that end of the text.
    std::size_t PlaceAcross(bool isUp, const Places& places) const;
    // The last place that such steps reach in the caret's line.
    std::size_t EndOfLine(std::size_t (*step)(const std::string&, std::size_t), const Places& places) const;

    std::size_t caret = 0; // In bytes, as is the other end of the selection.
    std::size_t selectionEnd = 0;
    double nextRepeat = 0;
    double lastStroke = 0;
};

} // namespace Engine
