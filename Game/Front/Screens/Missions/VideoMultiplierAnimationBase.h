#pragma once

#include "Game/Base/Names.h"

// A game of timing on the results page, which decides what a video multiplies the reward by.
class VideoMultiplierAnimationBase : public Component {
public:
    virtual void PlayAnimation() { }
    virtual void StopAnimation() { }
    virtual float GetMultiplierValue() const { return 1; }
};
