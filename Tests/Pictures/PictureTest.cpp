/*
 * Checks what the engine draws, partly against stored pictures and partly by reading single pixels
 * or comparing two pictures of one scene. Most tests make an application that draws, then a
 * TestWorld, run it for a while and call TakePicture; the application comes first so that it
 * outlives the world. The stored pictures themselves decide which sample scenes are run. The last
 * test leaves the application out to see how saving fails.
 */
#include "Engine/Canvas/Picture.h"
#include "Engine/Application/Application.h"
#include "Engine/Canvas/Canvas.h"
#include "Engine/Canvas/Layout/LayoutRect.h"
#include "Engine/Names.h"
#include "Engine/Render/Camera.h"
#include "Engine/Render/Overlay.h"
#include "Engine/Render/ParticleEmitter.h"
#include "Engine/Render/Screenshot.h"
#include "StoredPicture.h"
#include "TestSupport/TestWorld.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <numeric>

using namespace std::chrono_literals;
using Engine::Texture;

namespace Files = std::filesystem;

// The libraries behind OpenGL keep some memory to the end.
extern "C" const char* __asan_default_options()
{
    return "detect_leaks=0";
}

namespace {

const Engine::ApplicationOptions hidden{.isHeadless = true, .drawsHeadless = true};

Color PixelOf(const Texture& picture, int x, int y)
{
    const auto part = [&](std::size_t number) {
        // Pixels lie row by row with four bytes each: in a picture 960 wide, x 2 and y 1 begin at
        // byte (960 + 2) * 4 = 3848. The division brings a byte into the range from 0 to 1.
        return picture.Pixels()[static_cast<std::size_t>(y * picture.Width() + x) * 4 + number] / 255.0f;
    };
    return {part(0), part(1), part(2), part(3)};
}

} // namespace

// Every picture in this folder belongs to the sample scene of its name, three seconds after its start. After a change
// that is meant, run this with STORE_PICTURES=1, look at the pictures, and commit them.
TEST(Picture, SampleScenesLookAsStored)
{
    for (const auto& file : Files::directory_iterator(PICTURE_FOLDER)) {
        const std::string name = file.path().stem();
        // This also passes over the folders of other tests, such as Fight, as the walk does not go
        // into them.
        if (file.path().extension() != ".png")
            continue;
        const Engine::Application application(hidden);
        TestWorld world("Samples/" + name);
        world.Run(3s);
        const auto picture = Engine::TakePicture();
        ASSERT_TRUE(picture);
        // A sample scene has to run without logging anything, however right its picture is.
        EXPECT_EQ(world.log, std::vector<std::string>()) << name;
        ExpectAsStored(*picture, name);
    }
}

TEST(Picture, IsTheSameInAWindowAndWithoutOne)
{
    std::vector<std::uint8_t> pixels[2];
    for (const bool isHeadless : {false, true}) {
        const Engine::Application application({.isHeadless = isHeadless, .drawsHeadless = true});
        TestWorld world("Samples/Picture");
        world.Run(0.1s);
        const auto picture = Engine::TakePicture();
        ASSERT_TRUE(picture);
        // The flag serves as the index: the run in a window fills 0, the one without fills 1.
        pixels[isHeadless] = picture->Pixels();
    }
    EXPECT_EQ(pixels[0], pixels[1]);
}

TEST(Picture, OverlaysLieOverTheSceneForOneFrame)
{
    const Engine::Application application(hidden);
    TestWorld world;
    auto& camera = SceneObject::Create("Camera");
    camera.AddComponent<Engine::Camera>();
    const auto square = [](Vector2 corner, float size, std::uint32_t color) {
        Engine::OverlayList list;
        for (const Vector2 place : {Vector2{0, 0}, {0, 1}, {1, 1}, {1, 0}})
            list.vertices.push_back({corner + place * size, {}, color});
        // Two triangles, 0 1 2 and 0 2 3, make the square; the batch below takes in all six
        // indices.
        list.indices = {0, 1, 2, 0, 2, 3};
        list.batches.push_back({nullptr, {}, 0, 6});
        return list;
    };
    const auto isRed = [](const Color& color) { return color.r > 0.9f && color.g < 0.1f; };

    // As an overlay lasts for one frame, it is drawn anew whenever the world lays out, until the
    // subscription ends.
    Subscription layout = Engine::World::Current().LayingOut.Subscribe([&] {
        Engine::OverlayList clipped = square({100, 100}, 100, 0xFF0000FF);
        // The square spans columns 100 to 199 and the clip leaves 100 to 149 of them, so column
        // 101 is red and column 160 is not.
        clipped.batches[0].clip = {100, 100, 50, 100};
        Engine::DrawOverlay(clipped);
    });
    world.RunFrames(2);
    const auto picture = Engine::TakePicture();
    ASSERT_TRUE(picture);
    EXPECT_EQ(world.log, std::vector<std::string>());
    // Overlays count rows from the opposite end to the picture, so overlay row 101 is read at
    // bottom - 101.
    const int bottom = picture->Height() - 1;
    EXPECT_TRUE(isRed(PixelOf(*picture, 101, bottom - 101)));
    EXPECT_FALSE(isRed(PixelOf(*picture, 160, bottom - 101)));

    layout.End();
    world.RunFrames(1);
    EXPECT_FALSE(isRed(PixelOf(*Engine::TakePicture(), 101, bottom - 101)));
}

