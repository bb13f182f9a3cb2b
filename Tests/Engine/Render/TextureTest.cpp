/*
 * Checks how textures are opened, decoded, dropped and decoded again, and which files are refused.
 * PictureFile writes a plain picture through Texture itself and returns the file's bytes, which
 * the tests pass on whole, cut short or with chunks inserted; other files are encoded with
 * TurboJPEG or written out as bytes. Refusal shows as a null texture, while damage found later
 * shows in the pixels and the log.
 */
#include "Engine/Render/Texture.h"
#include "TestSupport/TestFolders.h"
#include "TestSupport/TestWorld.h"

#include <gtest/gtest.h>
#include <sys/resource.h>
#include <turbojpeg.h>

using Engine::Texture;

namespace {

std::string PictureFile(const TestFolders& folders, int width, int height, std::uint8_t value)
{
    const auto file = folders.root / "Picture.png";
    // Four bytes for each pixel, all with the same value, the opacity included.
    const std::vector<std::uint8_t> pixels(static_cast<std::size_t>(width * height) * 4, value);
    EXPECT_TRUE(Texture(width, height, pixels).Save(file));
    return TestFolders::Read(file);
}

} // namespace

TEST(Texture, AFileWithAnAbsurdSideIsNotDecoded)
{
    TestWorld world;
    TestFolders folders;
    const auto decodes = [&](int width, int height) {
        const std::string content = PictureFile(folders, width, height, 0);
        return Texture::Decode({reinterpret_cast<const std::uint8_t*>(content.data()), content.size()}) != nullptr;
    };
    // 8192 is the longest side that is accepted; one more is refused in either direction.
    EXPECT_TRUE(decodes(8192, 1));
    EXPECT_FALSE(decodes(8193, 1));
    EXPECT_FALSE(decodes(1, 8193));
}

