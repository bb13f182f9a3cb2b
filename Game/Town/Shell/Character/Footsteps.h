#pragma once

#include "Game/Base/Names.h"

#include <vector>

namespace Engine {
class AudioClip;
}

// The sound of a character's feet. Its walking clips call this at every step.
class Footsteps final : public Component {
public:
    void OnFootstep();
    void OnLand();

    Ref<Engine::AudioClip> LandingAudioClip;
    std::vector<Ref<Engine::AudioClip>> FootstepAudioClips;
    float FootstepAudioVolume = 0.6f; // 0 to 1.

private:
    // Of clips that blend, only the one that shows most is heard.
    bool IsHeard() const;
    void Play(const Engine::AudioClip* clip) const;
};
