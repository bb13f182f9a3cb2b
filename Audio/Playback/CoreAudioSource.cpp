/*
 * Drives one playlist through one handle: take an engine source, apply the record's settings, load
 * its clip, start it, and let the Supervisor report its end, which moves on to the next record. A
 * request made while a clip is still loading is parked in afterLoading and started on arrival.
 * Records without a clip are skipped, and when nothing follows, Finish tells the listeners. Bind
 * has to come first, as it supplies the service with its pools and volume levels. Fades run as
 * routines beside this and change only the handle's volume, until a fade-out stops the sound.
 */
#include "Audio/Playback/CoreAudioSource.h"

#include "Audio/AudioService.h"
#include "Audio/Playback/Supervisor.h"
#include "Core/Files/FileUtility.h"
#include "Core/Logging/Log.h"
#include "Core/Services/Core.h"
#include "Core/Services/Interfaces/IStagehandHostService.h"
#include "Engine/Base/Background.h"
#include "Engine/Base/Clock.h"
#include "Engine/Base/MainThread.h"
#include "Engine/Base/Maths.h"
#include "Engine/Objects/World.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace Halvern::Audio {

using Configuration::SoundData;
using Configuration::SoundSource;
using Engine::AudioClip;
using Engine::AudioSource;
using Engine::Clamp01;

CoreAudioSource::CoreAudioSource(Playlist playlist, Ownership ownership, Engine::SceneObject* referenceStageProp,
    std::optional<MixerGroupRef> ownMixerGroup)
    : playlist(std::move(playlist))
    , ownership(ownership)
    , hasPlace(referenceStageProp != nullptr)
    , referenceStageProp(referenceStageProp)
    , ownMixerGroup(std::move(ownMixerGroup))
{
}

CoreAudioSource::~CoreAudioSource()
{
    // The routine works on this object through a plain pointer and must not resume after it is
    // gone.
    fade.Stop();
}

void CoreAudioSource::Bind(AudioService& service)
{
    audioService = &service;
    // Registration comes before the setup, because a setup that fails may already release the
    // handle and remove it again.
    service.AddAudioSource(shared_from_this());
    SetUpCurrentRecord();
}

void CoreAudioSource::Release()
{
    // ForgetService clears the pointer, so a second release does nothing.
    if (!audioService)
        return;
    // The registry may hold the last reference, and members are still touched after the removal.
    const auto self = shared_from_this();
    // With a place, the object belongs to the caller and only the source on it is destroyed.
    // Without one, the object was created here and goes as a whole.
    if (IsManaged())
        ReturnPooledSource();
    else if (hasPlace)
        Engine::Destroy(audioSource.Get());
    else
        Engine::Destroy(stageProp.Get());
    audioService->RemoveAudioSource(*this);
    ForgetService();
}

void CoreAudioSource::ForgetService()
{
    fade.Stop();
    audioService = nullptr;
    audioSource = nullptr;
    stageProp = nullptr;
    streamedClip.reset();
    afterLoading = {};
    playCallback = {}; // It may well hold this handle.
    isLoading = isPaused = false;
}

void CoreAudioSource::TellLater(std::function<void()> playbackEnded)
{
    if (playbackEnded)
        Engine::MainThread::Post(std::move(playbackEnded));
}

// Runs once for each record reached. A managed handle swaps its pooled source every time, while an
// unmanaged one keeps the source it has.
void CoreAudioSource::SetUpCurrentRecord()
{
    if (IsManaged())
        TakePooledSource();
    else
        TakeOwnSource();
    if (!audioSource) {
        Log::ErrorFormat("Audio Source is empty. The Sound with a key: '{0}' won't be played.", Key());
        return Finish();
    }
    SetDefaultValuesForSound();
    LoadSound();
}

void CoreAudioSource::TakePooledSource()
{
    // The source of the previous record goes back first, otherwise it would stay lent for good.
    if (audioSource)
        ReturnPooledSource();
    if (!hasPlace) {
        audioSource = audioService->SourcePool().Get();
        return;
    }
    stageProp = audioService->StagePropPool().Get();
    stageProp->SetParent(referenceStageProp.Get(), Engine::KeepPose::Local);
    audioSource = stageProp->GetComponent<AudioSource>();
}

void CoreAudioSource::TakeOwnSource()
{
    if (audioSource)
        return;
    stageProp = hasPlace ? referenceStageProp.Get() : &Engine::SceneObject::Create(Key());
    // A source that already sits on the caller's object is used in preference to a second one.
    audioSource = stageProp->GetComponent<AudioSource>();
    if (!audioSource)
        audioSource = stageProp->AddComponent<AudioSource>();
}

