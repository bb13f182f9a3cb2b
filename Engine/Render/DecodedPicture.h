#pragma once

#include <cstdint>
#include <optional>
#include <span>
#include <vector>

namespace Engine {

// What a picture file holds, for a Texture, but made on any thread.
struct DecodedPicture {
    int width = 0;
    int height = 0;
    std::vector<std::uint8_t> pixels; // 8-bit red, green, blue and opacity, the top row first.

    // PNG and JPEG. None for a broken one, and for one with a larger side.
    static std::optional<DecodedPicture> Of(std::span<const std::uint8_t> file, int largestSide);
    // The size alone. The rest of the file may still be broken.
    static std::optional<DecodedPicture> HeadOf(std::span<const std::uint8_t> file, int largestSide);
};

} // namespace Engine
