/*
 * Declares the audio service that other code reaches through IAudioService, with a second set of
 * public members that its own handles call. Volume and mute calls go to the properties in
 * Levels(), split into master, type and tag, and the getters read those same properties, so no
 * copy of a level is kept here. Playing goes through CreateHandle and the registry. The config
 * node is replaced at start and stop, and the volumes made from it are dropped then.
 */
#pragma once

#include "Audio/AssetBundleSoundLoader.h"
#include "Audio/Configuration/AudioConfigNode.h"
#include "Audio/Playback/AudioPools.h"
#include "Audio/Playback/CoreAudioSource.h"
#include "Audio/Volumes/Volumes.h"
#include "Core/Host/PendingAnswers.h"
#include "Core/Services/CoreService.h"
#include "Core/Services/Interfaces/IAudioService.h"

#include <memory>
#include <vector>

namespace Halvern::Audio {

// While it does not run it knows no sounds. While the other services start or stop, its handles never play.
class AudioService final : public AsyncCoreService<IAudioService> {
public:
    ~AudioService() override;

    // Deinitialize clears all three events, so listeners have to subscribe again after a restart.
    Engine::Event<const std::string&, bool>& MutedAudioWithTag() override { return mutedAudioWithTag; }
    Engine::Event<SoundType, bool>& MutedAudioType() override { return mutedAudioType; }
    Engine::Event<bool>& MutedAllAudio() override { return mutedAllAudio; }

    using IAudioService::Play;
    SoundHandle Play(const std::string& key, const PlayRequest& request) override;
    SoundHandle FadeIn(const std::string& key, float fadeTime, const PlayRequest& request) override;
    // Gives an unmanaged handle, which its caller gives back with DeleteCoreAudioSource. Each call
    // first releases the unmanaged handles that have no engine source at that time.
    SoundHandle GetAudioSource(
        const std::string& key, Engine::SceneObject* stageProp, std::optional<MixerGroupRef> mixerGroup) override;
    void DeleteCoreAudioSource(SoundHandle& coreAudioSource) override;
    // The reference leads into the current node and is not to be kept across Initialize or
    // Deinitialize, which replace it.
    const IPredefinedSounds& PredefinedSounds() const override { return audioConfigNode->predefinedSounds; }

    void SetMute(bool isMuted, float fadeTime) override;
    void SetMute(bool isMuted, SoundType soundType, float fadeTime) override;
    void SetMute(bool isMuted, const std::string& tag, float fadeTime) override;
    void SetTemporaryMute(bool mute, float fadeTime) override { Levels().SetTemporaryMute(mute, PaceOf(fadeTime)); }
    // A temporary mute counts here, but the overloads for a type or a tag read their own mute
    // alone: with the master muted, IsMuted(SoundType::Music) can still be false.
    bool IsMuted() const override { return Levels().Master().mute->Value() || Levels().IsTemporarilyMuted(); }
    bool IsMuted(SoundType soundType) const override { return Levels().OfType(soundType).mute->Value(); }
    bool IsMuted(const std::string& tag) const override { return Levels().OfTag(tag).mute->Value(); }

    void SetVolume(float volume) override { Levels().Master().SetVolume(volume); }
    void SetVolume(float volume, SoundType soundType) override { Levels().OfType(soundType).SetVolume(volume); }
    void SetVolume(float volume, const std::string& tag) override;
    // Each overload reports the level of its own scope, with no other level worked in.
    float GetVolume() const override { return Levels().Master().volume->Value(); }
    float GetVolume(SoundType soundType) const override { return Levels().OfType(soundType).volume->Value(); }
    float GetVolume(const std::string& tag) const override { return Levels().OfTag(tag).volume->Value(); }

    LoadedSoundKeys LoadAssetBundleSounds(const Assets::IAssetBundle* bundle) override;
    void LoadAssetBundleSoundsAsync(std::shared_ptr<const Assets::IAssetBundle> bundle,
        std::function<void(const LoadedSoundKeys&)> audioAssetsLoaded) override;
    void UnloadAssetBundleSounds(const LoadedSoundKeys& loadedSoundsKeys) override;

    void SetGlobalAudioMixerGroup(MixerGroupRef mixerGroup) override;
    void ResetOutputAudioMixerGroup() override { audioMixerGroup.reset(); }

    // For the handles.
    void AddAudioSource(std::shared_ptr<CoreAudioSource> handle);
    void RemoveAudioSource(const CoreAudioSource& handle);
    // Copy it before a loop that may release handles, since RemoveAudioSource changes this vector.
    const std::vector<std::shared_ptr<CoreAudioSource>>& Registry() const { return registry; }
    Volumes& Levels() const;
    AudioSourceObjectPool& SourcePool();
    AudioStagePropObjectPool& StagePropPool();
    const AssetBundleSoundLoader& BundleSounds() const { return assetBundleSoundLoader; }
    const MixerGroupRef& GlobalMixerGroup() const { return audioMixerGroup; }

private:
    void Initialize(std::function<void(bool)> callback) override;
    void Deinitialize(std::function<void()> callback) override;

    std::shared_ptr<CoreAudioSource> CreateHandle(const std::string& key, Ownership ownership,
        Engine::SceneObject* stageProp, std::optional<MixerGroupRef> mixerGroup);
    FadePace PaceOf(float fadeTime) const;

    // Read without a null check, so it starts as a default node with no sounds and gets such a
    // node back in Deinitialize.
    std::shared_ptr<Configuration::AudioConfigNode> audioConfigNode =
        std::make_shared<Configuration::AudioConfigNode>();
    std::vector<std::shared_ptr<CoreAudioSource>> registry; // The handles that are not spent.
    mutable std::unique_ptr<Volumes> volumes;               // These three are made at their first use.
    std::unique_ptr<AudioSourceObjectPool> sourcePool;
    std::unique_ptr<AudioStagePropObjectPool> stagePropPool;
    AssetBundleSoundLoader assetBundleSoundLoader;
    PendingAnswers<LoadedSoundKeys> bundleLoads;
    MixerGroupRef audioMixerGroup;

    Engine::Event<const std::string&, bool> mutedAudioWithTag;
    Engine::Event<SoundType, bool> mutedAudioType;
    Engine::Event<bool> mutedAllAudio;
    // Declared last and so destroyed first, ahead of the events its lambdas raise and the volumes
    // they listen to.
    Engine::Subscriptions subscriptions;
};

} // namespace Halvern::Audio
