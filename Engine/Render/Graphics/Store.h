#pragma once

#include "Engine/Meshes/Mesh.h"
#include "Engine/Render/Graphics/Program.h"
#include "Engine/Render/Texture.h"

#include <cstdint>
#include <unordered_map>
#include <vector>

namespace Engine {

struct DrawBatch;
struct DrawPoses;

// A mesh on the graphics card.
struct StoredMesh {
    Ref<const Mesh> mesh;
    std::uint32_t version = 0;
    std::uint32_t vertexArray = 0;
    std::uint32_t vertices = 0;
    std::uint32_t extras = 0; // Tangents and bones, only where the mesh has them.
    std::uint32_t indices = 0;
    struct Part {
        std::uint32_t firstIndex = 0;
        std::uint32_t indexCount = 0;
        std::uint32_t firstVertex = 0; // From which its indices count.
        std::uint32_t lastVertex = 0;  // From the first one.
    };
    std::vector<Part> parts;
    bool hasLongIndices = false; // Of 32 bits, in place of 16.
};

// Brings meshes and textures to the graphics card when they are first drawn and after each change, and frees them some
// time after their end.
class GraphicsStore {
public:
    GraphicsStore() = default;
    GraphicsStore(const GraphicsStore&) = delete;
    GraphicsStore& operator=(const GraphicsStore&) = delete;
    ~GraphicsStore();

    // With the program in use, and its uniform for the place of each thing; -1 for none.
    void Draw(const DrawBatch& batch, const DrawPoses& poses, int place);
    // Without a texture: a white one.
    void Bind(TextureUnit unit, const Texture* texture);
    void FreeUnused();

private:
    const StoredMesh& Get(const Mesh& mesh);
    struct StoredTexture {
        Ref<const Texture> texture;
        std::uint32_t version = 0;
        std::uint32_t id = 0;
    };
    static void Upload(const Mesh& mesh, StoredMesh& stored);
    static void Upload(const Texture& texture, StoredTexture& stored);
    // False when it takes the whole texture.
    static bool UploadChangedRows(const Texture& texture, std::uint32_t since);
    static void Free(const StoredMesh& stored);

    // By Asset::Number.
    std::unordered_map<std::uint32_t, StoredMesh> meshes;
    std::unordered_map<std::uint32_t, StoredTexture> textures;
    std::uint32_t white = 0;
};

} // namespace Engine
