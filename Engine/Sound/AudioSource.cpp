/*
 * Plays clips through voices that it shares with the mixer. Play and PlayOnce make a voice, Begin
 * sets it up and hands it over, and from then on the mixing thread may move it, so it is read or
 * changed only under the mixer's lock. OnLateUpdate brings the loudness and settings of each voice
 * up to date once a frame and lets go of those that are over. The voice of the clip is also kept
 * apart, for looping and for the position.
 */
#include "Engine/Sound/AudioSource.h"

#include "Engine/Base/Maths.h"
#include "Engine/Objects/SceneObject.h"
#include "Engine/Sound/AudioListener.h"
#include "Engine/Sound/Mixer.h"
#include "Engine/Types/Types.h"

#include <algorithm>
#include <cmath>
#include <complex>
#include <numbers>
#include <utility>

namespace Engine {
namespace {

constexpr float FullSide = 0.8f; // The far ear hears the rest: in one ear alone a sound would seem broken.

// The index of the last sample, the highest position that can be set: 99 for 100 samples, and 0
// for an empty clip.
double LastOf(const SoundSamples& samples)
{
    return std::max(static_cast<double>(samples.Count()) - 1, 0.0);
}

} // namespace

void AudioSource::Play()
{
    if (!clip || !IsActiveAndEnabled())
        return;
    // The old voice stays in the list until it is over, so it can still fade out while the new one
    // begins.
    if (clipVoice) {
        const auto guard = Mixer::Current().Lock();
        clipVoice->Stop();
    }
    clipVoice = std::make_shared<Voice>();
    const double last = LastOf(*clip->Samples());
    // A position set beforehand counts once and is then forgotten. It is cut to the last sample
    // because the clip may have been exchanged for a shorter one since. Without one, a negative
    // pitch starts at the end.
    clipVoice->position = std::min(std::exchange(startPosition, {}).value_or(pitch < 0 ? last : 0), last);
    // clipVoice has to be set by now: Adjust compares with it to decide whether the voice loops.
    Begin(clipVoice, *clip, 1);
}

void AudioSource::PlayOnce(const AudioClip& sound, float share)
{
    if (IsActiveAndEnabled())
        Begin(std::make_shared<Voice>(), sound, share);
}

// Needs no lock, as the mixer does not know the voice before Add.
void AudioSource::Begin(std::shared_ptr<Voice> voice, const AudioClip& sound, float share)
{
    voice->samples = sound.Samples();
    voice->share = share;
    Adjust(*voice);
    // Starts at its full loudness. Otherwise the first block would slide up from silence and blunt
    // the attack.
    voice->heard = voice->wanted;
    voices.push_back(voice);
    Mixer::Current().Add(std::move(voice));
}

void AudioSource::Stop()
{
    startPosition.reset();
    if (voices.empty())
        return;
    const auto guard = Mixer::Current().Lock();
    for (const auto& voice : voices)
        voice->Stop();
    // The mixer holds these voices too and finishes them by itself.
    voices.clear();
    clipVoice.reset();
}

void AudioSource::Pause()
{
    const auto guard = Mixer::Current().Lock();
    for (const auto& voice : voices) {
        voice->isPaused = true;
        // A paused voice is not mixed, so this stays at zero until Resume, and the sound then
        // slides up instead of starting with a click.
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
    // The mixing thread sets isOver, hence the lock.
    const auto guard = Mixer::Current().Lock();
    return std::any_of(
        voices.begin(), voices.end(), [](const auto& voice) { return !voice->isOver && !voice->isPaused; });
}

// The playing voice comes first, because clip may have been exchanged while the old samples still
// sound. Position and rate then belong together.
const SoundSamples* AudioSource::SamplesOfClip() const
{
    if (clipVoice)
        return clipVoice->samples.get();
    return clip ? clip->Samples().get() : nullptr;
}

// Takes the lock itself. The mutex cannot be taken twice by one thread, so the caller must not
// hold it.
double AudioSource::Position() const
{
    const auto guard = Mixer::Current().Lock();
    return clipVoice && !clipVoice->isOver ? clipVoice->position : startPosition.value_or(0);
}

void AudioSource::SetPosition(double samples)
{
    // NaN would pass through clamp and end up as the position of a voice.
    if (!SamplesOfClip() || std::isnan(samples))
        return;
    const double position = std::clamp(samples, 0.0, LastOf(*SamplesOfClip()));
    const auto guard = Mixer::Current().Lock();
    if (clipVoice && !clipVoice->isOver)
        clipVoice->position = position;
    else
        startPosition = position;
}

double AudioSource::Time() const
{
    return SamplesOfClip() ? Position() / SamplesOfClip()->rate : 0;
}

void AudioSource::SetTime(double seconds)
{
    if (SamplesOfClip())
        SetPosition(seconds * SamplesOfClip()->rate);
}

// A plain Fourier sum over twice as many samples as there are bands. With 512 bands at a rate of
// 48000 it takes 1024 samples, and the bands lie 46.875 hertz apart. The work grows with the
// square of the number of bands. Past the end of the clip the sums simply stop, as if silence
// followed.
void AudioSource::GetSpectrum(std::span<float> amplitudes, int channel) const
{
    std::ranges::fill(amplitudes, 0.0f);
    if (!clipVoice)
        return;
    const SoundSamples& samples = *clipVoice->samples;
    // Position gives the lock back at once, so the long sums below do not hold up the mixing.
    const auto first = static_cast<std::size_t>(Position());
    const auto channels = static_cast<std::size_t>(samples.channels);
    // Asking a mono clip for channel 1 gives its only one.
    const auto offset = static_cast<std::size_t>(std::clamp(channel, 0, samples.channels - 1));
    const auto bands = static_cast<double>(amplitudes.size());
    std::vector<std::complex<double>> sums(amplitudes.size());
    for (std::size_t i = 0; i < 2 * sums.size() && first + i < samples.Count(); i++) {
        const auto turn = std::polar(1.0, std::numbers::pi * static_cast<double>(i) / bands);
        // A raised cosine keeps a tone out of the bands that are far from it.
        std::complex<double> term = samples.values[(first + i) * channels + offset] / 32768.0 * (1 - turn.real());
        // The term is turned once more for each band, so band k adds the sample times the k-th
        // power of turn, without calling polar each time.
        for (auto& sum : sums) {
            sum += term;
            term *= turn;
        }
    }
    // The raised cosine averages 1 over the 2 * bands samples, and a tone puts half of its
    // strength into its band. Dividing by bands therefore gives back its amplitude.
    std::ranges::transform(
        sums, amplitudes.begin(), [bands](auto sum) { return static_cast<float>(std::abs(sum) / bands); });
}

AudioSource& AudioSource::PlayAt(const AudioClip& sound, Vector3 position, float volume)
{
    SceneObject& object = SceneObject::Create("Sound");
    object.SetPosition(position);
    auto& source = object.AddComponent<AudioSource>();
    // All of this is set before PlayOnce, which works out the first loudness right away.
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
        // From now on Position falls back to the start position, and SamplesOfClip to the present
        // clip.
        if (clipVoice && clipVoice->isOver)
            clipVoice.reset();
        for (const auto& voice : voices)
            Adjust(*voice);
    }
    // A source made by PlayAt has nothing left to do then, also after a Stop.
    if (isTemporary && voices.empty())
        Destroy(&Object());
}

// Does not lock. For a voice that the mixer already has, the caller must hold the lock.
void AudioSource::Adjust(Voice& voice) const
{
    const Voice::Loudness here = LoudnessHere();
    voice.wanted = {here.left * voice.share, here.right * voice.share};
    // An infinite or NaN pitch would spoil the position for good, so the voice keeps its last
    // usable one.
    if (std::isfinite(pitch))
        voice.pitch = pitch;
    voice.ignoresListenerPause = ignoresListenerPause;
    voice.passesSilence = passesSilence;
    voice.monoShare = Clamp01(spatialBlend);
    // Only the clip's present voice loops. One played once, or replaced by a new Play, runs to its
    // end.
    voice.loops = loops && &voice == clipVoice.get();
}

Voice::Loudness AudioSource::LoudnessHere() const
{
    const float level = isMuted ? 0 : Clamp01(volume);
    const float everywhere = level * (1 - Clamp01(spatialBlend));
    // Panning only takes away from the other side: 0.5 leaves the right at 1 and turns the left
    // down to 0.5.
    const Voice::Loudness panned{everywhere * Clamp01(1 - stereoPan), everywhere * Clamp01(1 + stereoPan)};
    const AudioListener* listener = AudioListener::Current();
    if (spatialBlend <= 0 || !listener)
        return panned;

    // Above zero even for a near distance of 0, since the distance and the roll-off are divided by
    // values built on it.
    const float least = std::max(nearDistance, 0.01f);
    const SceneObject& ears = listener->Object();
    const float distance = std::max(Distance(Object().Position(), ears.Position()), least);
    const float there = level * Clamp01(spatialBlend) * ShareAt(distance, least);
    // -1 is left. A sound that comes close turns to the middle instead of jumping from ear to ear, and the ears' own
    // ones stay there when the view looks past them.
    const SceneObject& view = listener->view ? *listener->view : ears;
    const float toTheRight = Dot(Object().Position() - view.Position(), view.Right());
    const float reach = std::max(distance, Distance(ears.Position(), view.Position()));
    // Example with the view at the ears: a sound 3 to the right and 4 ahead is 5 away, so side is
    // 0.8 * 3 / 5 = 0.48. The right ear then gets all of it and the left one 0.52.
    const float side = FullSide * std::clamp(toTheRight / reach, -1.0f, 1.0f);
    return {panned.left + there * std::min(1 - side, 1.0f), panned.right + there * std::min(1 + side, 1.0f)};
}

// With a near distance of 1, logarithmic gives 0.1 at 10 and stays at 0.002 from 500 on, if that
// is the far distance. Linear with a far distance of 11 gives 0.5 at 6. The caller passes a
// distance of at least least, so being below farDistance also means that the divisor is above
// zero.
float AudioSource::ShareAt(float distance, float least) const
{
    if (rollOff == RollOff::Logarithmic)
        return least / std::min(distance, std::max(farDistance, least));
    return distance < farDistance ? (farDistance - distance) / (farDistance - least) : 0;
}

void DescribeAudioSource(Types& types)
{
    types.AddEnumeration<RollOff>("RollOff", {{"Logarithmic", RollOff::Logarithmic}, {"Linear", RollOff::Linear}});
    types.Add<AudioSource>("AudioSource")
        .Base<Component>()
        .Field("clip", &AudioSource::clip)
        .Field("loops", &AudioSource::loops)
        .Field("playsWhenEnabled", &AudioSource::playsWhenEnabled)
        .Field("volume", &AudioSource::volume)
        .Field("pitch", &AudioSource::pitch)
        .Field("stereoPan", &AudioSource::stereoPan)
        .Field("isMuted", &AudioSource::isMuted)
        .Field("ignoresListenerPause", &AudioSource::ignoresListenerPause)
        .Field("passesSilence", &AudioSource::passesSilence)
        .Field("rollOff", &AudioSource::rollOff)
        .Field("spatialBlend", &AudioSource::spatialBlend)
        .Field("nearDistance", &AudioSource::nearDistance)
        .Field("farDistance", &AudioSource::farDistance)
        .Operation("Play", &AudioSource::Play)
        .Operation("Stop", &AudioSource::Stop)
        .Operation("Pause", &AudioSource::Pause)
        .Operation("Resume", &AudioSource::Resume);
}

} // namespace Engine
