/*
 * Adds up the voices of a world and limits the sum. With a device, SDL calls Mix on a thread of
 * its own; without one, EndFrame advances the voices by the length of each frame, mixing only if a
 * recording wants the result. Voices, volume and the pause and silence flags are shared between
 * the threads under one lock. Finished voices are only marked while mixing, and EndFrame removes
 * them on the main thread.
 */
#include "Engine/Sound/Mixer.h"

#include "Engine/Base/PlainLog.h"
#include "Engine/Objects/World.h"

#include <SDL.h>
#include <fmt/format.h>
#include <sndfile.h>

#include <algorithm>
#include <cmath>

namespace Engine {

struct Mixer::Recording {
    explicit Recording(const std::string& name)
        : file(sf_open(name.c_str(), SFM_WRITE, &info))
    {
        // Makes a value past full level stay at the limit instead of wrapping round when it
        // becomes 16 bits.
        sf_command(file, SFC_SET_CLIPPING, nullptr, SF_TRUE);
    }
    ~Recording() { sf_close(file); }

    // Has to stand before file: members are set up in this order, and opening the file reads it.
    SF_INFO info{.samplerate = Rate, .channels = 2, .format = SF_FORMAT_WAV | SF_FORMAT_PCM_16};
    SNDFILE* file;
};

Mixer::Mixer()
{
    World& world = World::Current();
    if (!world.FrameClock().IsStepped())
        OpenDevice();
    world.FrameEnded.Subscribe(subscriptions, [this] { EndFrame(); });
    world.Paused.Subscribe(subscriptions, [this](bool isPaused) {
        if (device)
            SDL_PauseAudioDevice(device, isPaused);
    });
}

Mixer::~Mixer()
{
    if (!device)
        return;
    // Waits for a running callback to finish, so Mix cannot touch members that are being
    // destroyed.
    SDL_CloseAudioDevice(device);
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
}

Mixer& Mixer::Current()
{
    return World::Current().Room<Mixer>();
}

void Mixer::OpenDevice()
{
    SDL_AudioSpec wanted{.freq = Rate, .format = AUDIO_F32SYS, .channels = 2, .samples = 1024, .userdata = this};
    wanted.callback = [](void* mixer, Uint8* data, int size) {
        static_cast<Mixer*>(mixer)->Mix(
            {reinterpret_cast<float*>(data), static_cast<std::size_t>(size) / sizeof(float)});
    };
    const bool hasDriver = SDL_InitSubSystem(SDL_INIT_AUDIO) == 0;
    // No changes are allowed, so SDL converts for the hardware if need be and the callback can
    // count on stereo floats at Rate.
    if (hasDriver)
        device = SDL_OpenAudioDevice(nullptr, 0, &wanted, nullptr, 0);
    if (device) {
        // A newly opened device is paused and stays mute until this call.
        SDL_PauseAudioDevice(device, World::Current().IsPaused());
        return;
    }
    PlainLog::Info(fmt::format("There is no sound: {}.", SDL_GetError()));
    if (hasDriver)
        SDL_QuitSubSystem(SDL_INIT_AUDIO);
}

void Mixer::SetVolume(float value)
{
    const auto guard = Lock();
    volume = std::clamp(value, 0.0f, 1.0f);
}

void Mixer::SetListenerPaused(bool value)
{
    const auto guard = Lock();
    isListenerPaused = value;
}

bool Mixer::RecordTo(const std::string& file)
{
    // Closes the earlier file first, which completes it and lets the same name be used again.
    recording.reset();
    if (file.empty())
        return true;
    if (device)
        return false;
    recording = std::make_unique<Recording>(file);
    if (recording->file)
        return true;
    recording.reset();
    PlainLog::Error(fmt::format("The sound file \"{}\" cannot be written: {}.", file, sf_strerror(nullptr)));
    return false;
}

void Mixer::Add(std::shared_ptr<Voice> voice)
{
    const auto guard = Lock();
    voices.push_back(std::move(voice));
}

// The caller holds the lock. A voice that is stopping while the listener pauses ends at once,
// since the fade it waits for would not come before the pause is over.
template<class Advance>
void Mixer::AdvanceVoices(Advance advance)
{
    for (const auto& voice : voices) {
        if (!isListenerPaused || voice->ignoresListenerPause)
            advance(*voice);
        else if (voice->isStopping)
            voice->isOver = true;
    }
}

void Mixer::EndFrame()
{
    {
        const auto guard = Lock();
        // A copy under the lock, so the mixing thread need not ask the hold itself.
        isSilent = silence.IsHeld();
    }
    if (!device && !World::Current().IsPaused()) {
        // The fraction is carried over: a frame of 0.0101 seconds is 484.8 samples, of which 484
        // are used now and 0.8 counts for the next frame.
        unmixed += static_cast<double>(Clock::UnscaledFrameTime()) * Rate;
        const double count = std::floor(unmixed + 0.01); // A frame time of 0.02 is a little less than that.
        unmixed = std::max(unmixed - count, 0.0);
        if (recording) {
            output.resize(static_cast<std::size_t>(count) * 2);
            // Mix takes the lock itself, so it must not be held here.
            Mix(output);
            sf_writef_float(recording->file, output.data(), static_cast<sf_count_t>(count));
        } else {
            const auto guard = Lock();
            AdvanceVoices([&](Voice& voice) { voice.Skip(static_cast<std::size_t>(count), Rate); });
        }
    }
    // Here and not where they end: the mixing thread must never free a clip.
    const auto guard = Lock();
    std::erase_if(voices, [](const auto& voice) { return voice->isOver; });
}

void Mixer::Mix(std::span<float> target)
{
    std::fill(target.begin(), target.end(), 0.0f);
    const auto guard = Lock();
    AdvanceVoices([&](Voice& voice) {
        if (isSilent && !voice.passesSilence)
            voice.Skip(target.size() / 2, Rate);
        else
            voice.MixInto(target, Rate);
    });
    Limit(target);
}

void Mixer::Limit(std::span<float> target)
{
    constexpr float Recovery = 2.0f / Rate; // From half of the level to all of it in a quarter of a second.
    for (std::size_t i = 0; i < target.size(); i += 2) {
        const float peak = volume * std::max(std::abs(target[i]), std::abs(target[i + 1]));
        // The gain drops at once but rises in small steps. A peak of 2 halves the level from that
        // very sample on, so the product never passes 1, and quiet samples after it let the gain
        // climb back to 1.
        limiterGain = std::min(limiterGain + Recovery, 1 / std::max(peak, 1.0f));
        target[i] *= volume * limiterGain;
        target[i + 1] *= volume * limiterGain;
    }
}

} // namespace Engine
