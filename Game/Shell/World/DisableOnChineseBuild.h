#pragma once

#include "Game/Names.h"

#include <vector>

class DisableOnChineseBuild final : public Component {
public:
    void OnWake() override;

    std::vector<Ref<SceneObject>> disableObjects;
    std::vector<Ref<SceneObject>> enableObjects; // Active only in that build.
};
