#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace Engine {

// The pictures of a video file, one after another. One thread at a time.
class Film {
public:
    struct Frame {
        double time = 0; // Seconds from the beginning.
        int width = 0;
        int height = 0;
        std::vector<std::uint8_t> pixels; // As a Texture has them.
    };

    // None for a file that is no video.
    static std::shared_ptr<Film> Open(const std::string& file);
    ~Film();

    // Of the first frame, in pixels.
    int Width() const;
    int Height() const;
    // The first one at this time or later, or the last one before the end; none when there is no other.
    std::optional<Frame> Next(double time);
    void Rewind();
    // When the frame that was decoded last is over.
    double End() const { return end; }

private:
    struct Decoder;

    explicit Film(std::unique_ptr<Decoder> decoder);

    std::unique_ptr<Decoder> decoder;
    double end = 0;
};

} // namespace Engine
