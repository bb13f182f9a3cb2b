#pragma once

#include "Engine/Canvas/Shape.h"
#include "Engine/Render/Overlay.h"

#include <vector>

namespace Halvern::TesterGUI {

// Draws flat things over the game. Places are in points from the upper left corner of the screen.
class Brush {
public:
    // Begins a new picture for a screen of this height, with so many pixels to a point.
    void Begin(float screenHeight, float pixelsPerPoint);
    // Hands it to the renderer.
    void Finish();

    void SetClip(const Engine::Rect& area) { clip = area; }
    const Engine::Rect& Clip() const { return clip; }

    void Fill(const Engine::Rect& area, const Engine::Color& color, float radius = 0);
    void Frame(const Engine::Rect& area, const Engine::Color& color, float width, float radius = 0);
    void Triangle(Engine::Vector2 a, Engine::Vector2 b, Engine::Vector2 c, const Engine::Color& color);
    void Picture(const Engine::Rect& area, const Engine::Texture& texture, const Engine::Color& color);
    // Texts are laid out from the lower left corner of the screen, in points.
    Engine::Rect ForText(const Engine::Rect& area) const;
    void Add(const Engine::Shape& text);
    float PixelsPerPoint() const { return scale; }

private:
    // Around the rectangle, so far inside of its edge.
    static std::vector<Engine::Vector2> Outline(const Engine::Rect& area, float radius, float inset);
    void Band(const std::vector<Engine::Vector2>& from, std::uint32_t fromColor, const std::vector<Engine::Vector2>& to,
        std::uint32_t toColor);
    std::uint32_t AddPoint(Engine::Vector2 point, std::uint32_t color);
    void AddTriangle(std::uint32_t a, std::uint32_t b, std::uint32_t c);
    void UseTexture(const Engine::Texture* texture);

    Engine::OverlayList list;
    Engine::Rect clip;
    Engine::Vector2 white;
    float height = 0; // Points.
    float scale = 1;
};

} // namespace Halvern::TesterGUI
