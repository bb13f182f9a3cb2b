#pragma once

#include "Core/Services/ICoreService.h"
#include "Core/Services/Interfaces/ICoreAudioSource.h"

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace Halvern::Assets {
class IAssetBundle;
}

namespace Halvern::Audio {

enum class SoundType { Sfx = 0, Music = 1, Voice = 2 };

// How a sound is to be played; all of it may be left out.
struct PlayRequest {
    // The sound follows this object and ends with it. To Play, giving none is a programming error.
    std::optional<Engine::SceneObject*> stageProp;
    // Given: in place of the global group, even when it is none.
    std::optional<MixerGroupRef> mixerGroup;
    float startTime = 0; // Seconds into the clip; only for Play.
    // After the last clip. Not for an effect that is skipped because effects are muted.
    std::function<void()> playbackEnded;
};

class IPredefinedSound {
public:
    virtual ~IPredefinedSound() = default;
    virtual void Play() const = 0;
    virtual void Play(std::function<void()> playbackEnded) const = 0;
};

// The sounds that every screen shares; the configuration names their keys.
class IPredefinedSounds {
public:
    virtual ~IPredefinedSounds() = default;
    virtual const IPredefinedSound& ButtonClick() const = 0;
};

// The keys of the sounds that were taken from a bundle; none when the load was refused or failed.
using LoadedSoundKeys = std::optional<std::vector<std::string>>;

// Sounds by the keys of their records (the configuration's "audio"), and the volumes and mutes of all of them. Main
// thread only.
//
//     Core::Audio()->Play("punch", Object());
//     music = Core::Audio()->FadeIn("theme", 2);
class IAudioService : public IAsyncCoreService {
public:
    virtual Engine::Event<const std::string&, bool>& MutedAudioWithTag() = 0; // After every mute without a fade.
    virtual Engine::Event<SoundType, bool>& MutedAudioType() = 0;             // These two when the value changes.
    virtual Engine::Event<bool>& MutedAllAudio() = 0;

    // None, after an error is logged, when there is no such key. A group goes before a sound of the same key.
    virtual SoundHandle Play(const std::string& key, const PlayRequest& request = {}) = 0;
    SoundHandle Play(const std::string& key, Engine::SceneObject& stageProp)
    {
        return Play(key, PlayRequest{.stageProp = &stageProp});
    }
    virtual SoundHandle FadeIn(const std::string& key, float fadeTime, const PlayRequest& request = {}) = 0;
    // Ready but silent, with an engine source of its own: it can be played again and again until it is deleted.
    virtual SoundHandle GetAudioSource(const std::string& key, Engine::SceneObject* stageProp = nullptr,
        std::optional<MixerGroupRef> mixerGroup = {}) = 0;
    virtual void DeleteCoreAudioSource(SoundHandle& coreAudioSource) = 0;
    virtual const IPredefinedSounds& PredefinedSounds() const = 0;

    // Of everything, of a type or of a tag; all are saved. A mute with a fade, in seconds of real time, is set when the
    // fade has ended.
    virtual void SetMute(bool isMuted, float fadeTime = 0) = 0;
    virtual void SetMute(bool isMuted, SoundType soundType, float fadeTime = 0) = 0;
    virtual void SetMute(bool isMuted, const std::string& tag, float fadeTime = 0) = 0;
    // Counted and never saved: everything is silent until each who has muted has unmuted.
    virtual void SetTemporaryMute(bool mute, float fadeTime = 0) = 0;
    void SetMuteTemporary(bool mute, float fadeTime = 0) { SetTemporaryMute(mute, fadeTime); }
    virtual bool IsMuted() const = 0; // Temporarily too.
    virtual bool IsMuted(SoundType soundType) const = 0;
    virtual bool IsMuted(const std::string& tag) const = 0;

    // Held inside 0 to 1, and saved. That of a tag also becomes the own volume of the sounds that carry it just then.
    virtual void SetVolume(float volume) = 0;
    virtual void SetVolume(float volume, SoundType soundType) = 0;
    virtual void SetVolume(float volume, const std::string& tag) = 0;
    virtual float GetVolume() const = 0;
    virtual float GetVolume(SoundType soundType) const = 0;
    virtual float GetVolume(const std::string& tag) const = 0;

    // Records whose source is "AssetBundle" can be played once their clips were taken from a bundle. Without a bundle
    // there is an error and no callback.
    virtual LoadedSoundKeys LoadAssetBundleSounds(const Assets::IAssetBundle* bundle) = 0;
    virtual void LoadAssetBundleSoundsAsync(std::shared_ptr<const Assets::IAssetBundle> bundle,
        std::function<void(const LoadedSoundKeys&)> audioAssetsLoaded) = 0;
    virtual void UnloadAssetBundleSounds(const LoadedSoundKeys& loadedSoundsKeys) = 0;

    virtual void SetGlobalAudioMixerGroup(MixerGroupRef mixerGroup) = 0; // None is refused with a warning.
    virtual void ResetOutputAudioMixerGroup() = 0;
};

} // namespace Halvern::Audio
