#pragma once

#include "Engine/Canvas/Controls/Selectable.h"

namespace Engine {

class ToggleGroup;

// Is on or off, and shows its mark while it is on.
class Toggle : public Selectable, public IPointerClick, public ISubmit {
public:
    Ref<Graphic> mark;
    bool fades = true; // The mark appears and goes in 0.1 s.
    Ref<ToggleGroup> group;
    SceneEvent<bool> changed;

    bool IsOn() const { return isOn; }
    // In a group, switching on switches the others off; the last one stays on unless the group allows none.
    void SetOn(bool value) { SetOn(value, Notify::Yes); }
    virtual void SetOn(bool value, Notify notify);

    void OnEnabled() override;
    void OnUpdate() override;
    void OnPointerClick(PointerEvent& event) override;
    void OnSubmit() override;

private:
    friend void DescribeToggle(class Types& types);

    void Flip();

    bool isOn = false;
};

} // namespace Engine
