#pragma once

#include "Game/Base/Names.h"

#include <optional>

// Feeds the game's controls from keyboard and mouse, and turns the view with a finger that lies on no control. What
// these do not touch is left to the controls on the screen.
//
// The mouse is free, but for as long as it turns the view.
class DesktopControls final : public Component {
public:
    static constexpr int CallOrder = -100; // Before GameInput, which it feeds.

    void OnUpdate() override;
    void OnDisabled() override;

private:
    void LetGo();
    void Move();
    void Drive();
    float TurnWheel(float wanted, const SceneObject& car) const;
    static void GetInOrOut();
    void UseHands();
    void UseMouse();
    Vector2 FingerMovement();
    void Look(Vector2 pixels);

    bool isIdle = false; // Everything was let go, and nothing is sent since.
    bool isMoving = false;
    bool isOnPedal = false;
    bool isSteering = false;
    float steering = 0; // -1 to 1, as the keys have turned the wheel.
    bool isBraking = false;
    bool isLooking = false;
    bool isBeating = false;
    bool isAiming = false;
    bool isCuffing = false;
    bool isChoosingEmote = false;
    std::optional<float> dragged; // Pixels, since the left button went down on no control.
    std::optional<int> lookingFinger;
};
