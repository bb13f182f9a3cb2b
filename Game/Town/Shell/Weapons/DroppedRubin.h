#pragma once

#include "Game/Base/Names.h"

// A red diamond that flies to the player once he is near, and is then his.
class DroppedRubin final : public Component {
public:
    int rubinAmount = 1;

    // To where the player is now.
    void TakeAnimation();

    void OnUpdate() override;
    void OnDisabled() override;

private:
    void Take();

    float checkInterval = 0; // Seconds until it looks for the player again.
    bool collected = false;
};
