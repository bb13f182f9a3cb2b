#pragma once

#include "Engine/Canvas/Graphic.h"

#include <vector>

namespace Engine {

// The caret and the selection of a text field, drawn over its label.
class CaretMark final : public Graphic {
public:
    std::vector<Rect> areas; // In the label's space.

    Vector2 PreferredSize(float) const override { return {}; }

protected:
    bool HasNewLook() const override;
    void Draw(const Rect& area, float scale, Shape& shape) override;

private:
    std::vector<Rect> drawn;
};

} // namespace Engine
