#pragma once

#include "Game/Base/Names.h"

// Shows its object, a dot on a button, while there is a completed achievement that the player has not looked at.
class AchievementsDot final : public Component {
public:
    void OnStart() override;

private:
    void UpdateAttentionIcons();
};
