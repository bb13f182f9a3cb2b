#pragma once

#include "Engine/Canvas/PointerEvents.h"
#include "Game/Base/Names.h"
#include "Game/Town/Shell/Controls/Grip.h"

#include <vector>

// The wheel on the screen, with its gear lever. It stands on the wheel's picture or above it. Until it was touched
// once, ever, it shows how.
//
// It turns to the side to which the finger slides, and is straight when that is back: each press takes it by its top,
// wherever the finger came down, and pulls that along.
class SteeringWheel final : public Component,
                            public Engine::IPointerDown,
                            public Engine::IDrag,
                            public Engine::IPointerUp {
public:
    // Before the desktop's keys, which write the same controls.
    static constexpr int CallOrder = -110;
    static constexpr int Reverse = 0;
    static constexpr int Forward = 2;

    // Stored.
    static bool ShowSteeringTutorial();
    static void SetShowSteeringTutorial(bool value);

    void PressEvent(Vector2 pointer);
    void DragEvent(Vector2 pointer);
    void ReleaseEvent(Vector2 pointer);
    void ChangeGearButton();
    // He knows how to steer, by whatever means.
    void EndTutorial() const;
    // -1 (left) to 1.
    float GetClampedValue() const { return maximumSteeringAngle > 0 ? wheelAngle / maximumSteeringAngle : 0; }

    void OnWake() override;
    void OnStart() override;
    void OnUpdate() override;
    void OnDisabled() override { LetGo(); }
    void OnPointerDown(PointerEvent& event) override;
    void OnDrag(PointerEvent& event) override;
    void OnPointerUp(PointerEvent& event) override;

    SceneEvent<float> CurrentSteerValueEvent; // In every frame, like the gear.
    SceneEvent<int> CurrentGearEvent;         // -1 or 1.
    SceneEvent<bool> OnChangingSteeringWheelHoldEvent;
    SceneEvent<> OnDragEvent;
    SceneEvent<> OnPressEvent;
    SceneEvent<> OnReleaseEvent;
    Ref<SceneObject> steeringWheelGraphic;
    float maximumSteeringAngle = 200;               // Degrees.
    float returnToCenterSpeed = 400;                // Degrees a second.
    float sensitive = 2;                            // Degrees for each by which the finger has pulled it round.
    bool useAutomaticGearbox = false;               // Shows the gear from the start.
    int currentGear = Reverse;                      // Each vehicle starts in the forward one.
    std::vector<Ref<SceneObject>> highlightedGears; // By gear.
    std::vector<Ref<SceneObject>> tutorialObjects;
    Ref<SceneObject> gearHand; // Points at the lever when he pushes on against a wall.

private:
    float PointerAngle(Vector2 pointer) const;
    void LetGo();
    void ChangeGear(int gear);
    void ShowGear() const;
    void ShowTutorial() const;
    void ShowWayBack();

    float wheelAngle = 0;
    Vector2 pressPoint;
    bool wheelBeingHeld = false;
    float stuckFor = 0; // Seconds.
    Grip grip;
};
