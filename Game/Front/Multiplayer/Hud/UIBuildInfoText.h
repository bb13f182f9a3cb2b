#pragma once

#include "Game/Base/Names.h"

#include <string>

// Writes the title and the version into the label on its object.
class UIBuildInfoText final : public Component {
public:
    std::string title = "Town";

    void OnWake() override;
};
