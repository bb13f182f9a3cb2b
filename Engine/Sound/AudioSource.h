#pragma once

#include "Engine/Objects/Component.h"
#include "Engine/Sound/AudioClip.h"
#include "Engine/Sound/Voice.h"

#include <memory>
#include <vector>

namespace Engine {

// Plays sounds from where its object stands. All settings can be changed while it plays. Switching it off stops it.
class AudioSource final : public Component {
public:
    // After everything that moves, so that sounds and ears stand where the picture shows them.
    static constexpr int CallOrder = 10000;

    Ref<AudioClip> clip;
    bool loops = false;
    bool playsWhenEnabled = false;
    float volume = 1; // 0 to 1.
    float pitch = 1;  // Speed and height together: 2 is an octave up and half as long, 0 stands still.
    // 0: the same everywhere, left and right as in the clip. 1: in the world, quieter with the distance and from its
    // side.
    float spatialBlend = 0;
    // Metres. Up to the first one it is as loud as can be, from there on the volume is the inverse of the distance;
    // past the second one it falls no further.
    float nearDistance = 1;
    float farDistance = 500;

    // The clip from its beginning.
    void Play();
    void Stop(); // Those played once too.
    // Resume goes on where pause has stopped.
    void Pause();
    void Resume();
    // Any clip besides, with a share of the volume. Any number at a time; always to its end.
    void PlayOnce(const AudioClip& sound, float share = 1);

    bool IsPlaying() const;
    double Time() const; // Of the clip, in seconds. 0 when it does not play.
    void SetTime(double seconds);

    // A sound at a point of the world; its object goes when it has ended.
    static AudioSource& PlayAt(const AudioClip& sound, Vector3 position, float volume = 1);

    void OnEnabled() override;
    void OnLateUpdate() override;
    void OnDisabled() override;

private:
    void Begin(std::shared_ptr<Voice> voice, const AudioClip& sound, float share);
    void Adjust(Voice& voice) const;
    Voice::Loudness LoudnessHere() const;

    std::vector<std::shared_ptr<Voice>> voices;
    std::shared_ptr<Voice> clipVoice; // One of them, or none.
    bool isTemporary = false;
};

} // namespace Engine
