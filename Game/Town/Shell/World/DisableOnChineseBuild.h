#pragma once

#include "Game/Base/Names.h"

#include <vector>

// Chooses between the objects of the build for China and those of all others.
class DisableOnChineseBuild final : public Component {
public:
    void OnWake() override;

    std::vector<Ref<SceneObject>> disableObjects;
    std::vector<Ref<SceneObject>> enableObjects; // Active only in that build.
};
