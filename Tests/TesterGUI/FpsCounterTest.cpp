/*
 * Checks the frame time display from its ring buffer through the drawn graph to the running
 * service. The first tests feed the buffer and the displayer by hand; the later ones start the
 * console and let real frames fill them.
 */
#include "ConsoleWorld.h"
#include "TesterGUI/FrameTime/FpsCounterService.h"

using namespace Halvern::TesterGUI;

TEST(Buffer, ReadsTheOldestFirst)
{
    Buffer<int> buffer(3);
    buffer.Add(1);
    EXPECT_EQ(buffer[0], 1);
    // An unfilled place reads as 0. The three items that follow push out the 1, so index 0 moves
    // on to 2, and -1 counts from the end and gives the newest, 4.
    EXPECT_EQ(buffer[1], 0);
    for (const int item : {2, 3, 4})
        buffer.Add(item);
    EXPECT_EQ(buffer[0], 2);
    EXPECT_EQ(buffer[2], 4);
    EXPECT_EQ(buffer[-1], 4);
    EXPECT_EQ(buffer.Count(), 3);
}

TEST(FpsGraphDisplayer, DrawsABarForEachFrame)
{
    TestWorld world;
    world.RunFrames(10);
    FPSCounterSettings settings;
    settings.opacity = 1;
    struct Case {
        float seconds;
        int rows;
    };
    // Frame times with the height of their bars. Longer frames give higher bars, and 0.2 s fills
    // all 40 rows of the graph.
    constexpr Case cases[] = {
        {0, 0}, {0.005f, 1}, {1 / 90.0f, 3}, {1 / 60.0f, 6}, {1 / 30.0f, 12}, {0.1f, 39}, {0.2f, 40}};
    FrameTimeBuffer buffer(240);
    for (const Case& each : cases)
        buffer.Add(each.seconds);
    buffer.Add(FpsGraphDisplayer::SpecialMarkerValue);
    FpsGraphDisplayer displayer(settings, buffer);
    displayer.RedrawTexture();
    const auto rowsOf = [&](int x, const Color32& color) {
        int rows = 0;
        for (int y = 0; y < 40; y++) {
            // The picture has 240 columns of 4 bytes a pixel, one column for each sample. Column 1
            // in row 2 begins at (2 * 240 + 1) * 4 = 1924.
            const std::uint8_t* pixel = &displayer.Graph().Pixels()[static_cast<std::size_t>(y * 240 + x) * 4];
            rows += Color32{pixel[0], pixel[1], pixel[2], pixel[3]} == color;
        }
        return rows;
    };
    int x = 0;
    for (const Case& each : cases)
        EXPECT_EQ(rowsOf(x++, settings.plotColor), each.rows) << each.seconds;
    // After the seven cases x is 7, the column of the marker that was added last.
    EXPECT_EQ(rowsOf(x, settings.markerColor), 39);
    // The longest frame, 0.2 s, gives 5 FPS and the shortest, 0.005 s, gives 200. Neither the
    // sample of 0 nor the marker counts, though both are in the buffer.
    EXPECT_EQ(displayer.Stats()[0], "Low: 200ms/5 FPS High: 5ms/200 FPS");
}

TEST(FpsCounterService, MeasuresInTheBackgroundAndShowsOnRequest)
{
    ConsoleWorld world;
    auto& counter = *Core::GetService<FpsCounterService>();
    world.SetFrameSeconds(1 / 50.0);
    world.RunFrames(20);
    // The samples arrive although the counter has not been shown yet.
    EXPECT_NEAR(counter.Samples().LastAddedValue(), 0.02f, 1e-5f);
    world.Service().ShowFPSCounter();
    world.RunFrames(10);
    EXPECT_EQ(counter.Displayer().Stats()[0], "Low: 20ms/50 FPS High: 20ms/50 FPS");
    EXPECT_FLOAT_EQ(counter.Displayer().Place().yStart, 0.86f);
    world.Service().SetFPSPosition({0.1f, 0.2f, 0.3f, 0.4f});
    // The third number is the width as a share of the screen, not in pixels.
    EXPECT_FLOAT_EQ(counter.Displayer().CurrentRect().width, Engine::Display::Screen().width * 0.3f);
    world.Open();
    world.OpenPage("FPS Counter");
    world.Press("Hide Fps Counter");
    EXPECT_FALSE(counter.IsVisible());
    // Once hidden, the counter cannot be hidden again, so the page disables the button.
    EXPECT_FALSE(world.Get<Button>("Hide Fps Counter").isEnabled);
}

TEST(FpsCounterService, HoldsItsPictureInASensibleSize)
{
    // A negative and a huge size both have to be brought into range. Taken as it is, 70000 by
    // 70000 pixels of 4 bytes would need 19.6 billion bytes; the limit checked below is 4 << 20,
    // or 4194304.
    for (const int size : {-1, 70000}) {
        const std::string number = std::to_string(size);
        ConsoleWorld world(
            R"({"fpsCounterSettings":{"sampleCount":)" + number + R"(,"textureHeight":)" + number + "}}");
        auto& counter = *Core::GetService<FpsCounterService>();
        counter.Show();
        world.RunFrames(10);
        EXPECT_GE(counter.Displayer().Graph().Height(), 4);
        EXPECT_LE(counter.Displayer().Graph().Pixels().size(), 4u << 20);
    }
}
