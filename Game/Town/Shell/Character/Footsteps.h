#pragma once

#include "Game/Base/Names.h"

#include <vector>

namespace Engine {
class AudioClip;
}

// What a character's feet stir up and how that sounds. Its walking clips call this at every step. An object tagged
// "Water" has a trigger volume, whose top is the surface.
class Footsteps final : public Component {
public:
    void OnFootstep();
    void OnLand();

    Ref<SceneObject> landingEffect; // Templates.
    Ref<SceneObject> wadingEffect;
    Ref<Engine::AudioClip> LandingAudioClip;
    Ref<Engine::AudioClip> wadingAudioClip;
    std::vector<Ref<Engine::AudioClip>> FootstepAudioClips;
    float FootstepAudioVolume = 0.6f; // 0 to 1.

private:
    // Of clips that blend, only the one that shows most counts.
    bool IsShown() const;
    bool Wade() const;
    void Play(const Engine::AudioClip* clip) const;
};
