#include "Engine/Render/Graphics/OverlayPainter.h"

#include <epoxy/gl.h>

#include <cstddef>

namespace Engine {

OverlayPainter::OverlayPainter(GraphicsStore& store)
    : store(store)
    , program("Overlay")
{
    glGenVertexArrays(1, &vertexArray);
    glBindVertexArray(vertexArray);
    glGenBuffers(1, &vertices);
    glGenBuffers(1, &indices);
    glBindBuffer(GL_ARRAY_BUFFER, vertices);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, indices);
    const auto point = [](GLuint place, GLint count, GLenum type, std::size_t offset) {
        glEnableVertexAttribArray(place);
        glVertexAttribPointer(
            place, count, type, GL_TRUE, sizeof(OverlayVertex), reinterpret_cast<const void*>(offset));
    };
    point(0, 2, GL_FLOAT, offsetof(OverlayVertex, position));
    point(1, 2, GL_FLOAT, offsetof(OverlayVertex, uv));
    point(2, 4, GL_UNSIGNED_BYTE, offsetof(OverlayVertex, color));
}

OverlayPainter::~OverlayPainter()
{
    const GLuint buffers[] = {vertices, indices};
    glDeleteBuffers(2, buffers);
    glDeleteVertexArrays(1, &vertexArray);
}

void OverlayPainter::Paint(const OverlayList& list, int width, int height)
{
    if (list.batches.empty())
        return;
    glBindVertexArray(vertexArray);
    glBindBuffer(GL_ARRAY_BUFFER, vertices);
    glBufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(list.vertices.size() * sizeof(OverlayVertex)),
        list.vertices.data(), GL_STREAM_DRAW);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, static_cast<GLsizeiptr>(list.indices.size() * sizeof(std::uint32_t)),
        list.indices.data(), GL_STREAM_DRAW);

    program.Use();
    Program::Set(program.Find("screenSize"), Vector2{static_cast<float>(width), static_cast<float>(height)});
    glEnable(GL_BLEND);
    glBlendFuncSeparate(GL_SRC_ALPHA, GL_ONE_MINUS_SRC_ALPHA, GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    glEnable(GL_SCISSOR_TEST);
    for (const OverlayBatch& batch : list.batches) {
        store.Bind(TextureUnit::Main, batch.texture);
        if (batch.clip == Rect()) {
            glScissor(0, 0, width, height);
        } else {
            const auto left = static_cast<GLint>(std::lround(batch.clip.x));
            const auto bottom = static_cast<GLint>(std::lround(batch.clip.y));
            const auto right = static_cast<GLint>(std::lround(batch.clip.x + batch.clip.width));
            const auto top = static_cast<GLint>(std::lround(batch.clip.y + batch.clip.height));
            glScissor(left, bottom, std::max(right - left, 0), std::max(top - bottom, 0));
        }
        glDrawElements(GL_TRIANGLES, static_cast<GLsizei>(batch.indexCount), GL_UNSIGNED_INT,
            reinterpret_cast<const void*>(batch.firstIndex * sizeof(std::uint32_t)));
    }
    glDisable(GL_SCISSOR_TEST);
    glDisable(GL_BLEND);
}

} // namespace Engine
