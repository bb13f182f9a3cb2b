/*
 * Sorts batches of blended triangles from far to near, sends their shared vertices and indices
 * once, then draws each batch with its own texture, blending and lighting.
 */
#include "Engine/Render/Graphics/FlatPainter.h"

#include <epoxy/gl.h>

#include <algorithm>

namespace Engine {

FlatPainter::FlatPainter(GraphicsStore& store)
    : store(store)
{
}

void FlatPainter::Paint(FlatList& list, Vector3 viewer)
{
    if (list.batches.empty())
        return;
    // Only the batches move; their index ranges still fit the unsorted indices. Equal distances
    // keep their order.
    std::ranges::stable_sort(
        list.batches, std::ranges::greater(), [&](const FlatBatch& batch) { return Distance(batch.center, viewer); });
    mesh.Fill(list.vertices, list.indices);
    program.Use();
    const int isLit = program.Find("isLit");
    glDisable(GL_CULL_FACE);
    for (const FlatBatch& batch : list.batches) {
        store.Bind(TextureUnit::Main, batch.texture);
        // A glowing batch adds its light to what is behind it and stays unlit.
        glBlendFunc(GL_SRC_ALPHA, batch.glows ? GL_ONE : GL_ONE_MINUS_SRC_ALPHA);
        Program::Set(isLit, batch.glows ? 0.0f : 1.0f);
        mesh.Draw(batch.firstIndex, batch.indexCount);
    }
    glEnable(GL_CULL_FACE);
}

} // namespace Engine
