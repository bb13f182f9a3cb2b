/*
 * Paints a gray block on black and checks which sizes and strengths VisibleDifference reports.
 */
#include "StoredPicture.h"

#include <gtest/gtest.h>

TEST(StoredPicture, OneMissingFigureCountsButRoundingAndEdgesDoNot)
{
    struct Case {
        int width;
        int height;
        std::uint8_t brightness;
        bool isSeen;
    };
    const std::vector<std::uint8_t> black(960 * 540 * 4);
    // The first block puts 84 of 256 pixels, 33%, into one tile. The second stays within the color
    // tolerance, and the line fills 16 of 256.
    for (const auto& [width, height, brightness, isSeen] :
        {Case{6, 14, 90, true}, {900, 500, 5, false}, {900, 1, 90, false}}) {
        Engine::Texture changed(960, 540, black);
        changed.SetPixels(13, 25, width, height, std::vector(static_cast<std::size_t>(width * height * 4), brightness));
        EXPECT_EQ(!VisibleDifference(changed, Engine::Texture(960, 540, black)).empty(), isSeen) << width;
    }
}
