#pragma once

#include "Game/Base/Names.h"

#include <vector>

// Of a row of billboards, shows the one that belongs to the current mission.
class MissionsAds final : public Component {
public:
    std::vector<Ref<SceneObject>> gadsmeAds; // By the number of the mission.
    float interval = 0.5f;                   // Seconds of game time to the next look.

    void OnUpdate() override;
};
