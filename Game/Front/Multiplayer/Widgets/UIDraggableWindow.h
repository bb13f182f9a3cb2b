#pragma once

#include "Engine/Canvas/Canvas.h"
#include "Engine/Canvas/PointerEvents.h"
#include "Game/Base/Names.h"

// A press brings the window to the front, and a drag moves it.
class UIDraggableWindow final : public Component, public Engine::IPointerDown, public Engine::IDrag {
public:
    Ref<Engine::Canvas> _canvas; // None: the one that it lies on.

    void OnPointerDown(PointerEvent& event) override;
    void OnDrag(PointerEvent& event) override;
};
