#include "Engine/Sound/AudioSource.h"

#include "Engine/Base/Maths.h"
#include "Engine/Objects/SceneObject.h"
#include "Engine/Sound/AudioListener.h"
#include "Engine/Sound/Mixer.h"
#include "Engine/Types/Types.h"

#include <algorithm>
#include <utility>

namespace Engine {

void AudioSource::Play()
{
    if (!clip || !IsActiveAndEnabled())
        return;
    if (clipVoice) {
        const auto guard = Mixer::Current().Lock();
        clipVoice->Stop();
    }
    clipVoice = std::make_shared<Voice>();
    Begin(clipVoice, *clip, 1);
}

void AudioSource::PlayOnce(const AudioClip& sound, float share)
{
    if (IsActiveAndEnabled())
        Begin(std::make_shared<Voice>(), sound, share);
}

void AudioSource::Begin(std::shared_ptr<Voice> voice, const AudioClip& sound, float share)
{
    voice->samples = sound.Samples();
    voice->share = share;
    Adjust(*voice);
    voice->heard = voice->wanted;
    voices.push_back(voice);
    Mixer::Current().Add(std::move(voice));
}

void AudioSource::Stop()
{
    if (voices.empty())
        return;
    const auto guard = Mixer::Current().Lock();
    for (const auto& voice : voices)
        voice->Stop();
    voices.clear();
    clipVoice.reset();
}

void AudioSource::Pause()
{
    const auto guard = Mixer::Current().Lock();
    for (const auto& voice : voices) {
        voice->isPaused = true;
        voice->heard = {};
    }
}

void AudioSource::Resume()
{
    const auto guard = Mixer::Current().Lock();
    for (const auto& voice : voices)
        voice->isPaused = false;
}

bool AudioSource::IsPlaying() const
{
    if (voices.empty())
        return false;
    const auto guard = Mixer::Current().Lock();
    return std::any_of(
        voices.begin(), voices.end(), [](const auto& voice) { return !voice->isOver && !voice->isPaused; });
}

double AudioSource::Time() const
{
    if (!clipVoice)
        return 0;
    const auto guard = Mixer::Current().Lock();
    return clipVoice->position / clipVoice->samples->rate;
}

void AudioSource::SetTime(double seconds)
{
    if (!clipVoice)
        return;
    const auto guard = Mixer::Current().Lock();
    const auto count = static_cast<double>(clipVoice->samples->Count());
    clipVoice->position = std::clamp(seconds * clipVoice->samples->rate, 0.0, std::max(count - 1, 0.0));
}

AudioSource& AudioSource::PlayAt(const AudioClip& sound, Vector3 position, float volume)
{
    SceneObject& object = SceneObject::Create("Sound");
    object.SetPosition(position);
    auto& source = object.AddComponent<AudioSource>();
    source.isTemporary = true;
    source.spatialBlend = 1;
    source.volume = volume;
    source.PlayOnce(sound);
    return source;
}

void AudioSource::OnEnabled()
{
    if (playsWhenEnabled)
        Play();
}

void AudioSource::OnDisabled()
{
    Stop();
}

void AudioSource::OnLateUpdate()
{
    if (!voices.empty()) {
        const auto guard = Mixer::Current().Lock();
        std::erase_if(voices, [](const auto& voice) { return voice->isOver; });
        if (clipVoice && clipVoice->isOver)
            clipVoice.reset();
        for (const auto& voice : voices)
            Adjust(*voice);
    }
    if (isTemporary && voices.empty())
        Destroy(&Object());
}

void AudioSource::Adjust(Voice& voice) const
{
    const Voice::Loudness here = LoudnessHere();
    voice.wanted = {here.left * voice.share, here.right * voice.share};
    voice.pitch = std::max(pitch, 0.0f);
    voice.monoShare = Clamp01(spatialBlend);
    voice.loops = loops && &voice == clipVoice.get();
}

Voice::Loudness AudioSource::LoudnessHere() const
{
    const float everywhere = Clamp01(volume) * (1 - Clamp01(spatialBlend));
    const AudioListener* listener = AudioListener::Current();
    if (spatialBlend <= 0 || !listener)
        return {everywhere, everywhere};

    const float least = std::max(nearDistance, 0.01f);
    const Vector3 way = Object().Position() - listener->Object().Position();
    const float distance = std::max(way.Length(), least);
    const float there =
        Clamp01(volume) * Clamp01(spatialBlend) * least / std::min(distance, std::max(farDistance, least));
    // -1 is left. A sound that comes close turns to the middle instead of jumping from ear to ear.
    const float side = Dot(way, listener->Object().Right()) / distance;
    return {everywhere + there * std::min(1 - side, 1.0f), everywhere + there * std::min(1 + side, 1.0f)};
}

void DescribeAudioSource(Types& types)
{
    types.Add<AudioSource>("AudioSource")
        .Base<Component>()
        .Field("clip", &AudioSource::clip)
        .Field("loops", &AudioSource::loops)
        .Field("playsWhenEnabled", &AudioSource::playsWhenEnabled)
        .Field("volume", &AudioSource::volume)
        .Field("pitch", &AudioSource::pitch)
        .Field("spatialBlend", &AudioSource::spatialBlend)
        .Field("nearDistance", &AudioSource::nearDistance)
        .Field("farDistance", &AudioSource::farDistance)
        .Operation("Play", &AudioSource::Play)
        .Operation("Stop", &AudioSource::Stop)
        .Operation("Pause", &AudioSource::Pause)
        .Operation("Resume", &AudioSource::Resume);
}

} // namespace Engine
