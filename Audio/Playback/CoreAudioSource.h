#pragma once

#include "Audio/Playback/Playlist.h"
#include "Core/Services/Interfaces/ICoreAudioSource.h"
#include "Engine/Objects/Routine.h"
#include "Engine/Sound/AudioSource.h"

#include <functional>
#include <memory>
#include <optional>
#include <string>

namespace Halvern::Audio {

class AudioService;

// Managed: the engine source is lent by a pool and goes back after the last clip. Unmanaged: it is the handle's own,
// until the handle is deleted.
enum class Ownership { Managed, Unmanaged };

// Plays a playlist, clip by clip, on an engine source. The service keeps it alive from Bind until it is spent.
class CoreAudioSource final : public ICoreAudioSource, public std::enable_shared_from_this<CoreAudioSource> {
public:
    CoreAudioSource(Playlist playlist, Ownership ownership, Engine::SceneObject* referenceStageProp,
        std::optional<MixerGroupRef> ownMixerGroup);
    ~CoreAudioSource() override;

    // Takes an engine source and loads the first clip. Without this the handle never plays.
    void Bind(AudioService& service);
    // Gives the engine source back, or destroys it, and leaves the service. The handle is spent afterwards.
    void Release();
    // For a service that is going: touches neither it nor the scene.
    void ForgetService();
    // Of the end of what could not begin, in the next frame: whoever waits may play it again.
    static void TellLater(std::function<void()> playbackEnded);

    bool IsManaged() const { return ownership == Ownership::Managed; }
    Engine::AudioSource* EngineSource() const { return audioSource.Get(); } // None once it is spent.
    bool Is2DSound() const { return audioSource && audioSource->spatialBlend <= 0; }
    MixerGroupRef MixerGroup() const;
    void UpdateVolume();

    const std::string& Key() const override { return playlist.Current().key; }
    Engine::Event<>& SoundPlaybackStopped() override { return soundPlaybackStopped; }
    Engine::Event<>& ClipLoaded() override { return clipLoaded; }
    bool IsPlaying() const override { return audioSource && audioSource->IsPlaying(); }
    bool IsPaused() const override { return isPaused; }

    float Volume() const override { return volume; }
    void SetVolume(float value) override;
    float Time() const override { return audioSource ? static_cast<float>(audioSource->Time()) : 0; }
    void SetTime(float value) override;
    int TimeSamples() const override { return audioSource ? audioSource->TimeSamples() : 0; }
    void SetTimeSamples(int value) override;
    float SpatialBlend() const override { return Get(&Engine::AudioSource::spatialBlend); }
    void SetSpatialBlend(float value) override;
    bool Spatialize() const override { return audioSource && spatialize; }
    void SetSpatialize(bool value) override { spatialize = value; }
    float Pitch() const override { return Get(&Engine::AudioSource::pitch); }
    void SetPitch(float value) override { Set(&Engine::AudioSource::pitch, value); }
    bool Loop() const override { return Get(&Engine::AudioSource::loops); }
    void SetLoop(bool value) override { Set(&Engine::AudioSource::loops, value); }
    bool Mute() const override { return Get(&Engine::AudioSource::isMuted); }
    void SetMute(bool value) override { Set(&Engine::AudioSource::isMuted, value); }
    bool IgnoreListenerPause() const override { return Get(&Engine::AudioSource::ignoresListenerPause); }
    void SetIgnoreListenerPause(bool value) override { Set(&Engine::AudioSource::ignoresListenerPause, value); }
    const std::string& Tag() const override { return tag; }
    void SetTag(std::string value) override { tag = std::move(value); }

    Engine::SceneObject* StageProp() const override { return stageProp.Get(); }
    Engine::AudioClip* Clip() const override { return audioSource ? audioSource->clip.Get() : nullptr; }

    void Play(std::function<void()> playbackEnded, float startTime) override;
    void FadeIn(float fadeTime, std::function<void()> playbackEnded) override;
    void FadeOut(float fadeTime) override;
    void Pause() override;
    void Resume() override;
    void Stop() override;

    void SetAudioMixerGroup(MixerGroupRef mixerGroup) override { ownMixerGroup = std::move(mixerGroup); }
    void ResetAudioMixerGroup() override { ownMixerGroup.reset(); }
    void GetSpectrumData(std::span<float> samples, int channel) const override;

private:
    template<class T>
    T Get(T Engine::AudioSource::* setting) const
    {
        return audioSource ? (*audioSource).*setting : T{};
    }
    template<class T>
    void Set(T Engine::AudioSource::* setting, T value)
    {
        if (audioSource)
            (*audioSource).*setting = value;
    }

    void SetUpCurrentRecord();
    void TakePooledSource();
    void TakeOwnSource();
    void ReturnPooledSource();
    void SetDefaultValuesForSound();

    void LoadSound();
    void LoadFromAssetBundle();
    void LoadFromStreamingAssets();
    void OnAudioClipLoaded(Engine::AudioClip* clip);
    void SkipClip();

    using Callback = std::function<void()>;
    void WhenLoaded(Callback playbackEnded, std::function<void(Callback)> start);
    void Start(Callback playbackEnded, float startTime);
    bool HasClipEnded() const;
    void SoundStoppedPlaying();
    void Finish();

    void StartFade(Engine::Routine routine);
    Engine::Routine Rise(float fadeTime);
    Engine::Routine Fall(float fadeTime);

    Playlist playlist;
    const Ownership ownership;
    const bool hasPlace;
    const Engine::Ref<Engine::SceneObject> referenceStageProp;
    std::optional<MixerGroupRef> ownMixerGroup;

    AudioService* audioService = nullptr; // Only while this is in its registry.
    Engine::Ref<Engine::AudioSource> audioSource;
    Engine::Ref<Engine::SceneObject> stageProp;
    std::unique_ptr<Engine::AudioClip> streamedClip;

    std::string tag;
    float volume = 1;
    bool spatialize = false;
    bool isPaused = false;
    bool isLoading = false;
    bool isStopped = false; // Before its clip has arrived, and is to be left out.
    bool isObserved = false;
    std::function<void()> afterLoading;
    Callback playCallback;

    Engine::RoutineHandle fade;
    float unfadedVolume = 1; // Where a fade-in leads, and what a fade-out restores.

    Engine::Event<> soundPlaybackStopped;
    Engine::Event<> clipLoaded;
};

} // namespace Halvern::Audio
