#pragma once

#include "Engine/Canvas/Text/TextBlock.h"
#include "Engine/Render/Texture.h"
#include "TesterGUI/Document/Brush.h"
#include "TesterGUI/FrameTime/FrameTimeBuffer.h"
#include "TesterGUI/Service/TesterGUIConfigNode.h"

#include <array>
#include <string>
#include <vector>

namespace Halvern::TesterGUI {

// Draws the latest frames as bars, a column each, with two lines of numbers.
class FpsGraphDisplayer {
public:
    static constexpr float SpecialMarkerValue = -1;

    FpsGraphDisplayer(FPSCounterSettings& settings, const FrameTimeBuffer& buffer);

    // In parts of the screen, or in pixels; y counts from its top.
    void SetRect(const Engine::Rect& rect, bool normalized);
    // The corners in parts of the screen, in any order.
    struct Corners {
        float xStart = 0;
        float xEnd = 1;
        float yStart = 0;
        float yEnd = 1;
    };
    const Corners& Place() const { return corners; }
    void SetPlace(const Corners& value) { corners = value; }
    Engine::Rect CurrentRect() const; // Pixels from the upper left corner.
    float Opacity() const { return settings.opacity; }
    void SetOpacity(float value);

    // At most as often as the settings say.
    void RedrawTexture();
    void Draw(Brush& brush);

    const Engine::Texture& Graph() const { return texture; }
    const std::array<std::string, 2>& Stats() const { return stats; }

private:
    void PrepareBackground();
    Color32 Faded(Color32 color) const; // As the opacity says.
    void UpdateStats();

    FPSCounterSettings& settings;
    const FrameTimeBuffer& buffer;
    Corners corners;
    Engine::Texture texture;
    std::vector<Color32> background; // The bottom row first. Empty until it is needed.
    double lastRefresh = 0;
    float averageTime = 0;
    std::array<std::string, 2> stats;
    std::array<Engine::TextBlock, 2> lines;
};

} // namespace Halvern::TesterGUI
