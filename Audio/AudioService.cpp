/*
 * Turns sound keys into handles and keeps the state those handles share. A play request looks its
 * key up in the config node, wraps the records in a CoreAudioSource and binds that to the service.
 * Initialize must run before a key gives a handle, and Deinitialize stops the handles before it
 * clears the pools. Volumes and pools are made at first use and dropped at the end, so a restart
 * builds them from the new configuration.
 */
#include "Audio/AudioService.h"

#include "Audio/Playback/Supervisor.h"
#include "Core/Configuration/Config.h"
#include "Core/Exceptions/Exceptions.h"
#include "Core/Logging/Log.h"
#include "Core/Services/Core.h"
#include "Core/Services/Interfaces/IDataService.h"
#include "Core/Services/Interfaces/ILoggerConfiguratorService.h"
#include "Core/Services/Interfaces/IStagehandHostService.h"
#include "Core/Services/ServiceMarks.h"
#include "Engine/Application/Application.h"
#include "Engine/Types/Types.h"

#include <algorithm>
#include <stdexcept>
#include <utility>

namespace Halvern::Audio {
namespace {

constexpr const char* NullStagePropException =
    "Referenced StageProp is null. Pass not null argument or use member with a different signature.";
constexpr int UsualFrameRate = 60;
constexpr int LargestPreparedPool = 256; // A stored patch with a huge size would stall every later run.

template<class Pool>
Pool& Filled(std::unique_ptr<Pool>& pool, int size)
{
    // An existing pool is returned as it is, so a later change of the size has no effect until
    // Deinitialize drops the pool. The clamp comes before the cast, since a negative size would
    // turn into a huge unsigned one: -1 becomes 0 and 1000 becomes 256.
    if (!pool) {
        pool = std::make_unique<Pool>();
        pool->Populate(static_cast<std::uint32_t>(std::clamp(size, 0, LargestPreparedPool)));
    }
    return *pool;
}

} // namespace

AudioService::~AudioService()
{
    // Callers may still hold handles that outlive the service.
    for (const auto& handle : registry)
        handle->ForgetService();
}

void AudioService::Initialize(std::function<void(bool)> callback)
{
    audioConfigNode = Core::Config().GetConfigNode<Configuration::AudioConfigNode>();
    // A volume getter may have built the levels from the default node already; dropping them makes
    // the next Levels() call use the new node.
    volumes.reset();
    Levels().Master().mute->ValueChanged().Subscribe(
        subscriptions, [this](bool isMuted) { mutedAllAudio.Raise(isMuted); });
    for (const SoundType type : {SoundType::Sfx, SoundType::Music, SoundType::Voice}) {
        Levels().OfType(type).mute->ValueChanged().Subscribe(
            subscriptions, [this, type](bool isMuted) { mutedAudioType.Raise(type, isMuted); });
    }
    Log::Info("Core Audio service initialized.");
    callback(true);
}

void AudioService::Deinitialize(std::function<void()> callback)
{
    bundleLoads.GiveUp(std::nullopt);
    // The registry is emptied first, so a handle that calls RemoveAudioSource while it is released
    // does not change the vector under this loop.
    for (const auto& handle : std::exchange(registry, {})) {
        handle->Stop();
        handle->Release();
    }
    Supervisor::Deinitialize();
    if (const auto pool = std::exchange(sourcePool, nullptr))
        pool->Clear();
    if (const auto pool = std::exchange(stagePropPool, nullptr))
        pool->Clear();
    subscriptions.Clear();
    mutedAudioWithTag.Clear();
    mutedAudioType.Clear();
    mutedAllAudio.Clear();
    volumes.reset();
    // An empty node instead of null: lookups go on working and find no sounds.
    audioConfigNode = std::make_shared<Configuration::AudioConfigNode>();
    callback();
}

std::shared_ptr<CoreAudioSource> AudioService::CreateHandle(const std::string& key, Ownership ownership,
    Engine::SceneObject* stageProp, std::optional<MixerGroupRef> mixerGroup)
{
    if (!IsInitialized())
        return nullptr;
    auto records = audioConfigNode->GetSoundData(key);
    if (records.empty())
        return nullptr;
    auto handle = std::make_shared<CoreAudioSource>(
        Playlist(std::move(records), key), ownership, stageProp, std::move(mixerGroup));
    // A handle made while the services start or stop is left unbound, so callers get an object
    // though it cannot play.
    if (Core::IsInitialized() && !Core::IsDeinitializing())
        handle->Bind(*this);
    return handle;
}

SoundHandle AudioService::Play(const std::string& key, const PlayRequest& request)
{
    if (request.stageProp && !*request.stageProp) {
        Exceptions::Throw(std::invalid_argument(NullStagePropException));
        return nullptr;
    }
    const auto handle = CreateHandle(key, Ownership::Managed, request.stageProp.value_or(nullptr), request.mixerGroup);
    // Without an engine source nothing can play, so playbackEnded goes to TellLater instead and
    // the caller's wait does not depend on a sound.
    if (handle && handle->EngineSource())
        handle->Play(request.playbackEnded, request.startTime);
    else if (handle)
        CoreAudioSource::TellLater(request.playbackEnded);
    return handle;
}

SoundHandle AudioService::FadeIn(const std::string& key, float fadeTime, const PlayRequest& request)
{
    const auto handle = CreateHandle(key, Ownership::Managed, request.stageProp.value_or(nullptr), request.mixerGroup);
    if (handle && handle->EngineSource())
        handle->FadeIn(fadeTime, request.playbackEnded);
    else if (handle)
        CoreAudioSource::TellLater(request.playbackEnded);
    return handle;
}

SoundHandle AudioService::GetAudioSource(
    const std::string& key, Engine::SceneObject* stageProp, std::optional<MixerGroupRef> mixerGroup)
{
    // Nobody watches an unmanaged handle that rests, and its object may have gone without a word.
    for (const auto& handle : std::vector(registry)) {
        // The loop runs over a copy, because a release can take the handle out of the registry.
        if (!handle->IsManaged() && !handle->EngineSource())
            handle->Release();
    }
    return CreateHandle(key, Ownership::Unmanaged, stageProp, std::move(mixerGroup));
}

void AudioService::DeleteCoreAudioSource(SoundHandle& coreAudioSource)
{
    // The caller's pointer is emptied in every case, but a managed handle is otherwise left alone.
    const auto handle = std::dynamic_pointer_cast<CoreAudioSource>(std::exchange(coreAudioSource, nullptr));
    if (handle && !handle->IsManaged())
        handle->Release();
}

void AudioService::AddAudioSource(std::shared_ptr<CoreAudioSource> handle)
{
    registry.push_back(std::move(handle));
}

void AudioService::RemoveAudioSource(const CoreAudioSource& handle)
{
    std::erase_if(registry, [&handle](const auto& registered) { return registered.get() == &handle; });
}

AudioSourceObjectPool& AudioService::SourcePool()
{
    return Filled(sourcePool, audioConfigNode->audioSourcePoolSize);
}

AudioStagePropObjectPool& AudioService::StagePropPool()
{
    return Filled(stagePropPool, audioConfigNode->audio3DPoolSize);
}

Volumes& AudioService::Levels() const
{
    if (!volumes) {
        // Const getters get here too, hence the mutable member. The callback walks the registry
        // itself, so UpdateVolume must not add or remove handles.
        volumes = std::make_unique<Volumes>(*audioConfigNode, [this] {
            for (const auto& handle : registry)
                handle->UpdateVolume();
        });
    }
    return *volumes;
}

FadePace AudioService::PaceOf(float fadeTime) const
{
    const int target = Engine::Application::Exists() ? Engine::Application::Current().TargetFrameRate() : 0;
    // The second value is the longest fade step in seconds: 3 frames at a target of 30 make 0.1.
    // Without a positive target 60 is used, which makes 0.05, and a frame count below 1 counts as
    // 1, so the step is never 0.
    const int frames = std::max(audioConfigNode->maximumFadeStepInFrames, 1);
    return {fadeTime, static_cast<float>(frames) / static_cast<float>(target > 0 ? target : UsualFrameRate)};
}

void AudioService::SetMute(bool isMuted, float fadeTime)
{
    Levels().Master().SetMute(isMuted, PaceOf(fadeTime));
}

void AudioService::SetMute(bool isMuted, SoundType soundType, float fadeTime)
{
    Levels().OfType(soundType).SetMute(isMuted, PaceOf(fadeTime));
}

void AudioService::SetMute(bool isMuted, const std::string& tag, float fadeTime)
{
    Levels().OfTag(tag).SetMute(isMuted, PaceOf(fadeTime));
    if (fadeTime <= 0)
        mutedAudioWithTag.Raise(tag, isMuted);
}

void AudioService::SetVolume(float volume, const std::string& tag)
{
    Levels().OfTag(tag).SetVolume(volume);
    for (const auto& handle : registry) {
        if (handle->Tag() == tag)
            handle->SetVolume(volume);
    }
}

LoadedSoundKeys AudioService::LoadAssetBundleSounds(const Assets::IAssetBundle* bundle)
{
    if (bundle)
        return assetBundleSoundLoader.Load(audioConfigNode->soundsData, *bundle);
    Log::Error("Unable to load sounds assets from a given AssetBundle.");
    return std::nullopt;
}

void AudioService::LoadAssetBundleSoundsAsync(
    std::shared_ptr<const Assets::IAssetBundle> bundle, std::function<void(const LoadedSoundKeys&)> audioAssetsLoaded)
{
    if (!bundle)
        return Log::Error("Unable to load sounds assets a from given AssetBundle.");
    if (auto* host = Core::StagehandHost()) {
        // LoadAsync takes the records by value, so a later patch to the node does not change a
        // load that runs. Expect files the callback with bundleLoads, which Deinitialize gives up.
        host->StartRoutine(assetBundleSoundLoader.LoadAsync(
            audioConfigNode->soundsData, std::move(bundle), bundleLoads.Expect(std::move(audioAssetsLoaded))));
    }
}

void AudioService::UnloadAssetBundleSounds(const LoadedSoundKeys& loadedSoundsKeys)
{
    assetBundleSoundLoader.Unload(loadedSoundsKeys);
}

void AudioService::SetGlobalAudioMixerGroup(MixerGroupRef mixerGroup)
{
    // A null group leaves the former one in place; ResetOutputAudioMixerGroup is the way to clear
    // it.
    if (!mixerGroup)
        return Log::Warning("Unable to find specified AudioMixerGroup.");
    audioMixerGroup = std::move(mixerGroup);
}

void DescribeAudioService(Engine::Types& types)
{
    // The data service comes first because Initialize makes the volumes, and AudioProperties hands
    // out unsaved properties while that service is not initialized.
    types.Add<AudioService>("Halvern.Audio.AudioService")
        .Base<IAudioService>()
        .FormerlyKnownAs("Halvern.Audio.CoreAudio")
        .With(RequiredServices<Vantor::IStagehandHostService>())
        .With(InitializeAfterServices<Logging::ILoggerConfiguratorService, Data::IDataService>());
}

} // namespace Halvern::Audio
