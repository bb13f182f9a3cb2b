#pragma once

#include "Game/Missions/MissionDetails.h"

#include <vector>

namespace Halvern::UI {
class Label;
}

// One entry of the mission list. Each of its references may be none.
class UIMission final : public Component {
public:
    // The reward that it promises grows with its place in the list.
    void SetMissionDetails(const MissionDetails& details, int index, bool isLocked);
    void ActivateMissionButton();

    Ref<Halvern::UI::Label> titleLabel;
    Ref<Halvern::UI::Label> descriptionLabel;
    Ref<Halvern::UI::Label> rewardLabel;
    Ref<SceneObject> takeMissionButton;
    Ref<SceneObject> missionActivatedBackground;
    Ref<SceneObject> missionCompletedBackground;
    Ref<SceneObject> rewardContainer;
    std::vector<Ref<SceneObject>> missionActivatedObjs;
    Ref<Picture> missionIcon;
    Ref<Picture> missionIcon2;
    std::vector<Ref<SceneObject>> missionTypesContainers; // Each shows when its name is part of the mission's type.

    MissionDetails missionDetails; // What it shows.
};
