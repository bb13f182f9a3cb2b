#pragma once

#include "Game/Base/Names.h"

// For a scene in which every job can be tried without a story. It keeps the controller's current mission live, and
// makes it the hauling job that fits where the player is: building near the warehouse, clearing rubble elsewhere.
class PracticeYard final : public Component {
public:
    void OnStart() override { onOpened.Raise(); }
    void OnUpdate() override;

    SceneEvent<> onOpened; // Enables the sites.
};
