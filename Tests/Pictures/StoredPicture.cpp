#include "StoredPicture.h"

#include <gtest/gtest.h>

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

// Share of the pixels that a person would call different. Drivers may round a little differently.
double Difference(const Texture& a, const Texture& b)
{
    if (a.Width() != b.Width() || a.Height() != b.Height())
        return 1;
    int different = 0;
    for (std::size_t i = 0; i < a.Pixels().size(); i += 4) {
        int largest = 0;
        for (std::size_t part = i; part < i + 3; part++)
            largest = std::max(largest, std::abs(a.Pixels()[part] - b.Pixels()[part]));
        different += largest > 12;
    }
    return static_cast<double>(different) / (a.Width() * a.Height());
}

} // namespace

void ExpectAsStored(const Texture& picture, const std::string& name)
{
    const Files::path file = Files::path(PICTURE_FOLDER) / (name + ".png");
    if (std::getenv("STORE_PICTURES")) {
        EXPECT_TRUE(picture.Save(file));
        return;
    }
    const auto stored = ReadPicture(file);
    ASSERT_TRUE(stored) << name;
    const double difference = Difference(picture, *stored);
    const std::string seen = Files::temp_directory_path() / (name + ".png");
    EXPECT_TRUE(difference < 0.005 || !picture.Save(seen))
        << difference * 100 << "% of " << name << " differ from its stored picture. Look at " << seen << ".";
}