void CoreAudioSource::ReturnPooledSource()
{
    // The source may have ended together with the parent it was lent to. Muting is undone here
    // because SetDefaultValuesForSound does not reset it for the next borrower.
    if (audioSource) {
        audioSource->Stop();
        audioSource->clip = nullptr;
        audioSource->isMuted = false;
    }
    // If the prop was destroyed along with its parent, there is no element left to hand over and
    // the pool is only told to account for ended ones.
    if (stageProp)
        audioService->StagePropPool().Release(*stageProp);
    else if (hasPlace)
        audioService->StagePropPool().ReleaseEnded();
    else if (audioSource)
        audioService->SourcePool().Release(*audioSource);
    audioSource = nullptr;
    stageProp = nullptr;
}

void CoreAudioSource::SetDefaultValuesForSound()
{
    const Configuration::SoundPlaybackData& settings = playlist.Current().soundPlaybackData;
    tag = playlist.Current().tag;
    AudioSource& source = *audioSource;
    source.Stop();
    source.clip = nullptr;
    source.playsWhenEnabled = false;
    source.ignoresListenerPause = false;
    source.loops = settings.loop;
    source.pitch = settings.defaultPitch;
    source.stereoPan = settings.stereoPan;
    source.spatialBlend = Clamp01(settings.spatialBlend);
    source.rollOff = settings.roloffMode;
    // Loudness that falls from a distance of 0 would be gone within a step.
    source.nearDistance = static_cast<float>(std::max(settings.minDistance, 1));
    source.farDistance = static_cast<float>(settings.maxDistance);

    // A fade goes on from clip to clip.
    unfadedVolume = Clamp01(settings.defaultVolume);
    // During a fade the new clip must not jump up: at a faded volume of 0.3, a default of 0.8
    // leaves 0.3, while a default of 0.2 lowers it to 0.2.
    SetVolume(fade.IsRunning() ? std::min(volume, unfadedVolume) : unfadedVolume);
}

void CoreAudioSource::LoadSound()
{
    const SoundData& record = playlist.Current();
    if (record.soundSource == SoundSource::StreamingAssets)
        return LoadFromStreamingAssets();
    if (record.soundSource == SoundSource::AssetBundle)
        return LoadFromAssetBundle();
    // An unknown source name yields no clip, so the record is reported and skipped like a missing
    // file.
    const bool isResource = record.soundSource == SoundSource::Resources;
    OnAudioClipLoaded(isResource ? Engine::Resources::Load<AudioClip>(record.pathToAudioFile) : nullptr);
}

void CoreAudioSource::LoadFromAssetBundle()
{
    const AssetBundleSoundLoader& loader = audioService->BundleSounds();
    if (loader.IsEmpty()) {
        Log::ErrorFormat("You're trying to load a sound from the AssetBundle, but it appears that you forgot to load "
                         "the Asset Bundle first. Requested asset: '{0}'.",
            playlist.Current().pathToAudioFile);
        return SkipClip();
    }
    // The search goes by the record's key; its path serves only the messages here.
    AudioClip* clip = loader.Find(Key());
    if (!clip) {
        Log::WarningFormat("You're trying to load a sound with a key: '{0}' from the AssetBundle, but it appears that "
                           "there is no sound with a given key.",
            Key());
    }
    OnAudioClipLoaded(clip);
}

void CoreAudioSource::LoadFromStreamingAssets()
{
    isLoading = true;
    const std::string path = playlist.Current().pathToAudioFile;
    const auto sound = std::make_shared<Engine::DecodedSound>();
    // Captures no handle, only a copy of the path and the shared result, so the handle may be
    // deleted while the file is being read.
    const auto read = [path, sound] {
        const auto content = Utility::FileUtility::ReadBinaryFile(path, Utility::TargetDirectory::StreamingAssets);
        *sound = content ? AudioClip::Decode(*content) : Engine::DecodedSound{.problem = "there is no such file"};
    };
    Engine::Background::Run(read, [this, weak = weak_from_this(), path, sound] {
        const auto self = weak.lock();
        // ForgetService clears isLoading too, so a result that arrives after the release is
        // dropped. The locked reference keeps the handle alive to the end of this call, even if it
        // finishes on the way.
        if (!self || !std::exchange(isLoading, false))
            return;
        if (!audioSource)
            return Finish();
        if (!sound->samples) {
            Log::ErrorFormat("The streamed sound \"{0}\" cannot be read: {1}.", path, sound->problem);
            return SkipClip();
        }
        // The handle owns the decoded clip. The one before it can be freed here because the setup
        // of this record has already taken it off the source.
        streamedClip = std::make_unique<AudioClip>(std::move(*sound->samples));
        OnAudioClipLoaded(streamedClip.get());
        clipLoaded.Raise();
    });
}

