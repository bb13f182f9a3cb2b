/*
 * Checks that a text keeps its font unless a character is missing, which gives the default font
 * and a log entry.
 */
#include "Core/Text/FontUtility.h"
#include "TestSupport/TestWorld.h"

#include <gtest/gtest.h>

using namespace Halvern::Utility;

TEST(FontUtility, FallsBackWhenACharacterIsMissing)
{
    TestWorld world;
    Engine::Font& latin = *Engine::Resources::Load<Engine::Font>("Fonts/Nunito");
    Engine::Font& arabic = *Engine::Resources::Load<Engine::Font>("Fonts/NotoSansArabic");
    FontUtility::SetDefaultFont(&arabic);
    for (const char* text : {"", "Straße", "a\tb\u00A0c", "\U0001F600", "Hi م\u200F 中\u202F"})
        EXPECT_EQ(FontUtility::ValidateText(latin, text), &latin) << text;
    EXPECT_TRUE(world.log.empty());
    EXPECT_EQ(FontUtility::ValidateText(latin, "Hi ☃"), &arabic);
    // 9731 is the code point U+2603 in decimal.
    EXPECT_EQ(world.TakeLog().back(), "Unsupported character ☃ (9731) in text \"Hi ☃\"");
    // The default outlives this test, so it is reset; null brings back the engine's own.
    FontUtility::SetDefaultFont(nullptr);
    EXPECT_EQ(FontUtility::DefaultFont(), Engine::Font::Default());
}
