#pragma once

#include "Game/Names.h"

// Feeds the game's controls from keyboard and mouse.
class DesktopControls final : public Component {
public:
    static constexpr int CallOrder = -100;

    void OnStart() override;
    void OnUpdate() override;

private:
    void LetGo();
    void Move();
    void Look();
    void Fight();
    static void TakeNextCharacter();

    bool isIdle = false; // Everything was let go, and nothing is sent since.
};
