#include "Engine/Render/Texture.h"
#include "TestSupport/TestFolders.h"
#include "TestSupport/TestWorld.h"

#include <gtest/gtest.h>

using Engine::Texture;

TEST(Texture, AFileWithAnAbsurdSideIsNotDecoded)
{
    TestWorld world;
    TestFolders folders;
    const auto decodes = [&](int width, int height) {
        const auto file = folders.root / "Strip.png";
        EXPECT_TRUE(
            Texture(width, height, std::vector<std::uint8_t>(static_cast<std::size_t>(width * height) * 4)).Save(file));
        const std::string content = TestFolders::Read(file);
        return Texture::Decode({reinterpret_cast<const std::uint8_t*>(content.data()), content.size()}) != nullptr;
    };
    EXPECT_TRUE(decodes(8192, 1));
    EXPECT_FALSE(decodes(8193, 1));
    EXPECT_FALSE(decodes(1, 8193));
}
