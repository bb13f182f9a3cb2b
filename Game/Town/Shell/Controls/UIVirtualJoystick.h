#pragma once

#include "Engine/Canvas/Layout/LayoutRect.h"
#include "Engine/Canvas/PointerEvents.h"
#include "Game/Base/Names.h"
#include "Game/Base/TutorialStep.h"
#include "Game/Town/Shell/Controls/Grip.h"

#include <vector>

// A stick whose handle follows the finger inside a container. Until it was touched once, ever, it shows how.
// A scene wires its events to GameInput; the vector's z is 0. One that disappears while held is let go.
class UIVirtualJoystick final : public Component,
                                public Engine::IPointerDown,
                                public Engine::IDrag,
                                public Engine::IPointerUp,
                                public ITutorialStepReceiver {
public:
    // Stored.
    static bool TutorialCompleted();
    static void SetTutorialCompleted(bool value);
    void ShowTutorial();
    void ShowJoystickAnimation() { isHandleWaving = true; }
    // Completes the tutorial too.
    void HideJoystickAnimation();

    void OnTutorialStepStart(const TutorialStep& step) override;
    void OnTutorialStepEnd(const TutorialStep& step) override;
    void OnStart() override;
    void OnUpdate() override;
    void OnPointerDown(Engine::PointerEvent& event) override;
    void OnDrag(Engine::PointerEvent& event) override;
    void OnPointerUp(Engine::PointerEvent& event) override;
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

    Grip grip;
    bool isHandleWaving = false;
};
