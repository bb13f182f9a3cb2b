#pragma once

#include "Game/Base/Names.h"

// How well fed a character is, from 0 to 100. Falls by one in every interval.
class PlayerNutritionModule final : public Component {
public:
    void OnUpdate() override;

    int value = 0;
    float intervalInSeconds = 0;

private:
    float timeLeft = 0;
};
