#pragma once

#include "Game/Base/Names.h"

// Lets its object grow and shrink, for ever.
class AnimationScale final : public Component {
public:
    void OnStart() override;

    float scaleFactor = 1.2f;
    float duration = 0.5f;  // Seconds for one way.
    bool onlyYAxis = false; // By the factor of its present height; otherwise to this scale, whatever it is.
};
