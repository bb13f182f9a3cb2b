/*
 * Turns a buffer of frame times into a bar graph with two lines of text. RedrawTexture works at a
 * limited rate: it updates the stats, rebuilds the background if that was cleared, and paints one
 * column per sample. Draw only puts the finished texture and text on the screen. The place is kept
 * as shares of the screen, so it follows a change of resolution.
 */
#include "TesterGUI/FrameTime/FpsGraphDisplayer.h"

#include "Engine/Base/Clock.h"
#include "Engine/Display/Display.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>

namespace Halvern::TesterGUI {
namespace {

constexpr float MaxFrameTime = 0.1f;      // Seconds that fill the height,
constexpr float MinFrameTime = 1 / 90.0f; // and that stand at its foot.
constexpr float AverageWeight = 0.1f;     // Of the newest frame.

// Rounds up to whole milliseconds: 0.0162 seconds become 17. Zero stands for no measurement.
std::string Ms(float seconds)
{
    return seconds == 0 ? "NaN" : fmt::format("{}ms", std::ceil(seconds * 1000));
}

// Rounds to one decimal by way of tenths: 0.0167 seconds give 598.8 tenths, then 599, then 59.9.
std::string Fps(float seconds)
{
    return seconds == 0 ? "NaN" : fmt::format("{} FPS", std::nearbyint(10 / seconds) / 10);
}

} // namespace

FpsGraphDisplayer::FpsGraphDisplayer(FPSCounterSettings& settings, const FrameTimeBuffer& buffer)
    : settings(settings)
    , buffer(buffer)
{
    texture.filter = Engine::TextureFilter::Nearest;
    texture.wrap = Engine::TextureWrap::Clamp;
    texture.hasSmallerCopies = false;
    SetRect(settings.initialRectNormalized, true);
}

// Pixels are divided by the screen size. On a screen 1000 wide, x 100 with width 200 becomes
// xStart 0.1 and xEnd 0.3.
void FpsGraphDisplayer::SetRect(const Engine::Rect& rect, bool normalized)
{
    const Engine::ScreenInfo& screen = Engine::Display::Screen();
    const float width = normalized ? 1 : static_cast<float>(screen.width);
    const float height = normalized ? 1 : static_cast<float>(screen.height);
    corners = {rect.x / width, (rect.x + rect.width) / width, rect.y / height, (rect.y + rect.height) / height};
}

Engine::Rect FpsGraphDisplayer::CurrentRect() const
{
    const Engine::ScreenInfo& screen = Engine::Display::Screen();
    const auto width = static_cast<float>(screen.width);
    const auto height = static_cast<float>(screen.height);
    // The sliders can put the start beyond the end; sorting the two keeps width and height from
    // going negative.
    const auto [left, right] = std::minmax(corners.xStart, corners.xEnd);
    const auto [top, bottom] = std::minmax(corners.yStart, corners.yEnd);
    return {left * width, top * height, (right - left) * width, (bottom - top) * height};
}

void FpsGraphDisplayer::SetOpacity(float value)
{
    settings.opacity = value;
    // The background holds faded colours, so it is emptied here and made again at the next redraw.
    background.clear();
}

Color32 FpsGraphDisplayer::Faded(Color32 color) const
{
    color.a = static_cast<std::uint8_t>(static_cast<float>(color.a) * std::clamp(settings.opacity, 0.0f, 1.0f));
    return color;
}

// Lays out, in this order, the plain colour, about sixteen upright stripes, a grey column near the
// right edge and two level guides. Later ones paint over earlier ones. With a height of 100 the
// guides lie in rows 30 and 60, counted from the foot.
void FpsGraphDisplayer::PrepareBackground()
{
    const int width = buffer.Length();
    const int height = std::clamp(settings.textureHeight, 4, 512);
    background.assign(static_cast<std::size_t>(width * height), Faded(settings.bgColor));
    const auto at = [&](int x, int row) -> Color32& { return background[static_cast<std::size_t>(row * width + x)]; };
    for (int row = 0; row < height; row++) {
        // The step is at least 1, since a width below 16 would give 0 and an endless loop.
        for (int x = 0; x < width; x += std::max(width / 16, 1))
            at(x, row) = Faded(settings.bgColorAlt);
        at(std::max(width - 2, 0), row) = {128, 128, 128, 128};
    }
    for (const float share : {0.3f, 0.6f}) {
        for (int x = 0; x < width; x++)
            at(x, static_cast<int>(static_cast<float>(height) * share)) = Faded(settings.guidesColor);
    }
}

void FpsGraphDisplayer::RedrawTexture()
{
    const double now = Engine::Clock::RealTime();
    if (now - lastRefresh < settings.textureRefreshInterval)
        return;
    lastRefresh = now;
    UpdateStats();
    if (background.empty())
        PrepareBackground();

    const int width = buffer.Length();
    // Taken from the background itself, so both fit together even if the height in the settings
    // has changed since.
    const int height = static_cast<int>(background.size()) / width;
    const float rowsPerSecond = static_cast<float>(height) / MaxFrameTime;
    const Color32 plotColor = Faded(settings.plotColor);
    const Color32 markerColor = Faded(settings.markerColor);
    std::vector<std::uint8_t> pixels(background.size() * 4);
    for (int x = 0; x < width; x++) {
        const float sample = buffer[x];
        const bool isMarker = sample == SpecialMarkerValue;
        int top = height - 2; // The highest row of the bar.
        if (!isMarker) {
            // With 100 rows there are 1000 rows to the second. A frame of 0.0167 seconds lies
            // 0.0056 above the foot, which is 5.6 rows, rounded up to 6, so bar is 7 and top 8. A
            // sample of 0 gives a negative top and leaves the column empty; a very long frame is
            // cut to the full height.
            const int bar = static_cast<int>(std::ceil((sample - MinFrameTime) * rowsPerSecond)) + 1;
            top = (bar > height - 3 ? height - 2 : bar) + 1;
        }
        for (int row = 0; row < height; row++) {
            const Color32 color = row > top ? background[static_cast<std::size_t>(row * width + x)]
                : isMarker                  ? markerColor
                                            : plotColor;
            // Rows are counted from the foot, but the pixels are stored with the highest row
            // first, so the row is turned round here.
            std::uint8_t* pixel = &pixels[static_cast<std::size_t>((height - 1 - row) * width + x) * 4];
            pixel[0] = color.r;
            pixel[1] = color.g;
            pixel[2] = color.b;
            pixel[3] = color.a;
        }
    }
    texture.SetPixels(width, height, std::move(pixels));
}

void FpsGraphDisplayer::UpdateStats()
{
    const float newest = buffer.LastAddedValue();
    // Starts the average at the first sample, so that it need not climb from zero. Later an
    // average of 0.020 and a newest time of 0.030 give 0.021.
    if (averageTime == 0)
        averageTime = newest;
    averageTime = newest * AverageWeight + averageTime * (1 - AverageWeight);
    float lowest = 0;
    float highest = 0;
    for (int i = 0; i < buffer.Length(); i++) {
        const float sample = buffer[i];
        if (sample <= 0)
            continue;
        // Zero means that none has been found yet, which is why empty samples are skipped above.
        lowest = lowest == 0 ? sample : std::min(lowest, sample);
        highest = std::max(highest, sample);
    }
    // Low and High refer to the frame rate, so Low shows the longest time. Samples of 10 and 40 ms
    // give 25 FPS as Low and 100 FPS as High.
    stats[0] = "Low: " + Ms(highest) + "/" + Fps(highest) + " High: " + Ms(lowest) + "/" + Fps(lowest);
    stats[1] = "Current average  " + Fps(averageTime) + " last time " + Ms(newest) + " ";
}

void FpsGraphDisplayer::Draw(Brush& brush)
{
    const Engine::Rect area = CurrentRect();
    // Nothing to show before the first redraw has filled the texture.
    if (texture.Width() > 0)
        brush.Picture(area, texture, {1, 1, 1, 1});
    Engine::TextLook look;
    look.fontSize = static_cast<float>(std::clamp(settings.fontSize, 0, 100));
    look.alignment = Engine::Alignment::UpperLeft;
    look.wraps = false;
    for (std::size_t i = 0; i < stats.size(); i++) {
        Engine::Shape shape;
        // Each line starts its font size plus 3 below the one before: with size 14 the second is
        // 17 lower.
        const float y = area.y + 5 + static_cast<float>(i) * (look.fontSize + 3);
        // The text fades less than the graph: an opacity of 0.4 gives it 0.6, and from about 0.67
        // on it is fully opaque.
        lines[i].Draw(stats[i], look, {1, 1, 1, std::min(settings.opacity * 1.5f, 1.0f)},
            brush.ForText({area.x + 5, y, area.width, look.fontSize + 5}), 1, shape);
        brush.Add(shape);
    }
}

} // namespace Halvern::TesterGUI
