#pragma once

#include "Engine/Canvas/CanvasPart.h"
#include "Engine/Render/Overlay.h"

#include <vector>

namespace Engine {

// Four corners in turn make one piece; positions in units, around the pivot.
struct Shape {
    std::vector<OverlayVertex> vertices;
    const Texture* texture = nullptr; // None: the glyph atlas.
    bool isText = false;              // Its lines keep to whole pixels.

    void AddPiece(const Rect& place, const Rect& uv, std::uint32_t color);
};

// Opacity, blue, green and red from the highest byte down.
std::uint32_t PackColor(const Color& color);

// Something drawn into the rectangle of its object.
class Graphic : public CanvasPart {
public:
    Color color;
    // Multiplies everything that is drawn. For controls, which show their state by it.
    Color tint;
    bool blocksPointer = true;

    virtual Vector2 PreferredSize(float width) const = 0;

    // Makes a LayoutRect where there is none.
    void OnWake() override;

protected:
    // Differs from what Draw saw last; the color aside.
    virtual bool HasNewLook() const = 0;
    // Fills the empty shape. The scale tells the pixels in one unit.
    virtual void Draw(const Rect& area, float scale, Shape& shape) = 0;

private:
    friend class Canvas;

    void Join(CanvasNode& node) override;
    bool TakeChange() override;
    const Shape& Update(const Rect& area, float scale);

    Shape shape;
    Color drawnColor;
    Color drawnTint;
    Rect drawnArea;
    float drawnScale = 0; // 0: nothing holds any more.
};

} // namespace Engine
