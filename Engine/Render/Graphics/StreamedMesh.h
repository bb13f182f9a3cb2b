#pragma once

#include <cstddef>
#include <cstdint>
#include <span>
#include <vector>

namespace Engine {

// Triangles that are new in every frame. A vertex is a position, a place in the texture and a colour in four bytes.
class StreamedMesh {
public:
    // Two or three numbers make a position.
    explicit StreamedMesh(int positionNumbers);
    StreamedMesh(const StreamedMesh&) = delete;
    StreamedMesh& operator=(const StreamedMesh&) = delete;
    ~StreamedMesh();

    template<class Vertex>
    void Fill(const std::vector<Vertex>& newVertices, const std::vector<std::uint32_t>& newIndices)
    {
        Fill(std::as_bytes(std::span(newVertices)), newIndices);
    }
    void Draw(std::uint32_t firstIndex, std::uint32_t indexCount) const;

private:
    void Fill(std::span<const std::byte> newVertices, const std::vector<std::uint32_t>& newIndices);

    std::uint32_t vertexArray = 0;
    std::uint32_t vertices = 0;
    std::uint32_t indices = 0;
};

} // namespace Engine
