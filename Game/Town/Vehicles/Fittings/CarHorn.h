#pragma once

#include "Game/Base/Names.h"

// One blast of a horn. Its object goes when the sound has ended.
class CarHorn final : public Component {
public:
    // Horn 0, 1 or 2 sounds from this place of the car and drives along; any other is silent.
    void PlayCarHorn(int hornID, Vector3 position, SceneObject& car);

    float HornVolume = 1;
    Ref<AudioClip> Horn0;
    Ref<AudioClip> Horn1;
    Ref<AudioClip> Horn2;
};
