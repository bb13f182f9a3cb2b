#pragma once

#include "Engine/Canvas/CanvasPart.h"
#include "Engine/Canvas/Layout/Alignment.h"

#include <vector>

namespace Engine {

enum class LayoutDirection { Horizontal, Vertical, Grid };

struct LayoutRules {
    LayoutDirection direction = LayoutDirection::Vertical; // From the left; from the top; in rows from the upper left.
    Vector4 padding;                                       // Left, bottom, right and top.
    Vector2 spacing;
    Alignment alignment = Alignment::UpperLeft; // Of all children together.
    // Children share the whole width or height; otherwise each keeps its own.
    bool sharesWidth = false;
    bool sharesHeight = false;
    Vector2 cellSize{100, 100}; // Of a grid.
    int columns = 0;            // Of a grid; 0: as many as the width takes.

    bool operator==(const LayoutRules&) const = default;
};

// Puts the active children in a row, in a column or in a grid.
class LayoutRect;

class LayoutGroup final : public CanvasPart, public LayoutRules {
public:
    Vector2 PreferredSize(float width) const;

private:
    friend class Canvas;

    void Join(CanvasNode& node) override;
    bool TakeChange() override;
    void Arrange();
    std::vector<LayoutRect*> Children() const;
    int ColumnsIn(float width) const;

    LayoutRules seen;
};

} // namespace Engine
