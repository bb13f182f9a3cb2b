#pragma once

#include "Engine/Canvas/PointerEvents.h"
#include "Game/Base/Names.h"
#include "Game/Town/Shell/Controls/Grip.h"

// A button on the screen, whose events a scene wires to GameInput. One that disappears while held is let go.
class UIVirtualButton final : public Component,
                              public Engine::IPointerDown,
                              public Engine::IPointerUp,
                              public Engine::IPointerClick {
public:
    void OnPointerDown(Engine::PointerEvent& event) override;
    void OnPointerUp(Engine::PointerEvent& event) override;
    void OnPointerClick(Engine::PointerEvent&) override { buttonClickOutputEvent.Raise(); }
    void OnDisabled() override { Release(); }

    SceneEvent<bool> buttonStateOutputEvent;
    SceneEvent<> buttonClickOutputEvent;

private:
    void Release();

    Grip grip;
};
