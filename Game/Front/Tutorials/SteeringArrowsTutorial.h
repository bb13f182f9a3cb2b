#pragma once

#include "Game/Base/Names.h"

#include <vector>

// Shows how to steer until the player has driven for a moment; it gives way to the upgrade buttons.
class SteeringArrowsTutorial final : public Component {
public:
    // Stored.
    static bool ShowSteeringArrowsTutorial();

    // For good.
    void HideArrows();

    void OnUpdate() override;

    std::vector<Ref<SceneObject>> arrowsHandTutorial;

private:
    static constexpr float LookEvery = 0.3f; // Seconds.
    float interval = LookEvery;
    float driven = 0; // Seconds.
};
