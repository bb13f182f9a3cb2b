/*
 * Decides whether a drawn picture still looks like its stored one. ExpectAsStored either writes
 * the picture, when STORE_PICTURES is set, or reads the stored file and asks VisibleDifference,
 * which checks the size, then the share of differing pixels in the whole, then small tiles. On a
 * difference the drawn picture is saved in the evidence folder and the test fails with words on
 * where to look.
 */
#include "StoredPicture.h"

#include <fmt/format.h>
#include <gtest/gtest.h>

#include <algorithm>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <iterator>

using Engine::Texture;

namespace Files = std::filesystem;

namespace {

std::unique_ptr<Texture> ReadPicture(const Files::path& path)
{
    std::ifstream stream(path, std::ios::binary);
    const std::vector<char> content((std::istreambuf_iterator<char>(stream)), {});
    return Texture::Decode({reinterpret_cast<const std::uint8_t*>(content.data()), content.size()});
}

// Would a person call them different? Drivers may round a little differently.
bool DiffersAt(const Texture& a, const Texture& b, int x, int y)
{
    // Applies to each color part alone: a difference of 12 passes, 13 counts. The fourth part,
    // alpha, is not compared.
    constexpr int tolerance = 12;
    const auto pixel = static_cast<std::size_t>(y * a.Width() + x) * 4;
    for (std::size_t part = pixel; part < pixel + 3; part++) {
        if (std::abs(a.Pixels()[part] - b.Pixels()[part]) > tolerance)
            return true;
    }
    return false;
}

double DifferentShare(const Texture& a, const Texture& b, int left, int top, int width, int height)
{
    int different = 0;
    for (int y = top; y < std::min(top + height, a.Height()); y++) {
        for (int x = left; x < std::min(left + width, a.Width()); x++)
            different += DiffersAt(a, b, x, y);
    }
    // Divides by the full area even where the tile reaches past the picture. In a picture 960
    // wide, the tile starting at column 952 has 8 real columns of 16, so its share is at most 0.5.
    return static_cast<double>(different) / (width * height);
}

} // namespace

std::string VisibleDifference(const Texture& a, const Texture& b)
{
    constexpr double allowedInAll = 0.005;
    // Of the 256 pixels in a tile, 52 differing ones are too many; an edge one pixel wide makes
    // 16, or 0.0625.
    constexpr double allowedInTile = 0.2; // An edge that lies one pixel aside stays below it.
    constexpr int tile = 16;
    // Must come first, as DiffersAt uses the width of the first picture to find its place in both.
    if (a.Width() != b.Width() || a.Height() != b.Height())
        return "the size";
    if (const double share = DifferentShare(a, b, 0, 0, a.Width(), a.Height()); share > allowedInAll)
        return fmt::format("{:.1f}% of all pixels", share * 100);
    // The tiles overlap, so that no small thing is cut into four harmless parts.
    for (int y = 0; y < a.Height(); y += tile / 2) {
        for (int x = 0; x < a.Width(); x += tile / 2) {
            if (DifferentShare(a, b, x, y, tile, tile) > allowedInTile)
                return fmt::format("a spot at column {}, row {}", x + tile / 2, y + tile / 2);
        }
    }
    return {};
}

void ExpectAsStored(const Texture& picture, const std::string& name)
{
    const Files::path file = Files::path(PICTURE_FOLDER) / (name + ".png");
    // Being set is enough, whatever the value.
    if (std::getenv("STORE_PICTURES")) {
        EXPECT_TRUE(picture.Save(file));
        return;
    }
    const auto stored = ReadPicture(file);
    ASSERT_TRUE(stored) << name;
    const std::string difference = VisibleDifference(picture, *stored);
    if (difference.empty())
        return;
    // The folder part of the name is dropped: Fight/Aim is saved as Aim.png.
    const Files::path seen = Files::path(EVIDENCE_FOLDER) / file.filename();
    ADD_FAILURE() << name << " differs from its stored picture in " << difference << ". "
                  << (picture.Save(seen) ? "Look at " : "It could not be saved as ") << seen << ".";
}
