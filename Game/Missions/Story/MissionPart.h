#pragma once

#include "Game/Base/Names.h"

#include <vector>

// One step of a story mission. Its object is active while it is the step to do.
class MissionPart final : public Component {
public:
    void Activate();
    void Complete();

    SceneEvent<> OnActivateMissionPartEvent;
    SceneEvent<> OnCompleteMissionPartEvent;
    std::vector<Ref<SceneObject>> activateGOsWhenMissionPartActivated;
    std::vector<Ref<SceneObject>> disableGOsWhenMissionPartCompleted;
    int partIndex = 0; // For whoever wires the scene; the place in the mission's list counts.
};
