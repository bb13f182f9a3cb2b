#pragma once

#include "Engine/Canvas/Controls/Selectable.h"

namespace Engine {

class Button : public Selectable, public IPointerClick, public ISubmit {
public:
    SceneEvent<> clicked;

    // As if it had been clicked. Nothing while it is not interactable.
    virtual void Press();

    void OnPointerClick(PointerEvent& event) override;
    void OnSubmit() override;
};

} // namespace Engine
