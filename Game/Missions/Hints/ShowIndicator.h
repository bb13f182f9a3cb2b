#pragma once

#include "Game/Missions/Hints/MissionPath.h"

// A goal that brings the arrow out by itself, with or without a mission.
class ShowIndicator final : public MissionPath {
public:
    void OnDisabled() override;
    void OnUpdate() override;
};
