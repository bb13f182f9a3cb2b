#pragma once

#include "Engine/Canvas/Controls/Selectable.h"
#include "Engine/Canvas/Layout/LayoutRect.h"

namespace Engine {

enum class SliderDirection { LeftToRight, RightToLeft, BottomToTop, TopToBottom };

// A number that is set by dragging. Its fill stretches, and its handle stands, at the value's place in their parents.
class Slider : public Selectable, public IDrag {
public:
    float minimum = 0;
    float maximum = 1;
    bool takesWholeNumbers = false;
    SliderDirection direction = SliderDirection::LeftToRight;
    Ref<LayoutRect> fill;
    Ref<LayoutRect> handle;
    SceneEvent<float> changed;

    float Value() const { return value; }
    // Held inside the range. Nothing happens when it is the same.
    void SetValue(float newValue) { SetValue(newValue, Notify::Yes); }
    virtual void SetValue(float newValue, Notify notify);
    // 0 to 1.
    float Share() const;

    void OnEnabled() override;
    void OnUpdate() override;
    void OnPointerDown(PointerEvent& event) override;
    void OnDrag(PointerEvent& event) override;

private:
    friend void DescribeSlider(class Types& types);

    bool IsUpright() const { return direction >= SliderDirection::BottomToTop; }
    bool IsReversed() const
    {
        return direction == SliderDirection::RightToLeft || direction == SliderDirection::TopToBottom;
    }
    float Hold(float newValue) const;
    void Follow(const PointerEvent& event);
    void Show();

    float value = 0;
    Vector2 grip; // Where the handle was taken, from its pivot.
};

} // namespace Engine
