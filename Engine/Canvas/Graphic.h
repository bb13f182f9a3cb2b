#pragma once

#include "Engine/Canvas/CanvasPart.h"
#include "Engine/Canvas/Shape.h"

namespace Engine {

// Something drawn into the rectangle of its object.
class Graphic : public CanvasPart {
public:
    Color color;
    // Multiplies everything that is drawn. For controls, which show their state by it.
    Color tint;
    bool blocksPointer = true;
    float fingerReach = 0; // So many units beside it, a finger still finds it where nothing else lies.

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
    std::uint32_t drawnAtlas = 0;
    float drawnScale = 0; // 0: nothing holds any more.
};

} // namespace Engine
