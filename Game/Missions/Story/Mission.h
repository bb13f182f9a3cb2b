#pragma once

#include "Game/Base/Names.h"
#include "Game/Missions/MissionDetails.h"

#include <vector>

class MissionPart;

// A mission of the story: played once, step by step. The mission controller switches its object on and off.
class Mission final : public Component {
public:
    void ActivateMission();
    // Another mission of the story begins.
    void MissionDisabled();
    // Goes on with the next step, or ends the mission after the last.
    void MissionPartCompleted(int partIndex);
    // Only while it is live, and only once. The first active MissionTarget below it then brings the results page.
    void MissionCompleted();

    SceneEvent<> onActivate;
    SceneEvent<> OnMissionCompletedEvent;
    std::vector<Ref<SceneObject>> activateGOsWhenMissionActivated;
    std::vector<Ref<SceneObject>> disableGOsWhenMissionDisabled;
    bool saveOnActivate = false;
    Ref<SceneObject> saveNameObject; // One of the controller's save points.
    MissionDetails missionDetails;
    std::vector<Ref<MissionPart>> missionParts;

    bool isCompleted = false;

private:
    void BeginPart(std::size_t index);
    Routine CompleteIfSiteIsDone();
};
