/*
 * Keeps a typed text in UTF-8 with a caret and the other end of a selection, both as byte offsets.
 * ReadKeys turns typed characters, shortcuts and held keys into edits, which go through Insert and
 * EraseSelection, or into moves of the caret. Where a character stands is asked of the Places
 * function, so clicks and moves between lines follow the layout that is shown. The time of the
 * last stroke also restarts the blinking of the caret.
 */
#include "Engine/Canvas/Text/TextEditor.h"

#include "Engine/Base/Clock.h"
#include "Engine/Base/Text.h"

#include <unicode/uchar.h>

#include <algorithm>
#include <cmath>
#include <limits>
#include <tuple>
#include <utility>

namespace Engine {
namespace {

constexpr double RepeatDelay = 0.5; // Seconds until a held key repeats, and between two strokes.
constexpr double RepeatEvery = 0.04;
constexpr double BlinkSeconds = 0.5;
constexpr float CaretWidth = 2;

std::size_t Next(const std::string& text, std::size_t place)
{
    if (place < text.size())
        ReadUtf8(text, place);
    return place;
}

std::size_t Previous(const std::string& text, std::size_t place)
{
    // Bytes of the form 10xxxxxx continue a character: from behind a two-byte one the loop passes
    // its second byte and stops at its first. At 0 it stays.
    while (place > 0 && (static_cast<unsigned char>(text[--place]) & 0xC0) == 0x80) { }
    return place;
}

} // namespace

void TextEditor::Replace(std::string value)
{
    text = std::move(value);
    caret = selectionEnd = text.size();
}

// The answer depends on caret and text as they are now, so Insert asks again after each character
// it has put in.
bool TextEditor::Accepts(char32_t character) const
{
    const auto code = static_cast<UChar32>(character);
    const bool isDigit = character >= U'0' && character <= U'9';
    switch (kind) {
    case TextKind::WholeNumber:
        return isDigit || (character == U'-' && caret == 0 && !text.starts_with('-'));
    case TextKind::Number:
        return isDigit || (character == U'-' && caret == 0 && !text.starts_with('-'))
            || (character == U'.' && text.find('.') == std::string::npos);
    case TextKind::LettersAndDigits:
        return u_isalnum(code);
    case TextKind::Email:
        return character < 128
            && (u_isalnum(code)
                || std::string_view("@._-+").find(static_cast<char>(character)) != std::string_view::npos);
    case TextKind::Any:
    case TextKind::Password:
        break;
    }
    return !u_iscntrl(code) || (character == U'\n' && hasManyLines);
}

bool TextEditor::Insert(std::string_view typed)
{
    const std::string before = text;
    const std::pair selection{caret, selectionEnd};
    // The selection goes first, so that its characters count neither against the limit nor as a
    // sign or point already there.
    EraseSelection();
    const std::size_t start = caret;
    for (std::size_t position = 0; position < typed.size();) {
        const char32_t character = ReadUtf8(typed, position);
        // Refused characters are skipped one by one: "1a2" pasted into a whole number gives 12.
        if (!Accepts(character) || (characterLimit > 0 && CountCharacters(text) >= characterLimit))
            continue;
        std::string one;
        AppendUtf8(one, character);
        text.insert(caret, one);
        caret += one.size();
    }
    selectionEnd = caret;
    // Nothing was taken, so the selection erased above comes back.
    if (caret == start) {
        text = before;
        std::tie(caret, selectionEnd) = selection;
    }
    return text != before;
}

void TextEditor::EraseSelection()
{
    const std::size_t first = std::min(caret, selectionEnd);
    text.erase(first, std::max(caret, selectionEnd) - first);
    caret = selectionEnd = first;
}

// Pressed at 10.0 seconds, a held key strikes again from 10.5 and then every 0.04 seconds, at most
// once a call. The keys share nextRepeat, so a new press also delays others that are still held.
bool TextEditor::Strikes(Key key)
{
    const double now = Clock::RealTime();
    if (Input::WasPressed(key))
        nextRepeat = now + RepeatDelay;
    else if (!Input::IsHeld(key) || now < nextRepeat)
        return false;
    else
        nextRepeat = now + RepeatEvery;
    lastStroke = now;
    return true;
}

bool TextEditor::ReadKeys(const Places& places)
{
    const std::string before = text;
    const std::string& typed = Input::TypedText(); // Asked for in every frame, or the window stops listening.
    if (Input::IsHeld(Key::LeftControl) || Input::IsHeld(Key::RightControl)) {
        ReadShortcuts();
    } else {
        // Runs with nothing typed too; Insert then leaves text and selection as they were.
        Insert(typed);
        ReadStrokes(places);
    }
    return text != before;
}

void TextEditor::ReadShortcuts()
{
    if (Input::WasPressed(Key::A)) {
        selectionEnd = 0;
        caret = text.size();
    }
    const bool cuts = Input::WasPressed(Key::X);
    if ((cuts || Input::WasPressed(Key::C)) && HasSelection() && kind != TextKind::Password) {
        // std::minmax returns references here, so first and last change with caret and
        // selectionEnd: the text must be copied out before EraseSelection.
        const auto [first, last] = std::minmax(caret, selectionEnd);
        Input::SetClipboard(text.substr(first, last - first));
        if (cuts)
            EraseSelection();
    }
    if (Input::WasPressed(Key::V))
        Insert(Input::Clipboard());
}

void TextEditor::ReadStrokes(const Places& places)
{
    const bool selects = Input::IsHeld(Key::LeftShift) || Input::IsHeld(Key::RightShift);
    for (const Key key : {Key::Backspace, Key::Delete}) {
        if (!Strikes(key))
            continue;
        // Without a selection, the neighboring character becomes one. At that end of the text it
        // is empty, and nothing is erased.
        if (!HasSelection())
            selectionEnd = key == Key::Backspace ? Previous(text, caret) : Next(text, caret);
        EraseSelection();
    }
    if (Strikes(Key::Left))
        MoveCaret(Previous(text, caret), selects);
    if (Strikes(Key::Right))
        MoveCaret(Next(text, caret), selects);
    if (Strikes(Key::Home))
        MoveCaret(EndOfLine(Previous, places), selects);
    if (Strikes(Key::End))
        MoveCaret(EndOfLine(Next, places), selects);
    for (const Key key : {Key::Up, Key::Down}) {
        if (hasManyLines && Strikes(key))
            MoveCaret(PlaceAcross(key == Key::Up, places), selects);
    }
}

void TextEditor::MoveCaret(std::size_t place, bool selects)
{
    // While selecting, selectionEnd stays behind and marks where the selection began.
    caret = place;
    if (!selects)
        selectionEnd = place;
    lastStroke = Clock::RealTime();
}

void TextEditor::MoveCaretTo(Vector2 point, bool selects, const Places& places)
{
    MoveCaret(PlaceAt(point, places), selects);
}

// Tries each place, also the one behind the last character, and keeps the first with the least
// distance. Within a line's height only the way to the side counts; 3 units above or below it
// weigh as much as 300 to the side.
std::size_t TextEditor::PlaceAt(Vector2 point, const Places& places) const
{
    std::size_t nearest = 0;
    float least = std::numeric_limits<float>::max();
    for (std::size_t place = 0;; place = Next(text, place)) {
        const Rect line = places(place);
        // The right line matters more than the place in it.
        const float distance =
            std::abs(point.x - line.x) + 100 * std::max(0.0f, std::abs(point.y - line.Center().y) - line.height / 2);
        if (distance < least) {
            least = distance;
            nearest = place;
        }
        if (place == text.size())
            return nearest;
    }
}

std::size_t TextEditor::PlaceAcross(bool isUp, const Places& places) const
{
    const Rect now = places(caret);
    const std::size_t found = PlaceAt(now.Center() + Vector2(0, isUp ? now.height : -now.height), places);
    // Without a line there, the nearest place is in the caret's own line and has the same y.
    if (places(found).y != now.y)
        return found;
    return isUp ? 0 : text.size();
}

std::size_t TextEditor::EndOfLine(std::size_t (*step)(const std::string&, std::size_t), const Places& places) const
{
    const float line = places(caret).y;
    std::size_t place = caret;
    // A step that does not move is an end of the text; one that changes y has left the line.
    for (std::size_t next = step(text, place); next != place && places(next).y == line; next = step(text, place))
        place = next;
    return place;
}

std::vector<Rect> TextEditor::Marks(const Places& places) const
{
    std::vector<Rect> marks;
    const auto [first, last] = std::minmax(caret, selectionEnd);
    // One piece for each character, so that any direction and any line is right.
    for (std::size_t place = first; place < last; place = Next(text, place)) {
        const Rect from = places(place);
        const Rect to = places(Next(text, place));
        // A character whose two sides lie on different lines, such as a line break, gets no piece.
        if (from.y == to.y)
            marks.push_back({std::min(from.x, to.x), from.y, std::abs(to.x - from.x), from.height});
    }
    // Seen for the first half second after a stroke or move, then hidden for as long, so it stays
    // visible during typing.
    if (!HasSelection() && std::fmod(Clock::RealTime() - lastStroke, 2 * BlinkSeconds) < BlinkSeconds) {
        const Rect line = places(caret);
        marks.push_back({line.x, line.y, CaretWidth, line.height});
    }
    return marks;
}

} // namespace Engine