TEST(Texture, ASmallFileFillsNoMemory)
{
    TestWorld world;
    const TestFolders folders;
    // A PNG begins with 8 bytes of signature and a header chunk of 25, so a chunk inserted here
    // comes right after the header.
    constexpr std::size_t headEnd = 33;
    // The length is given because the text contains zero bytes, which would otherwise end it.
    constexpr std::string_view packedText("\0\0\0\3zTXtk\0\0CRC.", 15);
    // The chunk announces about 2 GB, of which almost nothing follows; its length must not be
    // taken as a size to allocate.
    constexpr std::string_view longText("\x7F\xFF\xFF\xFFtEXtk\0", 10);
    const auto peak = [] {
        rusage usage{};
        getrusage(RUSAGE_SELF, &usage);
        // This is the highest use of the process so far and does not fall again, so memory that
        // was freed in between still counts.
        return usage.ru_maxrss; // Kilobytes.
    };
    const auto before = peak();
    // A few text chunks are fine; a hundred of them, or one with an impossible length, make the
    // file refused.
    for (const auto& [text, count, isSound] :
        {std::tuple(packedText, 3, true), {packedText, 100, false}, {longText, 1, false}}) {
        std::string file = PictureFile(folders, 1, 1, 0);
        for (int i = 0; i < count; i++)
            file.insert(headEnd, text);
        EXPECT_EQ(Texture::Open(file) != nullptr, isSound) << count;
    }
    EXPECT_LT(peak() - before, 100'000);
}

TEST(Texture, AProgressiveFileThatIsCutShortIsSeenOrRefused)
{
    TestWorld world;
    constexpr int side = 16;
    std::vector<std::uint8_t> pixels(side * side * 4);
    // Squares that wrap at 256 give an uneven picture, so the encoder has some detail to store.
    for (std::size_t i = 0; i < pixels.size(); i++)
        pixels[i] = static_cast<std::uint8_t>(i * i);
    // The handle is a plain void pointer, so the deleter has to be named.
    const std::unique_ptr<void, decltype(&tjDestroy)> encoder(tjInitCompress(), tjDestroy);
    // Left null for the encoder to allocate, which is why tjFree releases it.
    std::uint8_t* file = nullptr;
    unsigned long size = 0;
    ASSERT_EQ(tjCompress2(encoder.get(), pixels.data(), side, 0, side, TJPF_RGBA, &file, &size, TJSAMP_444, 90,
                  TJFLAG_PROGRESSIVE),
        0);
    int seen = 0;
    // Tries each length from nothing to the whole file. Either outcome is allowed, but a texture
    // that is returned must be filled and opaque to its last pixel.
    for (std::size_t length = 0; length <= size; length++) {
        if (const auto texture = Texture::Decode({file, length})) {
            seen++;
            EXPECT_EQ(texture->Pixels().back(), 255) << length;
        }
    }
    tjFree(file);
    // Without this, refusing all lengths would pass too.
    EXPECT_GT(seen, 0);
}

TEST(Texture, RareFilesComeOutInTheirColours)
{
    TestWorld world;
    const auto colorOf = [](std::span<const std::uint8_t> file) {
        const auto texture = Texture::Decode(file);
        return texture ? texture->Pixels() : std::vector<std::uint8_t>();
    };
    // One grey pixel in 16 bits, 0x4040, without a word on its gamma.
    constexpr std::string_view deep(
        "\x89PNG\r\n\x1A\n\0\0\0\rIHDR\0\0\0\1\0\0\0\1\x10\0\0\0\0\x6A\xEE\x47\x16"
        "\0\0\0\x0BIDAT\x08\xD7\x63\x70\x70\0\0\0\xC3\0\x81\x47\xA7\x2C\x42\0\0\0\0IEND\xAE\x42\x60\x82",
        68);
    // 0x40 is 64: the value must come out as it is, with no gamma curve applied.
    EXPECT_EQ(colorOf({reinterpret_cast<const std::uint8_t*>(deep.data()), deep.size()}),
        (std::vector<std::uint8_t>{64, 64, 64, 255}));

    const std::unique_ptr<void, decltype(&tjDestroy)> encoder(tjInitCompress(), tjDestroy);
    constexpr std::uint8_t inks[] = {255, 128, 0, 128}; // Half black.
    std::uint8_t* forPrint = nullptr;
    unsigned long size = 0;
    ASSERT_EQ(tjCompress2(encoder.get(), inks, 1, 0, 1, TJPF_CMYK, &forPrint, &size, TJSAMP_444, 100, 0), 0);
    const auto mixed = colorOf({forPrint, size});
    // The pixels were copied by colorOf, so the file can go before they are checked.
    tjFree(forPrint);
    ASSERT_EQ(mixed.size(), 4u);
    // Each ink is scaled by the black: 255, 128 and 0 times 128 / 255 make 128, 64 and 0. The
    // margin of 3 allows for JPEG's losses.
    for (const auto& [channel, expected] : {std::pair(0, 128), {1, 64}, {2, 0}, {3, 255}})
        EXPECT_NEAR(mixed[std::size_t(channel)], expected, 3) << channel;
}

TEST(Texture, AFileIsDecodedWheneverItsPixelsAreWanted)
{
    TestWorld world;
    const TestFolders folders;
    const std::string file = PictureFile(folders, 3, 2, 200);
    const std::vector<std::uint8_t> expected(3 * 2 * 4, 200);
    for (const bool isAhead : {false, true}) {
        const auto texture = Texture::Open(file);
        ASSERT_TRUE(texture);
        EXPECT_EQ(texture->Width(), 3);
        // Both rows count as changed, even before the pixels have been asked for.
        EXPECT_EQ(texture->RowsChangedSince(0), std::pair(0, 2));
        if (isAhead)
            texture->DecodeAhead();
        const auto& pixels = texture->Pixels();
        EXPECT_EQ(pixels, expected);
        texture->ForgetPixels();
        // The reference still leads to the texture's own vector, which shows that the memory was
        // given back and not merely marked as empty.
        EXPECT_EQ(pixels.capacity(), 0u);
        EXPECT_EQ(texture->Pixels(), expected);

        // What has been drawn into it is in no file.
        texture->ForgetPixels();
        const std::vector<std::uint8_t> dot(4, 50);
        // The pixels have just been dropped, so the file must be decoded before the dot goes in;
        // the neighbour's 200 below proves it.
        texture->SetPixels(0, 0, 1, 1, dot);
        // From here on the file alone could not restore the picture, so this call has to keep the
        // pixels.
        texture->ForgetPixels();
        EXPECT_EQ(texture->Pixels()[0], 50);
        EXPECT_EQ(texture->Pixels()[4], 200);
    }

    EXPECT_FALSE(Texture::Open("no picture"));
    EXPECT_FALSE(Texture::Open("P5 500 500 65535\n")) << "Neither PNG nor JPEG.";
    // The header is whole, so opening succeeds. The damage shows only on decoding, which gives
    // white pixels and a single logged problem.
    const auto brokenOff = Texture::Open(file.substr(0, file.size() - 20));
    ASSERT_TRUE(brokenOff);
    EXPECT_EQ(brokenOff->Pixels(), std::vector<std::uint8_t>(3 * 2 * 4, 255));
    EXPECT_EQ(world.TakeProblems().size(), 1u);
}
