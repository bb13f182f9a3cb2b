#pragma once

#include "Game/Base/Names.h"

// Lets the clip player beside it dig while the vehicle's tool hits something, and for three seconds after.
class ExcavatorBucketAnimation final : public Component {
public:
    void PlayAnimation();
    void StopAnimation();

    void OnWake() override;

private:
    Ref<ClipPlayer> excavatorBucketAnimation;
};
