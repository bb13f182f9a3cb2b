#pragma once

#include "Game/Names.h"

// Feeds the game's controls from keyboard and mouse. What these do not touch is left to the controls on the screen.
class DesktopControls final : public Component {
public:
    static constexpr int CallOrder = -100;

    void OnStart() override;
    void OnUpdate() override;

private:
    void LetGo();
    void Move();
    void Drive();
    static void GetInOrOut();
    void Look();
    void Fight();
    static void TakeNextCharacter();

    bool isIdle = false; // Everything was let go, and nothing is sent since.
    bool isMoving = false;
    bool isOnPedal = false;
    bool isSteering = false;
    bool isBraking = false;
    bool isLooking = false;
    bool isBeating = false;
    bool isAiming = false;
};
