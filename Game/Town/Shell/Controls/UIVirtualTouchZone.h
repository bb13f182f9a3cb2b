#pragma once

#include "Engine/Canvas/Layout/LayoutRect.h"
#include "Engine/Canvas/PointerEvents.h"
#include "Game/Base/Names.h"
#include "Game/Town/Shell/Controls/Grip.h"
#include "Game/Town/Shell/Controls/UIVirtualJoystick.h"

// An area that tells how far the finger has moved since it came down; a unit of the canvas is as far as it goes.
// A scene wires its event to GameInput; the vector's z is 0. One that disappears while held is let go.
class UIVirtualTouchZone final : public Component,
                                 public Engine::IPointerDown,
                                 public Engine::IDrag,
                                 public Engine::IPointerUp {
public:
    void OnStart() override;
    void OnPointerDown(Engine::PointerEvent& event) override;
    void OnDrag(Engine::PointerEvent& event) override;
    void OnPointerUp(Engine::PointerEvent& event) override;
    void OnDisabled() override { Release(); }

    Ref<Engine::LayoutRect> containerRect;
    Ref<Engine::LayoutRect> handleRect; // May be none.
    bool dontDisableHandle = false;     // Shows the handle while nobody touches the zone.
    float magnitudeMultiplier = 1;
    bool invertXOutputValue = false;
    bool invertYOutputValue = false;
    SceneEvent<Vector3> touchZoneOutputEvent;
    Ref<UIVirtualJoystick> joystickInside; // Moves with the same finger. May be none.

private:
    void PlaceHandle(Vector2 place, bool isShown);
    void Release();

    Vector2 pointerDownPosition;
    Vector2 initHandlePosition;
    Grip grip;
};
