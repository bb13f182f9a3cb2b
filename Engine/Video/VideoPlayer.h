#pragma once

#include "Engine/Base/Event.h"
#include "Engine/Objects/Component.h"
#include "Engine/Render/Texture.h"
#include "Engine/Video/Film.h"

#include <memory>
#include <optional>
#include <string>

namespace Engine {

// Plays a video file into a texture, without its sound and in real time: it goes on while game time stands still. The
// frames are decoded beside the main thread; where that is too slow, some are left out.
class VideoPlayer final : public Component {
public:
    bool isLooping = false;
    Ref<Texture> target; // Takes over the size of the video, and is black until the first frame.

    // From its beginning, whatever played before. False, after a warning, for a file that is no video.
    bool Play(const std::string& file);
    // The target keeps the last picture.
    void Stop() { film.reset(); }
    bool IsPlaying() const { return film != nullptr; }
    // At each end of the video, also of one that begins again.
    Event<>& LoopPointReached() { return loopPointReached; }

    void OnUpdate() override;

private:
    void Begin();
    void Request();

    std::shared_ptr<Film> film;
    std::optional<Film::Frame> next; // Waits for its time.
    bool isDecoding = false;
    double begun = 0; // Real time.
    Event<> loopPointReached;
};

} // namespace Engine
