/*
 * Loads an icon file on another thread and gives its first picture, then the moving frames of a
 * GIF. Load makes the still texture and reports whether that worked; for a path ending in ".gif"
 * it also starts LoadAnimation, for whose end the report does not wait. Tex gives the still image
 * until there are frames, and from then on picks one by the time since they were ready. A GIF that
 * breaks partway plays the frames found before the break.
 */
#include "CrossPromo/InteractiveIcons/IconDisplay.h"

#include "Core/Application/TimeTracker.h"
#include "Core/Files/FileUtility.h"
#include "Core/Logging/Log.h"
#include "CrossPromo/InteractiveIcons/GifDecoder.h"
#include "Engine/Base/Background.h"
#include "Engine/Base/Clock.h"
#include "Engine/Render/DecodedPicture.h"

#include <algorithm>
#include <cmath>
#include <filesystem>
#include <optional>

namespace Halvern::CrossPromo {
namespace {

// The file comes from a server.
constexpr std::uintmax_t LargestFile = 16 << 20;
constexpr std::size_t MostPixels = 8 << 20; // Of all frames together.
constexpr std::size_t MostFrames = 300;
constexpr int ShortestDelay = 20; // Milliseconds.

// What ReadIcon brings back. The content stays empty when the file is too large or cannot be read.
struct IconFile {
    std::string content;
    std::optional<Engine::DecodedPicture> stillImage; // None for a broken one.
};

struct Animation {
    struct Frame {
        int delayInMilliseconds;
        Engine::DecodedPicture picture;
    };
    std::vector<Frame> frames;
    std::string problem; // Why there are no more.
};

Engine::DecodedPicture PictureOf(const GifImage& image)
{
    const auto* bytes = reinterpret_cast<const std::uint8_t*>(image.rawImage.data());
    return {image.width, image.height, {bytes, bytes + image.rawImage.size() * sizeof(GifColor)}};
}

std::optional<Engine::DecodedPicture> DecodeStillImage(const std::string& file)
{
    // The content decides here, not the path, so a GIF under another name still gives its first
    // picture.
    if (!file.starts_with("GIF"))
        return Engine::DecodedPicture::Of(
            {reinterpret_cast<const std::uint8_t*>(file.data()), file.size()}, GifDecoder::LargestSide);
    try {
        GifDecoder decoder(file);
        if (const GifImage* image = decoder.NextImage())
            return PictureOf(*image);
    } catch (const std::runtime_error&) { // The animation tells why.
    }
    return std::nullopt;
}

// These two are for other threads, and give what is too large to be copied on the way back.
std::shared_ptr<IconFile> ReadIcon(const std::string& path)
{
    auto file = std::make_shared<IconFile>();
    std::error_code problem;
    // Asked before reading, so that a file over 16 MiB is not loaded into memory.
    const auto size = std::filesystem::file_size(path, problem);
    if (problem || size > LargestFile)
        return file;
    file->content = Utility::FileUtility::ReadBinaryFile(path, Utility::TargetDirectory::Global).value_or("");
    file->stillImage = DecodeStillImage(file->content);
    return file;
}

std::shared_ptr<Animation> DecodeGif(const std::string& file)
{
    auto animation = std::make_shared<Animation>();
    std::size_t pixels = 0;
    try {
        GifDecoder decoder(file);
        while (const GifImage* image = decoder.NextImage()) {
            // Frames of 512 by 512 have 262,144 pixels each: 32 of them just fit, and the 33rd
            // ends the decoding.
            pixels += image->rawImage.size();
            if (pixels > MostPixels || animation->frames.size() == MostFrames)
                throw std::runtime_error("the rest is too large");
            animation->frames.push_back({image->delayInMilliseconds, PictureOf(*image)});
        }
    } catch (const std::runtime_error& exception) {
        // The frames gathered so far stay, with the reason beside them.
        animation->problem = exception.what();
    }
    return animation;
}

std::unique_ptr<Engine::Texture> MakeTexture(Engine::DecodedPicture& picture)
{
    // Moves the pixels out, so a picture serves for one texture only.
    return std::make_unique<Engine::Texture>(picture.width, picture.height, std::move(picture.pixels));
}

} // namespace

IconDisplay::IconDisplay(std::string assetPath, std::function<void(bool)> shownCallback)
{
    Load(std::move(assetPath), std::move(shownCallback));
}

Engine::Task<> IconDisplay::Load(std::string assetPath, std::function<void(bool)> shownCallback)
{
    const auto file = co_await Engine::Background::Compute([assetPath] { return ReadIcon(assetPath); });
    if (file->stillImage)
        stillImage = MakeTexture(*file->stillImage);
    else
        Log::WarningFormat("[CP] The icon \"{0}\" cannot be shown.", assetPath);
    // The second argument points to the content but shares the hold on the whole IconFile, so the
    // text outlives this task without being copied.
    if (!file->content.empty() && assetPath.ends_with(".gif"))
        LoadAnimation(std::move(assetPath), {file, &file->content});
    // MakeTexture has taken the pixels, but the optional still holds its picture, so this tells
    // whether decoding worked.
    shownCallback(file->stillImage.has_value()); // Last: it may end this object.
}

Engine::Task<> IconDisplay::LoadAnimation(std::string assetPath, std::shared_ptr<const std::string> file)
{
    const Utility::TimeTracker tracker;
    const auto animation = co_await Engine::Background::Compute([file] { return DecodeGif(*file); });
    if (animation->problem.empty())
        Log::InfoFormat("Gif loaded in {0}.", tracker);
    else
        Log::WarningFormat("[CP] The icon \"{0}\" is broken: {1}", assetPath, animation->problem);
    double end = 0;
    for (auto& [delayInMilliseconds, picture] : animation->frames) {
        // Ends add up: delays of 0 and 50 milliseconds give 0.02 and 0.07, as the first is raised
        // to 20. The total is therefore above zero, which the fmod in Tex needs.
        end += std::max(delayInMilliseconds, ShortestDelay) / 1000.0;
        auto texture = MakeTexture(picture);
        texture->filter = Engine::TextureFilter::Nearest;
        texture->wrap = Engine::TextureWrap::Clamp;
        texture->hasSmallerCopies = false;
        frames.push_back({end, std::move(texture)});
    }
    begun = Engine::Clock::Time();
}

Engine::Texture* IconDisplay::Tex() const
{
    if (frames.empty())
        return stillImage.get();
    const double position = std::fmod(Engine::Clock::Time() - begun, frames.back().end);
    // Finds the first frame that ends after the position. With ends at 0.02 and 0.07, a time of
    // 0.1 seconds gives position 0.03 and so the second frame.
    const auto frame = std::ranges::upper_bound(frames, position, {}, &DisplayFrame::end);
    return (frame == frames.end() ? frames.back() : *frame).texture.get();
}

} // namespace Halvern::CrossPromo
