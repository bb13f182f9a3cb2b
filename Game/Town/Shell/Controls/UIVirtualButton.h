#pragma once

#include "Engine/Canvas/PointerEvents.h"
#include "Game/Base/Names.h"

// A button on the screen, whose events a scene wires to GameInput. One that disappears while held is let go.
class UIVirtualButton final : public Component,
                              public Engine::IPointerDown,
                              public Engine::IPointerUp,
                              public Engine::IPointerClick {
public:
    void OnPointerDown(Engine::PointerEvent&) override;
    void OnPointerUp(Engine::PointerEvent&) override { Release(); }
    void OnPointerClick(Engine::PointerEvent&) override { buttonClickOutputEvent.Raise(); }
    void OnDisabled() override { Release(); }

    SceneEvent<bool> buttonStateOutputEvent;
    SceneEvent<> buttonClickOutputEvent;

private:
    void Release();

    bool isHeld = false;
};
