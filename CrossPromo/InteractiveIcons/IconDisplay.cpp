#include "CrossPromo/InteractiveIcons/IconDisplay.h"

#include "Core/Application/TimeTracker.h"
#include "Core/Files/FileUtility.h"
#include "Core/Logging/Log.h"
#include "CrossPromo/InteractiveIcons/GifDecoder.h"
#include "Engine/Base/Background.h"
#include "Engine/Base/Clock.h"

#include <algorithm>
#include <cmath>
#include <filesystem>
#include <optional>

namespace Halvern::CrossPromo {
namespace {

// The file comes from a server.
constexpr std::uintmax_t LargestFile = 16 << 20;
constexpr std::size_t MostPixels = 32 << 20; // Of all frames together.
constexpr std::size_t MostFrames = 1000;
constexpr int ShortestDelay = 20; // Milliseconds.

struct Animation {
    std::vector<GifImage> images;
    std::string problem; // Why there are no more.
};

std::optional<std::string> ReadPicture(const std::string& path)
{
    std::error_code problem;
    const auto size = std::filesystem::file_size(path, problem);
    if (problem || size > LargestFile)
        return std::nullopt;
    return Utility::FileUtility::ReadBinaryFile(path, Utility::TargetDirectory::Global);
}

Animation DecodeGif(const std::string& file)
{
    Animation animation;
    std::size_t pixels = 0;
    try {
        GifDecoder decoder(file);
        while (const GifImage* image = decoder.NextImage()) {
            pixels += image->rawImage.size();
            if (pixels > MostPixels || animation.images.size() == MostFrames)
                throw std::runtime_error("the rest is too large");
            animation.images.push_back(*image);
        }
    } catch (const std::runtime_error& exception) {
        animation.problem = exception.what();
    }
    return animation;
}

std::unique_ptr<Engine::Texture> MakeTexture(const GifImage& image)
{
    std::vector<std::uint8_t> pixels;
    pixels.reserve(image.rawImage.size() * 4);
    for (const GifColor& color : image.rawImage)
        pixels.insert(pixels.end(), color.begin(), color.end());
    auto texture = std::make_unique<Engine::Texture>(image.width, image.height, std::move(pixels));
    texture->filter = Engine::TextureFilter::Nearest;
    texture->wrap = Engine::TextureWrap::Clamp;
    texture->hasSmallerCopies = false;
    return texture;
}

} // namespace

IconDisplay::IconDisplay(std::string assetPath, std::function<void(bool)> shownCallback)
{
    Load(std::move(assetPath), std::move(shownCallback));
}

Engine::Task<> IconDisplay::Load(std::string assetPath, std::function<void(bool)> shownCallback)
{
    const auto file = co_await Engine::Background::Compute([assetPath] { return ReadPicture(assetPath); });
    if (file)
        stillImage = Engine::Texture::Decode({reinterpret_cast<const std::uint8_t*>(file->data()), file->size()});
    if (!stillImage)
        Log::WarningFormat("[CP] The icon \"{0}\" cannot be shown.", assetPath);
    shownCallback(stillImage != nullptr);
    if (!file || !assetPath.ends_with(".gif"))
        co_return;

    const Utility::TimeTracker tracker;
    const Animation animation = co_await Engine::Background::Compute([file] { return DecodeGif(*file); });
    if (animation.problem.empty())
        Log::InfoFormat("Gif loaded in {0}.", tracker);
    else
        Log::WarningFormat("[CP] The icon \"{0}\" is broken: {1}", assetPath, animation.problem);
    double end = 0;
    for (const GifImage& image : animation.images) {
        end += std::max(image.delayInMilliseconds, ShortestDelay) / 1000.0;
        frames.push_back({end, MakeTexture(image)});
    }
    begun = Engine::Clock::Time();
}

Engine::Texture* IconDisplay::Tex() const
{
    if (frames.empty())
        return stillImage.get();
    const double position = std::fmod(Engine::Clock::Time() - begun, frames.back().end);
    const auto frame = std::ranges::upper_bound(frames, position, {}, &DisplayFrame::end);
    return (frame == frames.end() ? frames.back() : *frame).texture.get();
}

} // namespace Halvern::CrossPromo
