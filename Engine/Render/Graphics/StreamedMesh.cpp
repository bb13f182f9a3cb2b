/*
 * Holds one vertex buffer and one index buffer whose contents are replaced by each Fill, after
 * which Draw can show any range of the indices. The layout is fixed in the constructor and
 * recorded in the vertex array.
 */
#include "Engine/Render/Graphics/StreamedMesh.h"

#include <epoxy/gl.h>

namespace Engine {

StreamedMesh::StreamedMesh(int positionNumbers)
{
    glGenVertexArrays(1, &vertexArray);
    glBindVertexArray(vertexArray);
    glGenBuffers(1, &vertices);
    glGenBuffers(1, &indices);
    glBindBuffer(GL_ARRAY_BUFFER, vertices);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, indices);
    // The fields follow each other without gaps, and the vertex type given to Fill must match.
    // With three position numbers the uv is at byte 12, the color at 20 and a vertex takes 24;
    // with two it is 8, 16 and 20.
    const std::size_t uv = static_cast<std::size_t>(positionNumbers) * sizeof(float);
    const std::size_t color = uv + 2 * sizeof(float);
    const auto point = [&](GLuint place, GLint count, GLenum type, std::size_t offset) {
        glEnableVertexAttribArray(place);
        glVertexAttribPointer(place, count, type, GL_TRUE, static_cast<GLsizei>(color + sizeof(std::uint32_t)),
            reinterpret_cast<const void*>(offset));
    };
    point(0, positionNumbers, GL_FLOAT, 0);
    point(1, 2, GL_FLOAT, uv);
    point(2, 4, GL_UNSIGNED_BYTE, color);
}

StreamedMesh::~StreamedMesh()
{
    const GLuint buffers[] = {vertices, indices};
    glDeleteBuffers(2, buffers);
    glDeleteVertexArrays(1, &vertexArray);
}

void StreamedMesh::Fill(std::span<const std::byte> newVertices, const std::vector<std::uint32_t>& newIndices)
{
    // Brings the index buffer along, which is why only the vertex buffer is bound by itself.
    glBindVertexArray(vertexArray);
    glBindBuffer(GL_ARRAY_BUFFER, vertices);
    glBufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(newVertices.size()), newVertices.data(), GL_STREAM_DRAW);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, static_cast<GLsizeiptr>(newIndices.size() * sizeof(std::uint32_t)),
        newIndices.data(), GL_STREAM_DRAW);
}

void StreamedMesh::Draw(std::uint32_t firstIndex, std::uint32_t indexCount) const
{
    glBindVertexArray(vertexArray);
    // The start is in bytes: index 6 is at 24.
    glDrawElements(GL_TRIANGLES, static_cast<GLsizei>(indexCount), GL_UNSIGNED_INT,
        reinterpret_cast<const void*>(firstIndex * sizeof(std::uint32_t)));
}

} // namespace Engine
