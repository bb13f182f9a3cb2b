#include "Engine/Video/VideoPlayer.h"

#include "Engine/Base/Background.h"
#include "Engine/Base/Clock.h"
#include "Engine/Base/PlainLog.h"
#include "Engine/Types/Types.h"

#include <cstdint>
#include <utility>
#include <vector>

namespace Engine {

bool VideoPlayer::Play(const std::string& file)
{
    film = Film::Open(file);
    if (!film) {
        PlainLog::Warning("The file \"" + file + "\" is no video that can be played.");
        return false;
    }
    if (target) {
        std::vector<std::uint8_t> black(static_cast<std::size_t>(film->Width()) * film->Height() * 4);
        for (std::size_t opacity = 3; opacity < black.size(); opacity += 4)
            black[opacity] = 255;
        target->SetPixels(film->Width(), film->Height(), std::move(black));
    }
    Begin();
    return true;
}

void VideoPlayer::Begin()
{
    begun = Clock::RealTime();
    Request();
}

void VideoPlayer::Request()
{
    isDecoding = true;
    next.reset();
    const auto decoded = std::make_shared<std::optional<Film::Frame>>();
    Background::Run([film = film, decoded, time = Clock::RealTime() - begun] { *decoded = film->Next(time); },
        [self = Ref(*this), film = film.get(), decoded] {
            if (!self || self->film.get() != film)
                return;
            self->isDecoding = false;
            self->next = std::move(*decoded);
        });
}

void VideoPlayer::OnUpdate()
{
    if (!film || isDecoding)
        return;
    const double time = Clock::RealTime() - begun;
    if (next) {
        if (next->time > time)
            return;
        if (target)
            target->SetPixels(next->width, next->height, std::move(next->pixels));
        return Request();
    }
    if (time < film->End())
        return;
    if (isLooping) {
        film->Rewind();
        Begin();
    } else {
        film.reset();
    }
    loopPointReached.Raise();
}

void DescribeVideoPlayer(Types& types)
{
    types.Add<VideoPlayer>("VideoPlayer").Base<Component>().Field("isLooping", &VideoPlayer::isLooping);
}

} // namespace Engine