TEST(Picture, ShowsParticlesOnlyOnTheLayersOfItsCamera)
{
    const Engine::Application application(hidden);
    TestWorld world;
    auto& camera = SceneObject::Create("Camera").AddComponent<Engine::Camera>();
    const auto middle = [] {
        const auto picture = Engine::TakePicture();
        return PixelOf(*picture, picture->Width() / 2, picture->Height() / 2);
    };
    // With no layers the camera gives the bare background, which the later pictures are measured
    // against.
    camera.layers = Engine::LayerMask();
    world.RunFrames(1);
    const Color empty = middle();

    auto& object = SceneObject::Create("Smoke");
    object.SetPosition({0, 0, 2});
    auto& emitter = object.AddComponent<Engine::ParticleEmitter>();
    emitter.startColor = emitter.endColor = {1, 0, 0, 1};
    emitter.burst = 50;
    emitter.Play();
    world.RunFrames(2);
    EXPECT_EQ(middle(), empty);
    // No frame is run after this change: the next picture already goes by the new layers, and the
    // particles are the same ones as before.
    camera.layers = Engine::LayerMask::Everything();
    EXPECT_NE(middle(), empty);
}

TEST(Picture, KeepsItsSizeAtEveryRenderScale)
{
    const Engine::Application application(hidden);
    TestWorld world("Samples/Picture");
    const auto whole = Engine::TakePicture();
    // Only the drawing gets coarser: the picture must keep its width while its pixels change.
    Engine::SetRenderScale(0.5f);
    const auto coarse = Engine::TakePicture();
    ASSERT_TRUE(whole && coarse);
    EXPECT_EQ(coarse->Width(), whole->Width());
    EXPECT_NE(coarse->Pixels(), whole->Pixels());
    // The sky stays where it was.
    EXPECT_NEAR(PixelOf(*coarse, 600, 5).b, PixelOf(*whole, 600, 5).b, 0.02f);
}

TEST(Picture, AnEnlargedTextureKeepsItsEdgesAndShowsChangedRows)
{
    const Engine::Application application(hidden);
    TestWorld world;
    constexpr int Side = 64;
    const std::vector<std::uint8_t> white(Side * 8 * 4, 255);
    std::vector<std::uint8_t> red;
    for (int i = 0; i < Side * Side; i++)
        red.insert(red.end(), {255, 0, 0, 255});
    Texture texture(Side, Side, red);
    auto& object =
        SceneObject::Create("Picture", &SceneObject::Create("Canvas").AddComponent<Engine::Canvas>().Object());
    object.AddComponent<Engine::LayoutRect>().Fill();
    object.AddComponent<Engine::Picture>().texture = texture;
    world.RunFrames(1);
    // Draws the texture once as it is, so that the change below has to reach a texture already in
    // use.
    Engine::TakePicture();

    // Rows 56 to 63 of 64 turn white. The picture's first row must stay pure red and its last row
    // must be pure white, so neither outer edge may mix in the color of the opposite one.
    texture.SetPixels(0, Side - 8, Side, 8, white);
    world.RunFrames(1);
    const auto picture = Engine::TakePicture();
    EXPECT_EQ(PixelOf(*picture, 100, 0), (Color{1, 0, 0, 1}));
    EXPECT_EQ(PixelOf(*picture, 100, picture->Height() - 1), Color());
}

TEST(Picture, ShadowsFollowTheirSettings)
{
    const Engine::Application application(hidden);
    TestWorld world("Samples/Picture");
    const auto fine = Engine::TakePicture();
    Engine::SetShadowMapSize(256);
    const auto coarse = Engine::TakePicture();
    Engine::SetShadowDistance(0);
    const auto none = Engine::TakePicture();
    // The sum of all bytes serves as a measure of brightness: a scene without shadows must come
    // out higher than one with them. Starting from 0L makes the sum a long.
    const auto light = [](const Texture& picture) {
        return std::accumulate(picture.Pixels().begin(), picture.Pixels().end(), 0L);
    };
    EXPECT_TRUE(coarse->Pixels() != fine->Pixels());
    EXPECT_GT(light(*none), light(*coarse));
}

TEST(Picture, NeedsAWindow)
{
    // There is no application here, so saving has to return false and log the reason instead of
    // writing a picture.
    TestWorld world("Samples/Picture");
    world.RunFrames(1);
    EXPECT_FALSE(Engine::SavePicture("Picture.png"));
    EXPECT_TRUE(world.HasLogged("nothing is drawn without a window"));
}
