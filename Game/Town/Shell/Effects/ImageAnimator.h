#pragma once

#include "Game/Base/Names.h"

#include <vector>

namespace Engine {
class Picture;
class Texture;
} // namespace Engine

// Shows one texture after another in the picture of its object.
class ImageAnimator final : public Component {
public:
    void PlayAnimation(std::vector<Ref<Engine::Texture>> frames, float secondsPerFrame);
    void StopPlaying() { isPlaying = false; }

    void OnWake() override;
    void OnUpdate() override;

    std::vector<Ref<Engine::Texture>> frameArray;
    float framerate = 0.1f; // Seconds that each one is shown.
    bool loop = false;      // Otherwise the last one stays.

    // Each time that all have been shown.
    Event<> OnAnimationLoopedFirstTime;
    Event<> OnAnimationLooped;

private:
    void Show() const;
    void EndPass();

    Ref<Engine::Picture> image;
    std::size_t currentFrame = 0;
    float timer = 0;
    bool isPlaying = false;
    bool hasLooped = false;
};
