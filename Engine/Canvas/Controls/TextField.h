#pragma once

#include "Engine/Canvas/Controls/Selectable.h"
#include "Engine/Canvas/Label.h"
#include "Engine/Canvas/Text/TextEditor.h"

#include <string>

namespace Engine {

class CaretMark;

// A text that can be typed. The edit begins with a click and ends with the return key, or when something else is
// selected; the escape key brings the text back that stood before. A text that outgrows its label is shifted to
// keep the caret in view, and cut off at the edge of the label's parent.
class TextField : public Selectable,
                  public TextEditor,
                  public IPointerClick,
                  public IDrag,
                  public ISubmit,
                  public ICancel {
public:
    Ref<Label> label;
    Ref<Graphic> placeholder;        // Seen while the text is empty.
    Ref<TextField> next;             // Where the tab key goes on.
    SceneEvent<std::string> changed; // With every character.
    SceneEvent<std::string> ended;   // Once for each edit.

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

    void ReadKeys();
    Vector2 ToLabel(Vector2 screenPoint) const;
    Places LabelPlaces() const;
    void Show();
    void FollowCaret();

    std::string textBefore;
    Ref<CaretMark> mark;
    Vector2 shift; // Of the label, against its place at rest.
    int beganInFrame = -1;
    bool isEditing = false;
};

} // namespace Engine