void CoreAudioSource::OnAudioClipLoaded(AudioClip* clip)
{
    if (!clip) {
        Log::WarningFormat("There is no sound with a key: '{0}' and a source: '{1}' at a path: '{2}'.", Key(),
            playlist.Current().soundSource, playlist.Current().pathToAudioFile);
        return SkipClip();
    }
    audioSource->clip = clip;
    // Stopped while a start was waiting: this clip is left out, and the playlist goes on with the
    // next.
    if (isStopped)
        return SoundStoppedPlaying();
    // Taken out before the call, since starting may store a new action in the same member.
    if (afterLoading)
        std::exchange(afterLoading, {})();
}

// Leaves afterLoading in place, so a waiting start passes on to the next record that has a clip.
void CoreAudioSource::SkipClip()
{
    isStopped = false;
    if (playlist.Advance())
        SetUpCurrentRecord();
    else
        Finish();
}

// Starts at once, or parks the request until the clip arrives. A second request during the wait
// only cancels an earlier Stop; its callback is dropped.
void CoreAudioSource::WhenLoaded(Callback playbackEnded, std::function<void(Callback)> start)
{
    if (!isLoading)
        return start(std::move(playbackEnded));
    isStopped = false;
    if (afterLoading)
        return; // As when it plays already.
    // Kept in the member meanwhile, so that Finish can still call it if no record can be loaded.
    playCallback = std::move(playbackEnded);
    afterLoading = [this, start = std::move(start)] { start(std::exchange(playCallback, {})); };
}

void CoreAudioSource::Play(std::function<void()> playbackEnded, float startTime)
{
    WhenLoaded(
        std::move(playbackEnded), [this, startTime](Callback callback) { Start(std::move(callback), startTime); });
}

void CoreAudioSource::Start(Callback playbackEnded, float startTime)
{
    Log::InfoFormat("[CoreAudioSource] Playing sound with a key: '{0}'.", Key());
    if (!Clip()) {
        Log::ErrorFormat("Error while trying to start playing sound with a key: '{0}'.", Key());
        return TellLater(std::move(playbackEnded));
    }
    // A paused sound continues where it was; the new callback and start time are ignored.
    if (isPaused)
        return Resume();
    if (IsPlaying())
        return;
    // A muted effect counts as ended without being played. As NotePlayed is not reached, a looped
    // group runs out after one silent pass instead of circling forever.
    if (playlist.Current().type == SoundType::Sfx
        && (audioService->IsMuted() || audioService->IsMuted(SoundType::Sfx))) {
        playCallback = {};
        return SoundStoppedPlaying();
    }
    playCallback = std::move(playbackEnded);
    if (startTime > 0)
        SetTime(startTime);
    audioSource->SetEnabled(true);
    audioSource->Play();
    playlist.NotePlayed();
    // One request watches the handle at a time. After a Stop and a Play within one frame the
    // earlier one is still pending and serves the new playback.
    if (std::exchange(isObserved, true))
        return;
    // The condition may use the plain pointer because the callback stored beside it holds a shared
    // reference.
    Supervisor::Observe([this] { return HasClipEnded(); },
        [self = shared_from_this()] {
            // Cleared first, as the next clip may start inside the following call and needs a
            // request of its own.
            self->isObserved = false;
            self->SoundStoppedPlaying();
        });
}

// A vanished source or clip counts as an end, otherwise the request would never be completed. A
// pause of the sound or of the world does not.
bool CoreAudioSource::HasClipEnded() const
{
    // The focus does not count: a window without it goes on running and sounding.
    return !isLoading && (!Clip() || !(IsPlaying() || isPaused || Engine::World::Current().IsPaused()));
}

void CoreAudioSource::SoundStoppedPlaying()
{
    isPaused = false;
    if (!audioSource)
        return Finish();
    // Set before the skip, because a clip that needs no background read is loaded and started
    // within it.
    afterLoading = [this] { Start(playCallback, 0); };
    SkipClip();
}

void CoreAudioSource::Finish()
{
    // Releasing may drop the last reference while the event and the callback are still to come.
    const auto self = shared_from_this();
    // Moved out now, since the release clears the member.
    const auto callback = std::exchange(playCallback, {});
    afterLoading = {};
    // Before anybody is told: they may well play something.
    if (IsManaged() || !audioSource)
        Release();
    else
        audioSource->Stop();
    soundPlaybackStopped.Raise();
    if (callback)
        callback();
}

