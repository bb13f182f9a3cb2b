#pragma once

#include "Engine/Canvas/LayoutRect.h"
#include "Engine/Canvas/PointerEvents.h"
#include "Game/Names.h"

#include <vector>

// Controls on the screen. Scenes wire their events to GameInput; a vector's z is 0. One that disappears while it is
// held is let go.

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

// A stick whose handle follows the finger inside a container. Until it was touched once, ever, it shows how.
class UIVirtualJoystick final : public Component,
                                public Engine::IPointerDown,
                                public Engine::IDrag,
                                public Engine::IPointerUp {
public:
    // Stored.
    static bool TutorialCompleted();
    static void SetTutorialCompleted(bool value);
    void ShowTutorial();
    void ShowJoystickAnimation() { isHandleWaving = true; }
    // Completes the tutorial too.
    void HideJoystickAnimation();

    void OnStart() override;
    void OnUpdate() override;
    void OnPointerDown(Engine::PointerEvent& event) override;
    void OnDrag(Engine::PointerEvent& event) override;
    void OnPointerUp(Engine::PointerEvent&) override { Release(); }
    void OnDisabled() override { Release(); }
    void Release();

    Ref<Engine::LayoutRect> containerRect;
    Ref<Engine::LayoutRect> handleRect;
    float joystickRange = 50; // The farthest that the handle moves, in units of the canvas.
    float magnitudeMultiplier = 1;
    bool invertXOutputValue = false;
    bool invertYOutputValue = false;
    SceneEvent<Vector3> joystickOutputEvent; // 1.25 at the container's edge, more outside.
    SceneEvent<> onPointerDownEvent;
    SceneEvent<> onPointerUpEvent;
    bool showTutorialOnStart = false;              // Lets the handle wave.
    std::vector<Ref<SceneObject>> tutorialContent; // Seen until the tutorial is completed.

private:
    void MoveHandle(Vector2 place);
    void ShowContent(bool isShown) const;
    void CompleteTutorial();

    bool isHeld = false;
    bool isHandleWaving = false;
};

// An area that tells how far the finger has moved since it came down; a unit of the canvas is as far as it goes.
class UIVirtualTouchZone final : public Component,
                                 public Engine::IPointerDown,
                                 public Engine::IDrag,
                                 public Engine::IPointerUp {
public:
    void OnStart() override;
    void OnPointerDown(Engine::PointerEvent& event) override;
    void OnDrag(Engine::PointerEvent& event) override;
    void OnPointerUp(Engine::PointerEvent&) override { Release(); }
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
    bool isHeld = false;
};
