#pragma once

#include "Engine/Base/Task.h"
#include "Engine/Sound/AudioClip.h"

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace Engine {

// The pictures of a video file, one after another, and its sound. One thread at a time.
class Film {
public:
    struct Frame {
        double time = 0; // Seconds from the beginning.
        int width = 0;
        int height = 0;
        std::vector<std::uint8_t> pixels; // As a Texture has them.
    };

    // None for a file that is no video. Takes a tenth of a second longer while the libraries that read them are not
    // loaded.
    static std::shared_ptr<Film> Open(const std::string& file);
    // Loads them beside the main thread. They need 25 megabytes, so wait until a film is due.
    static Task<> LoadLibraries();
    virtual ~Film() = default;

    // Of the first frame, in pixels.
    virtual int Width() const = 0;
    virtual int Height() const = 0;
    // The first one at this time or later, or the last one before the end; none when there is no other.
    virtual std::optional<Frame> Next(double time) = 0;
    virtual void Rewind() = 0;
    // When the frame that was decoded last is over.
    virtual double End() const = 0;
    // All of it at once, up to the first fault; nothing where there is none. Any thread, also beside the others.
    virtual SoundSamples Sound() const = 0;
};

} // namespace Engine
