#pragma once

#include "Engine/Canvas/Controls/Selectable.h"
#include "Engine/Canvas/Label.h"

#include <string>
#include <string_view>

namespace Engine {

// Which characters a text field takes.
enum class TextKind { Any, WholeNumber, Number, LettersAndDigits, Email, Password };

class CaretMark;

// A text that can be typed. The edit begins with a click and ends with the return key, or when something else is
// selected; the escape key brings the text back that stood before. A text that outgrows its label is shifted to
// keep the caret in view, and cut off at the edge of the label's parent.
class TextField : public Selectable, public IPointerClick, public IDrag, public ISubmit, public ICancel {
public:
    Ref<Label> label;
    Ref<Graphic> placeholder; // Seen while the text is empty.
    Ref<TextField> next;      // Where the tab key goes on.
    TextKind kind = TextKind::Any;
    int characterLimit = 0; // 0: none.
    bool hasManyLines = false;
    SceneEvent<std::string> changed; // With every character.
    SceneEvent<std::string> ended;   // Once for each edit.

    const std::string& Text() const { return text; }
    void SetText(std::string value);
    bool IsEditing() const { return isEditing; }
    void BeginEdit();
    void EndEdit();

    void OnWake() override;
    void OnUpdate() override;
    void OnDisabled() override;
    void OnDeselected() override;
    void OnPointerDown(PointerEvent& event) override;
    void OnPointerClick(PointerEvent& event) override;
    void OnDrag(PointerEvent& event) override;
    void OnSubmit() override;
    void OnCancel() override;

protected:
    virtual void TextChanged();
    virtual void EditEnded();

private:
    friend void DescribeTextField(class Types& types);

    bool Accepts(char32_t character) const;
    void Insert(std::string_view typed);
    // Everything between the caret and the other end of the selection.
    void EraseSelection();
    void ReadKeys();
    // With the control key: all, copy, cut, paste.
    void ReadShortcuts();
    // Pressed now, or held for long enough to repeat.
    bool Strikes(Key key);
    void MoveCaret(std::size_t place, bool selects);
    std::size_t PlaceAt(Vector2 screenPoint) const;
    void Show();
    void FollowCaret(std::size_t shownPlace);

    std::string text;
    std::string textBefore;
    std::size_t caret = 0; // In bytes, as is the other end of the selection.
    std::size_t selectionEnd = 0;
    Ref<CaretMark> mark;
    Vector2 shift; // Of the label, against its place at rest.
    double nextRepeat = 0;
    double lastStroke = 0;
    int beganInFrame = -1;
    bool isEditing = false;
};

} // namespace Engine
