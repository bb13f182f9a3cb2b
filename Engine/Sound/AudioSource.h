#pragma once

#include "Engine/Objects/Component.h"
#include "Engine/Sound/AudioClip.h"
#include "Engine/Sound/Voice.h"

#include <memory>
#include <optional>
#include <span>
#include <vector>

namespace Engine {

// How the volume of a sound in the world falls from the near distance on.
enum class RollOff {
    Logarithmic, // As the inverse of the distance; past the far distance it falls no further.
    Linear,      // Evenly, to silence at the far distance.
};

// Plays sounds from where its object stands. All settings can be changed while it plays. Switching it off stops it.
class AudioSource final : public Component {
public:
    // After everything that moves, so that sounds and ears stand where the picture shows them.
    static constexpr int CallOrder = 10000;

    Ref<AudioClip> clip;
    bool loops = false;
    bool playsWhenEnabled = false;
    float volume = 1;    // 0 to 1.
    float pitch = 1;     // Speed and height together: 2 is an octave up and half as long, 0 stands still.
    float stereoPan = 0; // -1 is left. Of the share that is not in the world.
    bool isMuted = false;
    bool ignoresListenerPause = false;
    bool passesSilence = false; // Is heard also while somebody holds the mixer's silence.
    // 0: the same everywhere, left and right as in the clip. 1: in the world, quieter with the distance and from its
    // side.
    float spatialBlend = 0;
    RollOff rollOff = RollOff::Logarithmic;
    // Metres. Up to the first one it is as loud as can be.
    float nearDistance = 1;
    float farDistance = 500;

    // The clip from its beginning, or with a negative pitch backwards from its end.
    void Play();
    void Stop(); // Those played once too.
    // Resume goes on where pause has stopped.
    void Pause();
    void Resume();
    // Any clip besides, with a share of the volume. Any number at a time; always to its end.
    void PlayOnce(const AudioClip& sound, float share = 1);

    bool IsPlaying() const;
    // The position in the clip; 0 when it does not play. One that is set meanwhile is where the next Play begins.
    double Time() const; // Seconds.
    void SetTime(double seconds);
    int TimeSamples() const { return static_cast<int>(Position()); }
    void SetTimeSamples(int samples) { SetPosition(samples); }
    // The amplitudes of the frequencies that follow this position, in equal steps from 0 to half of the clip's rate.
    void GetSpectrum(std::span<float> amplitudes, int channel) const;

    // A sound at a point of the world; its object goes when it has ended.
    static AudioSource& PlayAt(const AudioClip& sound, Vector3 position, float volume = 1);

    void OnEnabled() override;
    void OnLateUpdate() override;
    void OnDisabled() override;

private:
    void Begin(std::shared_ptr<Voice> voice, const AudioClip& sound, float share);
    void Adjust(Voice& voice) const;
    Voice::Loudness LoudnessHere() const;
    float ShareAt(float distance, float least) const;
    const SoundSamples* SamplesOfClip() const;
    double Position() const; // In samples.
    void SetPosition(double samples);

    std::vector<std::shared_ptr<Voice>> voices;
    std::shared_ptr<Voice> clipVoice; // One of them, or none.
    std::optional<double> startPosition;
    bool isTemporary = false;
};

} // namespace Engine
