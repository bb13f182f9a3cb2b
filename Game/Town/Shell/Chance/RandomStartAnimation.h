#pragma once

#include "Game/Base/Names.h"

#include <string>

namespace Engine {
class ClipPlayer;
}

// Plays a clip now and then.
class RandomStartAnimation final : public Component {
public:
    void OnStart() override;

    Ref<Engine::ClipPlayer> anim; // That of its own object when none is set.
    std::string animationName;
    float minDelay = 2; // Seconds.
    float maxDelay = 5;

private:
    void PlayLater();
    void Play();
};
