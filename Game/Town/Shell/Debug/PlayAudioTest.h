#pragma once

#include "Game/Base/Names.h"

// Plays the audio source of its object at the press of the space key.
class PlayAudioTest final : public Component {
public:
    void OnUpdate() override;
};
