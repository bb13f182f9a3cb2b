#pragma once

#include "Game/Base/Names.h"

#include <string>

namespace Engine {
class WorldLabel;
}

// A plate that shows a car's name once and is then gone.
class CarNameInfo final : public Component {
public:
    void SetUpCarNameText(const std::string& carName);

    Ref<Engine::WorldLabel> carNameText;
    Ref<Animator> animator;
};
