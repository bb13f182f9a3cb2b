#pragma once

#include "Engine/Base/Event.h"
#include "Engine/Base/Hold.h"
#include "Engine/Sound/Voice.h"

#include <cstdint>
#include <memory>
#include <mutex>
#include <span>
#include <string>
#include <vector>

namespace Engine {

// Everything that sounds in a world, on its way to the sound device. With a stepped clock, or without a device, it
// advances with the frames instead: nothing is heard, but every sound lasts as long as it should.
//
// Sounds go on while game time stands still, and rest while the application is paused.
class Mixer {
public:
    static constexpr int Rate = 48000;

    Mixer();
    ~Mixer();
    static Mixer& Current();

    // Of all that is heard, 0 to 1; 0 while anybody holds the silence, which only few sources pass. What is set
    // meanwhile counts afterwards.
    float Volume() const { return silence.IsHeld() ? 0 : volume; }
    void SetVolume(float value);
    Holdable& Silence() { return silence; }

    // While the listener pauses, all sounds rest but those whose source ignores it.
    void SetListenerPaused(bool value);

    // Writes all that sounds from now on into a WAV file, until the world ends or another name is given; "" ends it
    // too. False when the file cannot be written, or when a device plays: only frames have an exact length.
    bool RecordTo(const std::string& file);

    // For the sources.
    void Add(std::shared_ptr<Voice> voice);
    // To be held while a voice is read or changed.
    [[nodiscard]] std::unique_lock<std::mutex> Lock() { return std::unique_lock(lock); }

private:
    struct Recording;

    void OpenDevice();
    void EndFrame();
    template<class Advance>
    void AdvanceVoices(Advance advance);
    void Mix(std::span<float> output);
    // Applies the volume. What is too loud together is turned down for a moment: cut off, it would crackle.
    void Limit(std::span<float> output);

    std::mutex lock;
    std::vector<std::shared_ptr<Voice>> voices;
    float volume = 1;
    Holdable silence;
    bool isSilent = false; // For the mixing thread.
    float limiterGain = 1;
    bool isListenerPaused = false;
    std::uint32_t device = 0; // None: advances with the frames.
    double unmixed = 0;       // Samples, less than one.
    std::vector<float> output;
    std::unique_ptr<Recording> recording;
    Subscriptions subscriptions;
};

} // namespace Engine
