#pragma once

#include "Engine/Render/Graphics/Program.h"
#include "Engine/Render/Graphics/Store.h"
#include "Engine/Render/Overlay.h"

namespace Engine {

// Draws the flat layer of the screen.
class OverlayPainter {
public:
    explicit OverlayPainter(GraphicsStore& store);
    OverlayPainter(const OverlayPainter&) = delete;
    OverlayPainter& operator=(const OverlayPainter&) = delete;
    ~OverlayPainter();

    // Over the present target, which is as large as the screen.
    void Paint(const OverlayList& list, int width, int height);

private:
    GraphicsStore& store;
    Program program;
    std::uint32_t vertexArray = 0;
    std::uint32_t vertices = 0;
    std::uint32_t indices = 0;
};

} // namespace Engine
