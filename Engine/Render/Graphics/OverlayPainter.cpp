/*
 * Draws the batches of a two-dimensional layer in the order of the list, so later ones cover
 * earlier ones. The vertices go to the card once, and each batch then picks its texture, its
 * scissor rectangle and its range of indices.
 */
#include "Engine/Render/Graphics/OverlayPainter.h"

#include <epoxy/gl.h>

namespace Engine {
namespace {

// Changes the texture bound to the active unit, so it has to follow GraphicsStore::Bind.
void SetWrap(GLint wrap)
{
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, wrap);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, wrap);
}

} // namespace

OverlayPainter::OverlayPainter(GraphicsStore& store)
    : store(store)
{
}

void OverlayPainter::Paint(const OverlayList& list, int width, int height)
{
    if (list.batches.empty())
        return;
    mesh.Fill(list.vertices, list.indices);
    program.Use();
    Program::Set(program.Find("screenSize"), Vector2{static_cast<float>(width), static_cast<float>(height)});
    glEnable(GL_BLEND);
    // Alpha gets its own factors so that coverage adds up: 0.5 over 0.5 gives 0.75, where the
    // color factors would give 0.5.
    glBlendFuncSeparate(GL_SRC_ALPHA, GL_ONE_MINUS_SRC_ALPHA, GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    glEnable(GL_SCISSOR_TEST);
    for (const OverlayBatch& batch : list.batches) {
        store.Bind(TextureUnit::Main, batch.texture);
        // An enlarged picture must not take color from its opposite edge. Materials may share the texture.
        const bool repeats = batch.texture && batch.texture->wrap == TextureWrap::Repeat;
        if (repeats)
            SetWrap(GL_CLAMP_TO_EDGE);
        if (batch.clip == Rect()) {
            glScissor(0, 0, width, height);
        } else {
            // Rounds the edges, not the size, so that clips which touch still share an edge: 0 to
            // 10.5 and 10.5 to 20 both meet at 11.
            const auto left = static_cast<GLint>(std::lround(batch.clip.x));
            const auto bottom = static_cast<GLint>(std::lround(batch.clip.y));
            const auto right = static_cast<GLint>(std::lround(batch.clip.x + batch.clip.width));
            const auto top = static_cast<GLint>(std::lround(batch.clip.y + batch.clip.height));
            // A negative size would be a GL error and leave the previous rectangle in force.
            glScissor(left, bottom, std::max(right - left, 0), std::max(top - bottom, 0));
        }
        mesh.Draw(batch.firstIndex, batch.indexCount);
        if (repeats)
            SetWrap(GL_REPEAT);
    }
    glDisable(GL_SCISSOR_TEST);
    glDisable(GL_BLEND);
}

} // namespace Engine
