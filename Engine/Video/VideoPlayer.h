#pragma once

#include "Engine/Base/Event.h"
#include "Engine/Objects/Component.h"
#include "Engine/Render/Texture.h"
#include "Engine/Video/Film.h"

#include <memory>
#include <optional>
#include <string>

namespace Engine {

class AudioSource;

// Plays a video file into a texture, in real time: it goes on while game time stands still. The frames are decoded
// beside the main thread; where that is too slow, some are left out.
class VideoPlayer final : public Component {
public:
    bool isLooping = false;
    Ref<Texture> target;    // Takes over the size of the video, and is black until the first frame.
    Ref<AudioSource> sound; // Plays what is to be heard; without one the video is mute.

    // From its beginning, whatever played before. False, after a warning, for a file that is no video.
    bool Play(const std::string& file);
    // The target keeps the last picture.
    void Stop();
    bool IsPlaying() const { return film != nullptr; }
    // At each end of the video, also of one that begins again.
    Event<>& LoopPointReached() { return loopPointReached; }

    void OnUpdate() override;

private:
    void Begin();
    void Request();
    void LoadSound();

    std::shared_ptr<Film> film;
    std::unique_ptr<AudioClip> clip; // The film's sound, once it is decoded.
    std::optional<Film::Frame> next; // Waits for its time.
    bool isDecoding = false;
    double begun = 0; // Real time.
    Event<> loopPointReached;
};

} // namespace Engine
