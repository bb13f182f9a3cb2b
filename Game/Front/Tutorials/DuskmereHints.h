#pragma once

#include "Game/Base/Names.h"

#include <vector>

class UIVirtualJoystick;

// On the gameplay window: what a DuskmereManager switches there. A world cannot name objects of the game scene.
class DuskmereHints final : public Component {
public:
    std::vector<Ref<SceneObject>> tutorialUseJoystick;
    std::vector<Ref<SceneObject>> tutorialMissionButton;
    std::vector<Ref<SceneObject>> tutorialNextMissionButton; // In their place at mission 1.
    std::vector<Ref<SceneObject>> tutorialHandcuffButton;
    Ref<UIVirtualJoystick> joystick;
};
