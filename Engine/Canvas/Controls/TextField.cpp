/*
 * Joins a TextEditor, which works on the text, to a label that shows it and a CaretMark for caret
 * and selection. BeginEdit and EndEdit frame an edit; while it lasts, OnUpdate reads the keys and
 * then calls Show, which copies the text to the label, shifts the label after the caret and sets
 * the mark's areas. Places are counted in bytes of the text, and LabelPlaces turns them into
 * rectangles of the label.
 */
#include "Engine/Canvas/Controls/TextField.h"

#include "Engine/Base/Clock.h"
#include "Engine/Base/Text.h"
#include "Engine/Canvas/ClipMask.h"
#include "Engine/Canvas/Controls/CaretMark.h"
#include "Engine/Canvas/Layout/LayoutRect.h"
#include "Engine/Canvas/Pointer.h"
#include "Engine/Types/Types.h"

#include <algorithm>
#include <utility>

namespace Engine {

void DescribeTextField(Types& types)
{
    types.AddEnumeration<TextKind>("TextKind",
        {{"Any", TextKind::Any}, {"WholeNumber", TextKind::WholeNumber}, {"Number", TextKind::Number},
            {"LettersAndDigits", TextKind::LettersAndDigits}, {"Email", TextKind::Email},
            {"Password", TextKind::Password}});
    types.Add<CaretMark>("CaretMark").Base<Graphic>();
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

constexpr std::string_view Bullet = "•";

} // namespace

void TextField::SetText(std::string value)
{
    if (text == value)
        return;
    Replace(std::move(value));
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
    // The label is shifted when its text outgrows it, so its parent has to cut off what reaches
    // out.
    if (SceneObject* frame = label->Object().Parent(); frame && !frame->GetComponent<ClipMask>())
        frame->AddComponent<ClipMask>();
    // The copy of a woken field has one.
    mark = label->Object().GetComponentInChildren<CaretMark>(true);
    if (!mark) {
        // Below the label, so that the mark moves along when the label is shifted.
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
    // The state is complete before Select, which may call handlers. textBefore is what OnCancel
    // brings back.
    isEditing = true;
    beganInFrame = Clock::FrameCount();
    textBefore = text;
    Pointer::Select(&Object());
}

void TextField::EndEdit()
{
    if (!isEditing)
        return;
    // Cleared before the event, so that a handler that ends the edit again finds nothing to end
    // and ended is raised once.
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
    // After the keys, so that what was typed is seen in the same frame.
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
    MoveCaretTo(ToLabel(event.position), false, LabelPlaces());
}

void TextField::OnPointerClick(PointerEvent& event)
{
    if (event.button == MouseButton::Left)
        BeginEdit();
}

void TextField::OnDrag(PointerEvent& event)
{
    // A drag may come without a click before it; during an edit this does nothing.
    BeginEdit();
    MoveCaretTo(ToLabel(event.position), true, LabelPlaces());
}

void TextField::OnSubmit()
{
    if (!isEditing)
        BeginEdit();
    else if (!hasManyLines)
        EndEdit();
    else if (Insert("\n"))
        TextChanged();
}

void TextField::OnCancel()
{
    // Before EndEdit, so that ended carries the old text. changed is raised too if the text
    // differs.
    if (isEditing)
        SetText(textBefore);
    EndEdit();
}

void TextField::ReadKeys()
{
    if (TextEditor::ReadKeys(LabelPlaces()))
        TextChanged();
    // The press that led here must not lead further.
    if (next && Input::WasPressed(Key::Tab) && beganInFrame != Clock::FrameCount())
        next->BeginEdit();
}

Vector2 TextField::ToLabel(Vector2 screenPoint) const
{
    return label ? label->Object().GetComponent<LayoutRect>()->ToLocalPoint(screenPoint) : Vector2();
}

TextEditor::Places TextField::LabelPlaces() const
{
    // The function holds on to this field, so it must not outlive it.
    return [this](std::size_t byte) {
        if (kind == TextKind::Password)
            byte = static_cast<std::size_t>(CountCharacters(std::string_view(text).substr(0, byte))) * Bullet.size();
        return label ? label->CaretAt(byte) : Rect();
    };
}

void TextField::FollowCaret()
{
    LayoutRect& rect = *label->Object().GetComponent<LayoutRect>();
    // Stays zero without an edit, which brings the label back to its place at rest.
    Vector2 wanted;
    if (isEditing) {
        const Rect area = rect.Rectangle();
        const Rect line = LabelPlaces()(Caret());
        const Vector2 outgrown = label->PreferredSize(area.width) - rect.Size();
        const Vector2 share = ShareOf(label->alignment);
        // No further than the text reaches, then as far as the caret needs.
        const auto follow = [](float now, float beyond, float side, float least, float most) {
            beyond = std::max(beyond, 0.0f);
            // A label 100 wide with a text of 160 and a side of 0 may shift from 0 to 60. A caret
            // at 130 needs at least 130 - 100 = 30, so 0 becomes 30; a caret back at 10 allows at
            // most 10. The caret's needs come last and win over the text's range.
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
    label->text = text;
    if (kind == TextKind::Password) {
        label->text.clear();
        for (int i = CountCharacters(text); i > 0; i--)
            label->text += Bullet;
    }
    // Needs the label's new text, as it measures the label and asks it for the caret.
    FollowCaret();
    mark->areas.clear();
    if (!isEditing)
        return;
    mark->areas = Marks(LabelPlaces());
    // Taken from the label anew each time, so the fading of a selection does not add up over the
    // frames.
    mark->color = label->color;
    if (HasSelection())
        mark->color.a *= 0.3f;
}

} // namespace Engine
