#pragma once

#include "Game/Base/Names.h"

// A clip and how it is played, straight through the engine and not by the audio service.
class AudioEntity {
public:
    // From its beginning; only a loop begins while sound is switched off. It always sounds from the first object that
    // was given.
    void Play(SceneObject& parent);
    void Stop();

    Ref<AudioClip> clip;
    float delay = 0;      // Seconds.
    bool loop = false;    // Until it is stopped: it comes back with an object that was switched off.
    bool audio3D = false; // Heard within 40 metres.
    float volume = 1;     // Below 0: the source keeps its own.

private:
    Ref<AudioSource> audioSource;
    RoutineHandle waiting;
};

// Plays one clip from its object: when it starts, or when it is asked to.
class AudioPlayer final : public Component {
public:
    void PlayAudio() { audioEntity.Play(Object()); }

    void OnStart() override;

    AudioEntity audioEntity;
    bool playAutomatically = false;
};