// Ends a looped group, but otherwise only the current clip: the Supervisor notices the silence and
// the next record follows. The callback comes by that way too, not from here.
void CoreAudioSource::Stop()
{
    if (playlist.IsLooped())
        playlist.End();
    isPaused = false;
    // True only if a start is waiting for its clip, which is then skipped on arrival.
    isStopped = afterLoading != nullptr;
    if (audioSource)
        audioSource->Stop();
}

void CoreAudioSource::Pause()
{
    if (!IsPlaying())
        return;
    isPaused = true;
    audioSource->Pause();
}

void CoreAudioSource::Resume()
{
    if (audioSource && std::exchange(isPaused, false))
        audioSource->Resume();
}

// The fade begins once the clip is there, so loading takes nothing from its time.
void CoreAudioSource::FadeIn(float fadeTime, std::function<void()> playbackEnded)
{
    WhenLoaded(std::move(playbackEnded), [this, fadeTime](Callback callback) {
        StartFade(Rise(fadeTime));
        Start(std::move(callback), 0);
    });
}

void CoreAudioSource::FadeOut(float fadeTime)
{
    StartFade(Fall(fadeTime));
}

void CoreAudioSource::StartFade(Engine::Routine routine)
{
    if (!audioService)
        return;
    // Only the first of overlapping fades notes the volume. A fade-out from 0.8, interrupted at
    // 0.3 by a fade-in, thus still leads back to 0.8.
    if (!fade.IsRunning())
        unfadedVolume = volume;
    // Two routines would otherwise write the volume in turn.
    fade.Stop();
    fade = Core::StagehandHost()->StartRoutine(std::move(routine));
}

Engine::Routine CoreAudioSource::Rise(float fadeTime)
{
    SetVolume(0);
    while (fadeTime > 0 && volume < unfadedVolume) {
        // Linear in unscaled time: towards 0.8 in 2 seconds, a frame of 0.5 seconds adds 0.2. The
        // target is read anew each frame, as the next record may change it.
        SetVolume(std::min(volume + unfadedVolume * Engine::Clock::UnscaledFrameTime() / fadeTime, unfadedVolume));
        co_await Engine::NextFrame();
    }
    SetVolume(unfadedVolume);
}

Engine::Routine CoreAudioSource::Fall(float fadeTime)
{
    const float start = volume;
    while (fadeTime > 0 && volume > 0) {
        SetVolume(volume - start * Engine::Clock::UnscaledFrameTime() / fadeTime);
        co_await Engine::NextFrame();
    }
    // Stop alone ends only looped playlists; without this the next record would begin after the
    // fade.
    playlist.End();
    Stop();
    // Lets a handle that is played again sound at its former volume.
    SetVolume(unfadedVolume);
}

void CoreAudioSource::SetVolume(float value)
{
    // A NaN keeps the previous volume; other values are limited to 0 to 1.
    if (!std::isnan(value))
        volume = Clamp01(value);
    UpdateVolume();
}

void CoreAudioSource::UpdateVolume()
{
    // The level is applied to the source only: a volume of 0.5 at a level of 0.4 gives 0.2 there,
    // and Volume still returns 0.5.
    if (audioSource)
        audioSource->volume = volume * audioService->Levels().LevelOf(playlist.Current().type, playlist.Current().tag);
}

void CoreAudioSource::SetTime(float value)
{
    if (!Clip())
        return;
    // The end itself is refused too: in a clip of 2 seconds, 2 leaves the position unchanged.
    if (value < Clip()->Length())
        return audioSource->SetTime(value);
    Log::WarningFormat("Playback position you are trying to set ({0}) is greater than the Audio Clip's length ({1}).",
        value, static_cast<float>(Clip()->Length()));
}

void CoreAudioSource::SetTimeSamples(int value)
{
    if (audioSource)
        audioSource->SetTimeSamples(value);
}

void CoreAudioSource::SetSpatialBlend(float value)
{
    Set(&AudioSource::spatialBlend, Clamp01(value));
}

MixerGroupRef CoreAudioSource::MixerGroup() const
{
    // An own group that is set to null still counts as set and hides the global one.
    return ownMixerGroup.value_or(audioService ? audioService->GlobalMixerGroup() : nullptr);
}

void CoreAudioSource::GetSpectrumData(std::span<float> samples, int channel) const
{
    if (audioSource)
        audioSource->GetSpectrum(samples, channel);
}

} // namespace Halvern::Audio
