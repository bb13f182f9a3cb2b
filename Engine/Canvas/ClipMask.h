#pragma once

#include "Engine/Canvas/CanvasPart.h"

namespace Engine {

// Hides what lies below its object and reaches out of its rectangle, for the pointer too. Turned rectangles clip by the
// upright one around them.
class ClipMask final : public CanvasPart {
private:
    void Join(CanvasNode& node) override;
    bool TakeChange() override { return false; }
};

} // namespace Engine
