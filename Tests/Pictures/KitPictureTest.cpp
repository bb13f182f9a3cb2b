/*
 * Launches Samples/Frames on a screen of 960 by 540, lets it settle and compares the drawn picture
 * with the stored Screens/Kit.
 */
#include "Engine/Application/Application.h"
#include "Engine/Render/Screenshot.h"
#include "ScreenWorld.h"
#include "StoredPicture.h"

#include <gtest/gtest.h>

TEST(Picture, TheKitLooksAsStored)
{
    const Engine::Application application({.isHeadless = true, .drawsHeadless = true});
    ScreenWorld world;
    world.SetScreen(960, 540);
    world.Launch("Samples/Frames");
    world.Settle();
    const auto picture = Engine::TakePicture();
    ASSERT_TRUE(picture);
    ExpectAsStored(*picture, "Screens/Kit");
}
