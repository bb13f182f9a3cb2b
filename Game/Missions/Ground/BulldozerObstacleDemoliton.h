#pragma once

#include "Game/Missions/Ground/BulldozerObject.h"

// A rock or the like. A body on its own object is held too, even without a mesh.
class BulldozerObstacleDemoliton final : public BulldozerObject {
public:
    void Configure(float time) override;
};
