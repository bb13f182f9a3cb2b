#pragma once

#include "Engine/Render/Graphics/Program.h"
#include "Engine/Render/Graphics/Store.h"
#include "Engine/Render/Graphics/StreamedMesh.h"
#include "Engine/Render/Overlay.h"

namespace Engine {

// Draws the flat layer of the screen.
class OverlayPainter {
public:
    explicit OverlayPainter(GraphicsStore& store);

    // Over the present target, which is as large as the screen.
    void Paint(const OverlayList& list, int width, int height);

private:
    GraphicsStore& store;
    Program program{"Overlay"};
    StreamedMesh mesh{2};
};

} // namespace Engine
