/*
 * Holds the pixels of a picture, given directly or decoded from a file when first needed. Open
 * reads just the head, so the size is known at once; DecodeAhead can do the rest in the
 * background, and Pixels takes that result or decodes on the spot. Pixels that still have their
 * file may be forgotten and decoded again, while changed ones let go of the file. Each row carries
 * the version of its last change, from which the changed range is found.
 */
#include "Engine/Render/Texture.h"

#include "Engine/Base/Background.h"
#include "Engine/Base/PlainLog.h"
#include "Engine/Render/DecodedPicture.h"
#include "Engine/Types/Types.h"

#include <png.h>

#include <algorithm>
#include <mutex>
#include <utility>

namespace Engine {

// A file that any thread may decode.
struct Texture::Source {
    explicit Source(std::string file)
        : file(std::move(file))
    {
    }
    std::span<const std::uint8_t> Bytes() const
    {
        return {reinterpret_cast<const std::uint8_t*>(file.data()), file.size()};
    }
    void DecodeAhead()
    {
        // Held while decoding, so that a thread that wants the pixels waits for a running decode
        // instead of starting a second one.
        const std::scoped_lock guard(lock);
        // A background job that comes after the pixels were taken would decode in vain and hold
        // the memory.
        if (!wasTaken)
            picture = DecodedPicture::Of(Bytes(), LargestSide);
    }
    // None of a broken file.
    std::vector<std::uint8_t> TakePixels()
    {
        const std::scoped_lock guard(lock);
        wasTaken = true;
        if (!picture)
            picture = DecodedPicture::Of(Bytes(), LargestSide);
        // Hands the pixels over and keeps none, so that they are not held twice. A later call
        // decodes the file again.
        return std::exchange(picture, std::nullopt).value_or(DecodedPicture()).pixels;
    }

private:
    const std::string file;
    std::mutex lock;
    std::optional<DecodedPicture> picture;
    bool wasTaken = false;
};

Texture::Texture(int width, int height, std::vector<std::uint8_t> pixels)
{
    SetPixels(width, height, std::move(pixels));
}

void Texture::SetPixels(int newWidth, int newHeight, std::vector<std::uint8_t> newPixels)
{
    width = std::max(newWidth, 0);
    height = std::max(newHeight, 0);
    // From here on the file no longer matches, and ForgetPixels must not drop what cannot be
    // decoded again.
    source.reset();
    pixels = std::move(newPixels);
    // Missing bytes become 0 and surplus ones are cut off, so the size of the buffer matches the
    // picture.
    pixels.resize(RowLength(width) * static_cast<std::size_t>(height));
    rowVersions.assign(static_cast<std::size_t>(height), ++version);
}

void Texture::SetPixels(int x, int y, int partWidth, int partHeight, std::span<const std::uint8_t> part)
{
    const std::size_t rowLength = RowLength(std::max(partWidth, 0));
    if (x < 0 || y < 0 || partHeight < 0 || x + partWidth > width || y + partHeight > height
        || part.size() < rowLength * static_cast<std::size_t>(partHeight)) {
        PlainLog::Error("A part of a texture lies outside of it.");
        return;
    }
    // Decodes the file first if need be; the rows around the part come from it, and the next line
    // lets it go.
    Pixels();
    source.reset();
    for (int row = 0; row < partHeight; row++) {
        const auto from = part.subspan(static_cast<std::size_t>(row) * rowLength, rowLength);
        std::ranges::copy(from, pixels.begin() + (static_cast<std::ptrdiff_t>(y + row) * width + x) * BytesPerPixel());
    }
    std::fill_n(rowVersions.begin() + y, partHeight, ++version);
}

std::pair<int, int> Texture::RowsChangedSince(std::uint32_t earlier) const
{
    const auto hasChanged = [earlier](std::uint32_t row) { return row > earlier; };
    const auto first = std::ranges::find_if(rowVersions, hasChanged);
    // Searches back from the end, but no further than the first hit. The result excludes its end
    // and includes unchanged rows in between: versions 1, 3, 1, 3, 1 since 2 give 1 and 4. Without
    // changes both numbers are the count of rows.
    const auto end = std::find_if(rowVersions.rbegin(), std::reverse_iterator(first), hasChanged).base();
    return {static_cast<int>(first - rowVersions.begin()), static_cast<int>(end - rowVersions.begin())};
}

std::unique_ptr<Texture> Texture::Decode(std::span<const std::uint8_t> file)
{
    auto picture = DecodedPicture::Of(file, LargestSide);
    return picture ? std::make_unique<Texture>(picture->width, picture->height, std::move(picture->pixels)) : nullptr;
}

std::unique_ptr<Texture> Texture::Open(std::string file)
{
    auto source = std::make_shared<Source>(std::move(file));
    const auto head = DecodedPicture::HeadOf(source->Bytes(), LargestSide);
    if (!head)
        return nullptr;
    auto texture = std::make_unique<Texture>();
    texture->width = head->width;
    texture->height = head->height;
    texture->rowVersions.assign(static_cast<std::size_t>(head->height), texture->version);
    texture->source = std::move(source);
    return texture;
}

const std::vector<std::uint8_t>& Texture::Pixels() const
{
    if (!pixels.empty() || !source)
        return pixels;
    wasWanted = true;
    pixels = source->TakePixels();
    if (pixels.empty()) {
        PlainLog::Error("The picture \"" + Path() + "\" is broken.");
        // Opaque white of the promised size stands in. Dropping the file keeps later calls from
        // decoding and logging again.
        pixels.assign(static_cast<std::size_t>(width) * static_cast<std::size_t>(height) * 4, 255);
        source.reset();
    }
    return pixels;
}

void Texture::DecodeAhead() const
{
    // Starts at most one job, and none once the pixels were asked for. The job shares the source,
    // so it can outlive the texture.
    if (source && !std::exchange(wasWanted, true))
        Background::Run([source = source] { source->DecodeAhead(); });
}

void Texture::ForgetPixels() const
{
    if (!source)
        return;
    // Clearing alone would keep the memory.
    pixels.clear();
    pixels.shrink_to_fit();
}

bool Texture::Save(const std::string& file) const
{
    png_image picture{.version = PNG_IMAGE_VERSION};
    picture.width = static_cast<png_uint_32>(width);
    picture.height = static_cast<png_uint_32>(height);
    picture.format = channels == TextureChannels::All ? PNG_FORMAT_RGBA : PNG_FORMAT_GRAY;
    return !IsEmpty() && png_image_write_to_file(&picture, file.c_str(), 0, Pixels().data(), 0, nullptr) != 0;
}

namespace {

// A soft round spot, for particles.
std::unique_ptr<Texture> MakeDot()
{
    constexpr int size = 32;
    std::vector<std::uint8_t> pixels;
    for (int i = 0; i < size * size; i++) {
        // Takes the middle of a pixel to the range from -1 to 1: place 0 gives -0.96875 and place
        // 31 gives 0.96875.
        const auto aside = [](int place) { return (static_cast<float>(place) + 0.5f) / size * 2 - 1; };
        const float inside = std::clamp(1 - Vector2{aside(i % size), aside(i / size)}.Length(), 0.0f, 1.0f);
        // Full up to about 0.44 of the radius, then fading; squaring below softens the edge. An
        // inside of 0.25 gives 0.45 here and a byte of 51.
        const float opacity = std::min(inside * 1.8f, 1.0f);
        pixels.insert(pixels.end(), {255, 255, 255, static_cast<std::uint8_t>(opacity * opacity * 255)});
    }
    auto dot = std::make_unique<Texture>(size, size, std::move(pixels));
    // Keeps filtering at the border from mixing in the opposite edge.
    dot->wrap = TextureWrap::Clamp;
    return dot;
}

} // namespace

void DescribeTexture(Types& types)
{
    Resources::SetMaker<Texture>("Shapes/Dot", MakeDot);
    types.Add<Texture>("Texture");
    Resources::SetLoader<Texture>({".png", ".jpg"}, [](const std::string& path, const std::string& content) {
        // Just the head is checked here; damage further in shows when the pixels are first needed.
        auto texture = Texture::Open(content);
        if (!texture)
            PlainLog::Error("The picture \"" + path + "\" is broken.");
        return texture;
    });
}

} // namespace Engine
