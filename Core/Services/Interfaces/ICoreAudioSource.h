#pragma once

#include "Engine/Base/Event.h"

#include <functional>
#include <memory>
#include <span>
#include <string>

namespace Engine {
class AudioClip;
class SceneObject;
} // namespace Engine

namespace Halvern::Audio {

// Where a sound is sent. The engine has one output, which all groups reach unchanged.
struct AudioMixerGroup {
    std::string name;
};
using MixerGroupRef = std::shared_ptr<const AudioMixerGroup>;

// The handle of one request for a sound, which may be several clips in a row. It can be kept or dropped at will: the
// sound goes on either way. Once its engine source is gone, settings read as false or 0 and cannot be changed.
class ICoreAudioSource {
public:
    virtual ~ICoreAudioSource() = default;

    virtual const std::string& Key() const = 0;          // Of the current record.
    virtual Engine::Event<>& SoundPlaybackStopped() = 0; // After the last clip.
    virtual Engine::Event<>& ClipLoaded() = 0;           // Only for a streamed clip; the others are there at once.
    virtual bool IsPlaying() const = 0;
    virtual bool IsPaused() const = 0;

    // These hold for the current clip: the next record brings its own.
    virtual float Volume() const = 0; // 0 to 1, before the volumes of the service.
    virtual void SetVolume(float value) = 0;
    virtual float Time() const = 0; // Seconds.
    virtual void SetTime(float value) = 0;
    virtual int TimeSamples() const = 0;
    virtual void SetTimeSamples(int value) = 0;
    virtual float SpatialBlend() const = 0; // 0: the same everywhere. 1: in the world.
    virtual void SetSpatialBlend(float value) = 0;
    virtual bool Spatialize() const = 0;
    virtual void SetSpatialize(bool value) = 0;
    virtual float Pitch() const = 0; // Below 0 it plays backwards.
    virtual void SetPitch(float value) = 0;
    virtual bool Loop() const = 0;
    virtual void SetLoop(bool value) = 0;
    virtual bool Mute() const = 0; // Its own switch, apart from the mutes of the service.
    virtual void SetMute(bool value) = 0;
    virtual bool IgnoreListenerPause() const = 0;
    virtual void SetIgnoreListenerPause(bool value) = 0;
    virtual const std::string& Tag() const = 0;
    virtual void SetTag(std::string value) = 0; // The volume and mute of the record's tag still apply.

    // The object that carries the engine source; none for a pooled sound without a place.
    virtual Engine::SceneObject* StageProp() const = 0;
    virtual Engine::AudioClip* Clip() const = 0;

    // Both wait for a clip that is still loading. Seconds of real time.
    virtual void Play(std::function<void()> playbackEnded = {}, float startTime = 0) = 0;
    virtual void FadeIn(float fadeTime, std::function<void()> playbackEnded = {}) = 0;
    // Ends the whole request.
    virtual void FadeOut(float fadeTime) = 0;
    virtual void Pause() = 0;
    virtual void Resume() = 0;
    // Ends the current clip: a sequence goes on with its next one. A looped group ends altogether.
    virtual void Stop() = 0;

    // In place of the service's group, even when it is none; and back to that.
    virtual void SetAudioMixerGroup(MixerGroupRef mixerGroup) = 0;
    virtual void ResetAudioMixerGroup() = 0;

    // How strong the frequencies are at the present position, in equal steps from 0 to half of the clip's rate.
    virtual void GetSpectrumData(std::span<float> samples, int channel) const = 0;
};

using SoundHandle = std::shared_ptr<ICoreAudioSource>;

} // namespace Halvern::Audio
