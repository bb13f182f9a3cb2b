#include "Engine/Canvas/Controls/TextField.h"

#include "Engine/Base/Clock.h"
#include "Engine/Base/Text.h"
#include "Engine/Canvas/ClipMask.h"
#include "Engine/Canvas/Controls/CaretMark.h"
#include "Engine/Canvas/Layout/LayoutRect.h"
#include "Engine/Canvas/Pointer.h"
#include "Engine/Types/Types.h"

#include <unicode/uchar.h>

#include <algorithm>
#include <cmath>
#include <limits>
#include <tuple>
#include <utility>

namespace Engine {

void DescribeTextField(Types& types)
{
    types.AddEnumeration<TextKind>("TextKind",
        {{"Any", TextKind::Any}, {"WholeNumber", TextKind::WholeNumber}, {"Number", TextKind::Number},
            {"LettersAndDigits", TextKind::LettersAndDigits}, {"Email", TextKind::Email},
            {"Password", TextKind::Password}});
    types.Add<TextField>("TextField")
        .Base<Selectable>()
        .Field("label", &TextField::label)
        .Field("placeholder", &TextField::placeholder)
        .Field("next", &TextField::next)
        .Field("text", &TextField::text)
        .Field("kind", &TextField::kind)
        .Field("characterLimit", &TextField::characterLimit)
        .Field("hasManyLines", &TextField::hasManyLines)
        .Field("changed", &TextField::changed)
        .Field("ended", &TextField::ended)
        .Field("shift", &TextField::shift) // So that a copy knows where its label rests.
        .Operation("SetText", &TextField::SetText);
}

namespace {

constexpr double RepeatDelay = 0.5; // Seconds until a held key repeats, and between two strokes.
constexpr double RepeatEvery = 0.04;
constexpr double BlinkSeconds = 0.5;
constexpr float CaretWidth = 2;
constexpr std::string_view Bullet = "•";

std::size_t Next(const std::string& text, std::size_t place)
{
    if (place < text.size())
        ReadUtf8(text, place);
    return place;
}

std::size_t Previous(const std::string& text, std::size_t place)
{
    while (place > 0 && (static_cast<unsigned char>(text[--place]) & 0xC0) == 0x80) { }
    return place;
}

int CountCharacters(std::string_view text)
{
    return static_cast<int>(
        std::ranges::count_if(text, [](char unit) { return (static_cast<unsigned char>(unit) & 0xC0) != 0x80; }));
}

} // namespace

void TextField::SetText(std::string value)
{
    if (text == value)
        return;
    text = std::move(value);
    caret = selectionEnd = text.size();
    TextChanged();
}

void TextField::TextChanged()
{
    changed.Raise(text);
}

void TextField::EditEnded()
{
    ended.Raise(text);
}

void TextField::OnWake()
{
    Selectable::OnWake();
    if (!label)
        return;
    label->isRich = false;
    label->wraps = hasManyLines;
    if (SceneObject* frame = label->Object().Parent(); frame && !frame->GetComponent<ClipMask>())
        frame->AddComponent<ClipMask>();
    // The copy of a woken field has one.
    mark = label->Object().GetComponentInChildren<CaretMark>(true);
    if (!mark) {
        auto& object = SceneObject::Create("Caret", &label->Object());
        object.AddComponent<LayoutRect>().Fill();
        mark = object.AddComponent<CaretMark>();
    }
    mark->blocksPointer = false;
}

void TextField::BeginEdit()
{
    if (isEditing || !IsInteractable())
        return;
    isEditing = true;
    beganInFrame = Clock::FrameCount();
    textBefore = text;
    lastStroke = Clock::RealTime();
    Pointer::Select(&Object());
}

void TextField::EndEdit()
{
    if (!isEditing)
        return;
    isEditing = false;
    EditEnded();
}

void TextField::OnUpdate()
{
    Selectable::OnUpdate();
    if (isEditing && !IsInteractable())
        EndEdit();
    if (isEditing)
        ReadKeys();
    Show();
}

void TextField::OnDisabled()
{
    EndEdit();
    Selectable::OnDisabled();
}

void TextField::OnDeselected()
{
    Selectable::OnDeselected();
    EndEdit();
}

void TextField::OnPointerDown(PointerEvent& event)
{
    Selectable::OnPointerDown(event);
    MoveCaret(PlaceAt(event.position), false);
}

void TextField::OnPointerClick(PointerEvent& event)
{
    if (event.button == MouseButton::Left)
        BeginEdit();
}

void TextField::OnDrag(PointerEvent& event)
{
    BeginEdit();
    MoveCaret(PlaceAt(event.position), true);
}

void TextField::OnSubmit()
{
    if (!isEditing)
        BeginEdit();
    else if (hasManyLines)
        Insert("\n");
    else
        EndEdit();
}

void TextField::OnCancel()
{
    if (isEditing)
        SetText(textBefore);
    EndEdit();
}

bool TextField::Accepts(char32_t character) const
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

void TextField::Insert(std::string_view typed)
{
    const std::string before = text;
    const std::pair selection{caret, selectionEnd};
    EraseSelection();
    const std::size_t start = caret;
    for (std::size_t position = 0; position < typed.size();) {
        const char32_t character = ReadUtf8(typed, position);
        if (!Accepts(character) || (characterLimit > 0 && CountCharacters(text) >= characterLimit))
            continue;
        std::string one;
        AppendUtf8(one, character);
        text.insert(caret, one);
        caret += one.size();
    }
    selectionEnd = caret;
    if (caret == start) {
        text = before;
        std::tie(caret, selectionEnd) = selection;
    } else if (text != before) {
        TextChanged();
    }
}

void TextField::EraseSelection()
{
    const std::size_t first = std::min(caret, selectionEnd);
    text.erase(first, std::max(caret, selectionEnd) - first);
    caret = selectionEnd = first;
}

bool TextField::Strikes(Key key)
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

void TextField::ReadShortcuts()
{
    if (Input::WasPressed(Key::A)) {
        selectionEnd = 0;
        caret = text.size();
    }
    const bool cuts = Input::WasPressed(Key::X);
    if ((cuts || Input::WasPressed(Key::C)) && caret != selectionEnd && kind != TextKind::Password) {
        const auto [first, last] = std::minmax(caret, selectionEnd);
        Input::SetClipboard(text.substr(first, last - first));
        if (cuts) {
            EraseSelection();
            TextChanged();
        }
    }
    if (Input::WasPressed(Key::V))
        Insert(Input::Clipboard());
}

void TextField::ReadKeys()
{
    const bool selects = Input::IsHeld(Key::LeftShift) || Input::IsHeld(Key::RightShift);
    if (Input::IsHeld(Key::LeftControl) || Input::IsHeld(Key::RightControl)) {
        ReadShortcuts();
        return;
    }
    if (!Input::TypedText().empty())
        Insert(Input::TypedText());
    for (const Key key : {Key::Backspace, Key::Delete}) {
        if (!Strikes(key))
            continue;
        if (caret == selectionEnd)
            selectionEnd = key == Key::Backspace ? Previous(text, caret) : Next(text, caret);
        if (caret != selectionEnd) {
            EraseSelection();
            TextChanged();
        }
    }
    if (Strikes(Key::Left))
        MoveCaret(Previous(text, caret), selects);
    if (Strikes(Key::Right))
        MoveCaret(Next(text, caret), selects);
    if (Strikes(Key::Home))
        MoveCaret(0, selects);
    if (Strikes(Key::End))
        MoveCaret(text.size(), selects);
    // The press that led here must not lead further.
    if (next && Input::WasPressed(Key::Tab) && beganInFrame != Clock::FrameCount())
        next->BeginEdit();
}

void TextField::MoveCaret(std::size_t place, bool selects)
{
    caret = place;
    if (!selects)
        selectionEnd = place;
    lastStroke = Clock::RealTime();
}

std::size_t TextField::PlaceAt(Vector2 screenPoint) const
{
    if (!label || text.empty())
        return 0;
    const Vector2 point = label->Object().GetComponent<LayoutRect>()->ToLocalPoint(screenPoint);
    std::size_t nearest = 0;
    float least = std::numeric_limits<float>::max();
    for (std::size_t place = 0, shown = 0;; place = Next(text, place), shown = Next(label->text, shown)) {
        const Rect line = label->CaretAt(shown);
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

void TextField::FollowCaret(std::size_t shownPlace)
{
    LayoutRect& rect = *label->Object().GetComponent<LayoutRect>();
    Vector2 wanted;
    if (isEditing) {
        const Rect area = rect.Rectangle();
        const Rect line = label->CaretAt(shownPlace);
        const Vector2 outgrown = label->PreferredSize(area.width) - rect.Size();
        const Vector2 share = ShareOf(label->alignment);
        // No further than the text reaches, then as far as the caret needs.
        const auto follow = [](float now, float beyond, float side, float least, float most) {
            beyond = std::max(beyond, 0.0f);
            return std::min(std::max(std::clamp(now, -beyond * side, beyond * (1 - side)), least), most);
        };
        wanted.x = follow(shift.x, outgrown.x, share.x, line.x - area.x - area.width, line.x - area.x);
        if (hasManyLines)
            wanted.y =
                follow(shift.y, outgrown.y, share.y, line.y + line.height - area.y - area.height, line.y - area.y);
    }
    if (wanted != shift)
        rect.SetAnchoredPosition(rect.AnchoredPosition() + std::exchange(shift, wanted) - wanted);
}

void TextField::Show()
{
    if (placeholder)
        placeholder->SetEnabled(text.empty());
    if (!label || !mark)
        return;
    const bool isHidden = kind == TextKind::Password;
    const auto shownPlace = [&](std::size_t place) {
        return isHidden
            ? static_cast<std::size_t>(CountCharacters(std::string_view(text).substr(0, place))) * Bullet.size()
            : place;
    };
    if (isHidden) {
        label->text.clear();
        for (int i = CountCharacters(text); i > 0; i--)
            label->text += Bullet;
    } else {
        label->text = text;
    }

    FollowCaret(shownPlace(caret));
    mark->areas.clear();
    if (!isEditing)
        return;
    mark->color = label->color;
    const auto [first, last] = std::minmax(caret, selectionEnd);
    if (first != last) {
        mark->color.a *= 0.3f;
        // One piece for each character, so that any direction and any line is right.
        for (std::size_t place = first; place < last; place = Next(text, place)) {
            const Rect from = label->CaretAt(shownPlace(place));
            const Rect to = label->CaretAt(shownPlace(Next(text, place)));
            if (from.y == to.y)
                mark->areas.push_back({std::min(from.x, to.x), from.y, std::abs(to.x - from.x), from.height});
        }
    } else if (std::fmod(Clock::RealTime() - lastStroke, 2 * BlinkSeconds) < BlinkSeconds) {
        const Rect line = label->CaretAt(shownPlace(caret));
        mark->areas.push_back({line.x, line.y, CaretWidth, line.height});
    }
}

} // namespace Engine
