#pragma once

#include "Engine/Objects/Resources.h"

#include <cstdint>
#include <memory>
#include <span>
#include <string>
#include <vector>

namespace Engine {

enum class TextureFilter { Nearest, Smooth };
enum class TextureWrap { Clamp, Repeat };
enum class TextureChannels { All, Opacity };

// A picture for materials and the canvas: 8-bit red, green, blue and opacity, or the opacity of white alone; the top
// row first. The graphics card gets the pixels when the texture is first drawn, and again after a change. Works without
// any screen.
class Texture final : public Asset {
public:
    Texture() = default;
    explicit Texture(TextureChannels channels)
        : channels(channels)
    {
    }
    Texture(int width, int height, std::vector<std::uint8_t> pixels);

    int Width() const { return width; }
    int Height() const { return height; }
    int BytesPerPixel() const { return channels == TextureChannels::All ? 4 : 1; }
    bool IsEmpty() const { return width == 0 || height == 0; }
    const std::vector<std::uint8_t>& Pixels() const;
    // The size may change too.
    void SetPixels(int width, int height, std::vector<std::uint8_t> pixels);
    // Replaces a rectangle; rows without gaps.
    void SetPixels(int x, int y, int width, int height, std::span<const std::uint8_t> part);

    // PNG and JPEG. None for a broken picture, and for one with a side above LargestSide.
    static constexpr int LargestSide = 8192;
    static std::unique_ptr<Texture> Decode(std::span<const std::uint8_t> file);
    // The same, but decoded only when the pixels are first asked for. One that turns out to be broken then is white.
    static std::unique_ptr<Texture> Open(std::string file);
    // Begins with that beside the main thread, if nobody has asked for the pixels yet.
    void DecodeAhead() const;
    // Frees pixels that can be decoded again.
    void ForgetPixels() const;
    // Writes a PNG. False when the file could not be written.
    bool Save(const std::string& file) const;

    TextureFilter filter = TextureFilter::Smooth;
    TextureWrap wrap = TextureWrap::Repeat;
    bool hasSmallerCopies = true; // Mipmaps.

    std::uint32_t Version() const { return version; }
    // The first row that has changed since that version, and the one after the last.
    std::pair<int, int> RowsChangedSince(std::uint32_t earlier) const;

private:
    struct Source;
    std::size_t RowLength(int pixelCount) const { return static_cast<std::size_t>(pixelCount * BytesPerPixel()); }

    TextureChannels channels = TextureChannels::All;
    int width = 0;
    int height = 0;
    std::uint32_t version = 1;
    mutable std::shared_ptr<Source> source; // None for pixels that no file holds.
    mutable std::vector<std::uint8_t> pixels;
    mutable bool wasWanted = false; // Those of the file.
    std::vector<std::uint32_t> rowVersions;
};

} // namespace Engine
