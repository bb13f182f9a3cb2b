#pragma once

#include "Game/Base/Names.h"

#include <string>
#include <string_view>
#include <vector>

// One hint of a tutorial, with what it switches while it is shown.
struct TutorialStep {
    // The names that code knows.
    static constexpr std::string_view UseJoystick = "Tutorial Use Joystick";
    static constexpr std::string_view TakeFirstMission = "Tutorial Take First Mission";

    std::string name;
    std::vector<Ref<SceneObject>> enableOjects;
    std::vector<Ref<SceneObject>> disableObjects;
    std::vector<Ref<SceneObject>> stepHandlers; // Each may carry an ITutorialStepReceiver.
};

class ITutorialStepReceiver {
public:
    virtual ~ITutorialStepReceiver() = default;
    virtual void OnTutorialStepStart(const TutorialStep& step) = 0;
    virtual void OnTutorialStepEnd(const TutorialStep& step) = 0;
};
