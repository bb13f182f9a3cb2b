#include "Engine/Render/DecodedPicture.h"

#include <png.h>
#include <turbojpeg.h>

#include <algorithm>
#include <memory>
#include <string_view>
#include <utility>

namespace Engine {
namespace {

using Bytes = std::span<const std::uint8_t>;
enum class Part { Head, Whole };

// A small file may claim a size that fills the memory.
bool FitsInto(int largestSide, DecodedPicture& picture, Part part)
{
    if (std::min(picture.width, picture.height) < 1 || std::max(picture.width, picture.height) > largestSide)
        return false;
    if (part == Part::Whole)
        picture.pixels.resize(static_cast<std::size_t>(picture.width) * static_cast<std::size_t>(picture.height) * 4);
    return true;
}

// The library fetches whatever memory a chunk before the pixels claims, and unpacks every text there.
bool IsModestPng(Bytes file)
{
    constexpr int MostPackedTexts = 8; // Each of them may grow to eight megabytes.
    int packedTexts = 0;
    for (std::size_t at = 8; at + 8 <= file.size();) {
        const std::size_t length = png_get_uint_32(&file[at]);
        const std::string_view kind(reinterpret_cast<const char*>(&file[at + 4]), 4);
        if (kind == "IDAT")
            return true;
        packedTexts += kind == "zTXt" || kind == "iTXt";
        if (length > file.size() - at - 8 || packedTexts > MostPackedTexts)
            return false;
        at += 12 + length;
    }
    return false;
}

bool ReadPng(Bytes file, int largestSide, DecodedPicture& picture, Part part)
{
    if (!IsModestPng(file))
        return false;
    png_image image{.version = PNG_IMAGE_VERSION};
    const std::unique_ptr<png_image, decltype(&png_image_free)> held(&image, png_image_free);
    if (!png_image_begin_read_from_memory(&image, file.data(), file.size()))
        return false;
    picture.width = static_cast<int>(image.width);
    picture.height = static_cast<int>(image.height);
    image.format = PNG_FORMAT_RGBA;
    image.flags |= PNG_IMAGE_FLAG_16BIT_sRGB; // Or one that names no gamma comes out too bright.
    return FitsInto(largestSide, picture, part)
        && (part == Part::Head || png_image_finish_read(&image, nullptr, picture.pixels.data(), 0, nullptr));
}

// Of cyan, magenta, yellow and black, each 255 where there is none of it.
void MixInks(std::vector<std::uint8_t>& pixels)
{
    for (std::size_t at = 0; at < pixels.size(); at += 4) {
        const int black = std::exchange(pixels[at + 3], 255);
        for (std::size_t channel = 0; channel < 3; channel++)
            pixels[at + channel] = static_cast<std::uint8_t>(pixels[at + channel] * black / 255);
    }
}

bool ReadJpeg(Bytes file, int largestSide, DecodedPicture& picture, Part part)
{
    const std::unique_ptr<void, decltype(&tjDestroy)> decoder(tjInitDecompress(), tjDestroy);
    int& width = picture.width;
    int& height = picture.height;
    int subsampling = 0;
    int colors = 0;
    // It also complains of rare samplings, which are decoded all the same. A broken head leaves the size at 0.
    tjDecompressHeader3(decoder.get(), file.data(), file.size(), &width, &height, &subsampling, &colors);
    if (!FitsInto(largestSide, picture, part))
        return false;
    if (part == Part::Head)
        return true;
    const bool isForPrint = colors == TJCS_CMYK || colors == TJCS_YCCK;
    const int result = tjDecompress2(decoder.get(), file.data(), file.size(), picture.pixels.data(), width, 0, height,
        isForPrint ? TJPF_CMYK : TJPF_RGBA, TJFLAG_LIMITSCANS);
    // An error after a warning is told as a warning too, but leaves the last pixel empty.
    const auto isEmpty = [](std::uint8_t value) { return value == 0; };
    if (result != 0
        && (tjGetErrorCode(decoder.get()) != TJERR_WARNING
            || std::ranges::all_of(std::span(picture.pixels).last(4), isEmpty)))
        return false;
    if (isForPrint)
        MixInks(picture.pixels);
    return true;
}

std::optional<DecodedPicture> Read(Bytes file, int largestSide, Part part)
{
    DecodedPicture picture;
    const bool isJpeg = file.size() > 1 && file[0] == 0xFF && file[1] == 0xD8;
    return (isJpeg ? ReadJpeg : ReadPng)(file, largestSide, picture, part) ? std::optional(std::move(picture))
                                                                           : std::nullopt;
}

// Filtering mixes the colour of clear pixels into their neighbours, and files leave it black: a dark rim.
void ColorClearPixels(std::vector<std::uint8_t>& pixels)
{
    std::uint64_t sum[3] = {};
    std::uint64_t weight = 0;
    for (std::size_t at = 0; at < pixels.size(); at += 4) {
        for (std::size_t channel = 0; channel < 3; channel++)
            sum[channel] += std::uint64_t{pixels[at + channel]} * pixels[at + 3];
        weight += pixels[at + 3];
    }
    if (weight == 0)
        return;
    std::uint8_t mean[3];
    std::ranges::transform(sum, mean, [weight](std::uint64_t all) { return static_cast<std::uint8_t>(all / weight); });
    for (std::size_t at = 0; at < pixels.size(); at += 4) {
        if (pixels[at + 3] == 0)
            std::ranges::copy(mean, &pixels[at]);
    }
}

} // namespace

std::optional<DecodedPicture> DecodedPicture::HeadOf(std::span<const std::uint8_t> file, int largestSide)
{
    return Read(file, largestSide, Part::Head);
}

std::optional<DecodedPicture> DecodedPicture::Of(std::span<const std::uint8_t> file, int largestSide)
{
    auto picture = Read(file, largestSide, Part::Whole);
    if (picture)
        ColorClearPixels(picture->pixels);
    return picture;
}

} // namespace Engine
