/*
 * Simulates screens of different sizes and safe areas and checks how the canvas keeps windows
 * clear of the edges. The first test calls the calculation directly, with one configuration and
 * one screen per case. The others start a world with windows and measure their rectangles, also
 * after the screen has changed and with settings that make no sense.
 */
#include "WindowWorld.h"

#include "Engine/Canvas/Canvas.h"
#include "Engine/Display/Display.h"
#include "UI/Canvases/CanvasUtility.h"
#include "UI/Windows/FreeWindow.h"

using namespace Halvern::UI;
using Engine::Display;
using Engine::ScreenInfo;

namespace {

struct SafeAreaTest : testing::Test {
    // The simulated screen is global and would carry over into the next test, also after a failed
    // one.
    ~SafeAreaTest() override { Display::SimulateScreen({}); }
};

// Size in pixels, then the safe area as left, bottom, width and height. Notched keeps 50 free on
// the left and 1200 - 50 - 1130 = 20 on the right; Upright keeps 2400 - 2300 = 100 at the top.
const ScreenInfo Long{2400, 1080, {0, 0, 2400, 1080}};
const ScreenInfo Notched{1200, 540, {50, 0, 1130, 540}};
const ScreenInfo Upright{1080, 2400, {0, 0, 1080, 2300}};

} // namespace

TEST_F(SafeAreaTest, InsetsFollowScreenAndMode)
{
    using enum SafeAreaMode;
    struct Case {
        SafeAreaMode mode;
        ScreenInfo screen;
        std::array<float, 6> expected; // Left, right, top, bottom, and the reference size.
        // 0 sets no limit: Long gets 240 on each side without one and 100 with a limit of 100.
        int limit = 0;
    };
    // Hybrid scales the safe area to the reference size. Notched is 540 high, so the factor is
    // 1080 / 540 = 2: the insets 50 and 20 become 100 and 40, and 1130 becomes 2260. Upright is
    // matched by its width, 1920 / 1080, so the 100 pixels at the top become 177.8.
    const Case cases[] = {
        {CanvasConfiguration, {1280, 720}, {0, 0, 0, 0, 1920, 1080}},
        {CanvasConfiguration, {1024, 768}, {0, 0, 0, 0, 1920, 1080}},
        {CanvasConfiguration, Long, {240, 240, 0, 0, 2400, 1080}},
        {CanvasConfiguration, Long, {100, 100, 0, 0, 2400, 1080}, 100},
        {CanvasConfiguration, {1280, 720, {}, 96, "iPhone10,3"}, {0, 0, 0, 134, 1920, 1214}},
        {ScreenSafeArea, Notched, {50, 20, 0, 0, 1130, 540}},
        {ScreenSafeArea, {800, 600, {}}, {0, 0, 0, 0, 800, 600}},
        {Hybrid, Notched, {100, 40, 0, 0, 2260, 1080}},
        {Hybrid, Long, {0, 0, 0, 0, 2400, 1080}},
        {Hybrid, Upright, {0, 0, 177.8f, 0, 1920, 4088.9f}},
        {Hybrid, {800, 1280, {0, 0, 800, 1280}}, {0, 0, 0, 0, 1920, 3072}},
        {Hybrid, {960, 720, {0, 0, 960, 720}}, {0, 0, 0, 0, 1440, 1080}},
        {Hybrid, {720, 720, {0, 0, 720, 720}}, {0, 0, 0, 0, 1920, 1920}},
        {Disabled, Notched, {0, 0, 0, 0, 1920, 1080}},
    };
    for (const Case& test : cases) {
        UIConfigNode node;
        node.safeAreaMode = test.mode;
        node.maximumCanvasSafeAreaOffset = test.limit;
        Display::SimulateScreen(test.screen);
        const SafeAreaLayout layout = CanvasUtility::CalculateSafeArea(node.mainCanvas, node);
        // Padding is added to the reference size before the scaler uses it, so the sum is what
        // counts.
        const Engine::Vector2 size = layout.referenceResolution + layout.scalerPadding;
        const std::array found{layout.left, layout.right, layout.top, layout.bottom, size.x, size.y};
        for (std::size_t i = 0; i < found.size(); i++)
            EXPECT_NEAR(found[i], test.expected[i], 0.1f) << "case " << &test - cases << ", value " << i;
    }
}

TEST_F(SafeAreaTest, WindowsKeepInsideAndBackgroundsReachOutWhenTheScreenChanges)
{
    WindowWorld world(R"({"safeAreaMode": "Hybrid"})");
    auto& window = world.Add<FreeWindow>("Window", [](FreeWindow& made) {
        Engine::Clone(*Engine::Resources::Load<Engine::SceneObject>("UI/Dimmer"), {.parent = &made.Object()});
    });
    window.ShowWithoutTransition();
    const auto width = [](const Engine::SceneObject& object) {
        return object.GetComponent<Engine::LayoutRect>()->Size().x;
    };
    EXPECT_NEAR(width(window.Object().Child(0)), 1924, 0.1f);

    Display::SimulateScreen(Notched);
    world.RunFrames(1);
    EXPECT_TRUE(Core::UI()->IsShrankToSafeArea());
    EXPECT_NEAR(width(window.Object()), 2260, 0.1f);
    // The window shrinks to the safe area, 2260, but its background spans the whole screen: 2260 +
    // 100 + 40, and 4 more as before the change.
    EXPECT_NEAR(width(window.Object().Child(0)), 2404, 0.1f);
    // Half of 1200: the background is centred on the screen and not on the window, whose middle
    // lies further right.
    EXPECT_NEAR(window.Object().Child(0).Position().x, 600, 0.1f);
}

TEST_F(SafeAreaTest, AReferenceSizeOfNothingIsRepaired)
{
    WindowWorld world(R"({"mainCanvas": {"referenceResolutionHeight": 0}})");
    EXPECT_TRUE(world.HasLogged("no valid reference resolution"));
    // A height of 0 can't be scaled to; the finite scale shows that a usable size took its place.
    EXPECT_EQ(world.Add<FreeWindow>("Window").Canvas()->Scale(), 0.5f);
}

TEST_F(SafeAreaTest, NoNumberOfAPatchTakesTheWindowsOffTheScreen)
{
    Display::SimulateScreen(Notched);
    for (const char* settings : {R"({"mainCanvas": {"referenceResolutionWidth": 1e30}})",
             R"({"mainCanvas": {"matchWidthOrHeight": -1e30}})", R"({"safeAreaProportions": 1e9})"}) {
        WindowWorld world(settings);
        world.TakeProblems();
        auto& window = world.Add<FreeWindow>("Window");
        window.ShowWithoutTransition();
        world.RunFrames(1);
        // The size is in canvas units; times the scale it gives pixels, which can be compared with
        // the screen.
        const float pixels = window.Object().GetComponent<Engine::LayoutRect>()->Size().x * window.Canvas()->Scale();
        // However absurd the number, the window must fill at least 80 percent of the 1200 pixels
        // and lie within 10 percent of their middle.
        EXPECT_GE(pixels, 960) << settings;
        EXPECT_NEAR(window.Object().Position().x, 600, 120) << settings;
    }
}
