#pragma once

#include "Engine/Render/Frame/FlatList.h"
#include "Engine/Render/Graphics/Program.h"
#include "Engine/Render/Graphics/Store.h"
#include "Engine/Render/Graphics/StreamedMesh.h"

namespace Engine {

// Draws particles into the scene.
class FlatPainter {
public:
    explicit FlatPainter(GraphicsStore& store);

    // Puts the batches in order, the farthest first.
    void Paint(FlatList& list, Vector3 viewer);

private:
    GraphicsStore& store;
    Program program{"Flat"};
    StreamedMesh mesh{3};
};

} // namespace Engine
