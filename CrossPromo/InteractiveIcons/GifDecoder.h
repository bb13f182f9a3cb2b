#pragma once

#include <array>
#include <cstdint>
#include <string>
#include <vector>

namespace Halvern::CrossPromo {

using GifColor = std::array<std::uint8_t, 4>; // Red, green, blue and opacity.

struct GifImage {
    int width = 0;
    int height = 0;
    int delayInMilliseconds = 0;
    std::vector<GifColor> rawImage; // The top row first.
};

// The pictures of a GIF, one after another, each as a whole. Any thread. A file that is broken or too large throws
// std::runtime_error where that is found; the pictures before it are good.
class GifDecoder {
public:
    static constexpr int LargestSide = 2048;

    explicit GifDecoder(std::string data)
        : input(std::move(data))
    {
    }

    // Valid until the next call; none at the end.
    const GifImage* NextImage();

private:
    using ColorTable = std::array<GifColor, 256>;
    struct Area {
        int left, top, width, height;
        bool isInterlaced;
    };

    std::uint8_t ReadByte();
    int ReadUInt16();
    void ReadHeader();
    void ReadColorTable(ColorTable& table, int flags);
    bool ReadImageBlock();
    void ReadControlBlock();
    void SkipBlocks();
    void DecompressLzw(const Area& area, const ColorTable& colors);
    void Dispose(const Area& area);

    std::string input;
    std::size_t pointer = 0;
    ColorTable globalColorTable{};
    int transparentIndex = -1; // None.
    int disposal = 0;          // Of the picture that comes, once it was seen.
    GifImage gifImage;
    std::vector<GifColor> canvas; // What the next picture is drawn over.
};

} // namespace Halvern::CrossPromo
