#pragma once

#include "Engine/Sound/AudioClip.h"

#include <memory>
#include <span>

namespace Engine {

// One clip being played. The main thread says how, the mixing thread moves it on; both under the mixer's lock.
struct Voice {
    struct Loudness {
        float left = 0;
        float right = 0;
    };

    std::shared_ptr<const SoundSamples> samples;
    float share = 1;     // Of its source's volume.
    double position = 0; // In samples.
    float pitch = 1;     // Below 0 it goes backwards.
    Loudness wanted;
    Loudness heard;      // At the end of the last mix: it slides from there, so that changes do not click.
    float monoShare = 0; // 1: left and right of the clip come out as one.
    bool loops = false;
    bool isPaused = false;
    bool ignoresListenerPause = false;
    bool passesSilence = false;
    bool isStopping = false; // Fades out within the next mix.
    bool isOver = false;

    void Stop()
    {
        isStopping = true;
        isOver = isOver || isPaused;
    }
    // Adds itself to left and right in turn.
    void MixInto(std::span<float> output, int outputRate);
    // Moves on as far as mixing so many pairs of samples would.
    void Skip(std::size_t outputCount, int outputRate);
};

} // namespace Engine
