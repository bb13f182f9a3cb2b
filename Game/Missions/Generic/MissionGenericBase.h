#pragma once

#include "Game/Base/Names.h"
#include "Game/Missions/MissionDetails.h"

#include <vector>

// A mission that comes again and again, each time at the next of its places. It stands inactive in the scene; the
// mission controller plays a copy.
class MissionGenericBase : public Component {
public:
    // How often it was won. Stored by id.
    int UsedVariants() const;
    void SetUsedVariants(int value);

    // From 0 upwards; 1 is as hard as it gets.
    virtual void SetDifficulty(float value, int index);
    virtual void ActivateMission();
    // One of the completions that it needs; the last brings the results page.
    virtual void MissionCompleted();
    virtual void MissionFailed();

    MissionDetails missionDetails;
    SceneEvent<> onActivate;
    std::vector<Ref<SceneObject>> saveNameObject; // A save point for each place.
    Ref<SceneObject> container;                   // What is moved to the place.
    std::vector<Ref<SceneObject>> variants;       // The places. Their children place parts of it, by name.
    float difficulty = 0;
    int stepsToComplete = 1;
    int missionIndex = 0;
    float showResultsWindowDelay = 2; // Seconds of real time.

    bool isCompleted = false; // Won or lost.

protected:
    // The copy is the container from then on. Its name, which keys a site in the store, counts the wins.
    SceneObject& CopyContainer(const std::string& namePrefix);
};
