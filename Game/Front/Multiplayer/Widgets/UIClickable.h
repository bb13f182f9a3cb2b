#pragma once

#include "Engine/Canvas/PointerEvents.h"
#include "Game/Base/Names.h"

// Answers as soon as it is pressed.
class UIClickable : public Component, public Engine::IPointerDown {
public:
    void OnPointerDown(PointerEvent&) final { OnPressed(); }

protected:
    virtual void OnPressed() = 0;
};
