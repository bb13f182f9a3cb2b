#pragma once

#include "Game/Base/Names.h"

// Sets the transition times of the window beside it, whatever its class, so that a frame's template can hold them.
class WindowPace final : public Component {
public:
    float showSeconds = 0.2f;
    float hideSeconds = 0.12f;

    void OnWake() override;
};
