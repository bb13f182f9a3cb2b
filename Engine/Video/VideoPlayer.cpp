/*
 * Shows a film in step with the real clock. Play opens it and Begin notes the start; Request
 * decodes one frame in the background into next, and OnUpdate shows that frame when it is due and
 * requests another. Jobs hold the film themselves, and their results are dropped once the player
 * has a different one.
 */
#include "Engine/Video/VideoPlayer.h"

#include "Engine/Base/Background.h"
#include "Engine/Base/Clock.h"
#include "Engine/Base/PlainLog.h"
#include "Engine/Sound/AudioSource.h"
#include "Engine/Types/Types.h"

#include <cmath>
#include <cstdint>
#include <utility>
#include <vector>

namespace Engine {

static constexpr double LargestLag = 0.1; // Seconds between pictures and sound.

bool VideoPlayer::Play(const std::string& file)
{
    Stop();
    film = Film::Open(file);
    if (!film) {
        PlainLog::Warning("The file \"" + file + "\" is no video that can be played.");
        return false;
    }
    if (target) {
        std::vector<std::uint8_t> black(static_cast<std::size_t>(film->Width()) * film->Height() * 4);
        // Four bytes a pixel: bytes 3, 7, 11 and so on are the opacity, so the black is opaque.
        for (std::size_t opacity = 3; opacity < black.size(); opacity += 4)
            black[opacity] = 255;
        target->SetPixels(film->Width(), film->Height(), std::move(black));
    }
    Begin();
    if (sound)
        LoadSound();
    return true;
}

void VideoPlayer::Stop()
{
    film.reset();
    if (sound)
        sound->Stop();
    clip.reset();
}

void VideoPlayer::LoadSound()
{
    const auto samples = std::make_shared<SoundSamples>();
    Background::Run([film = film, samples] { *samples = film->Sound(); },
        [self = Ref(*this), film = film, samples] {
            if (!self || !self->sound || self->film != film)
                return; // Another one plays by now, or none.
            self->clip = std::make_unique<AudioClip>(std::move(*samples));
            self->sound->clip = *self->clip;
            self->sound->Play();
        });
}

void VideoPlayer::Begin()
{
    begun = Clock::RealTime();
    if (sound)
        sound->Play();
    Request();
}

void VideoPlayer::Request()
{
    // Until this is cleared OnUpdate leaves the film alone, as Film allows one thread at a time.
    isDecoding = true;
    next.reset();
    const auto decoded = std::make_shared<std::optional<Film::Frame>>();
    // Asking for the present time skips late frames: at 2.5 seconds, those before 2.5 are passed
    // over.
    Background::Run([film = film, decoded, time = Clock::RealTime() - begun] { *decoded = film->Next(time); },
        [self = Ref(*this), film = film, decoded] {
            if (!self || self->film != film)
                return;
            self->isDecoding = false;
            self->next = std::move(*decoded);
        });
}

void VideoPlayer::OnUpdate()
{
    if (!film)
        return;
    const double time = Clock::RealTime() - begun;
    // After a long frame, or while the window was minimised.
    if (sound && sound->IsPlaying() && std::abs(sound->Time() - time) > LargestLag)
        sound->SetTime(time);
    if (isDecoding)
        return;
    if (next) {
        if (next->time > time)
            return;
        if (target)
            target->SetPixels(next->width, next->height, std::move(next->pixels));
        return Request();
    }
    // No further frame came, so the last picture stays until its time is over.
    if (time < film->End())
        return;
    if (isLooping) {
        // Must precede Begin, which requests a frame at once; no decoding runs here.
        film->Rewind();
        Begin();
    } else {
        Stop();
    }
    // Raised last, so that a handler may call Play without Stop ending the new film.
    loopPointReached.Raise();
}

void DescribeVideoPlayer(Types& types)
{
    types.Add<VideoPlayer>("VideoPlayer")
        .Base<Component>()
        .Field("isLooping", &VideoPlayer::isLooping)
        .Field("sound", &VideoPlayer::sound);
}

} // namespace Engine
