#pragma once

#include "Engine/Render/Graphics/Program.h"
#include "Engine/Render/Graphics/Store.h"
#include "Engine/Render/Material.h"

#include <array>
#include <map>
#include <memory>
#include <unordered_map>

namespace Engine {

struct DrawBatch;

// Makes materials ready to draw: one shader program for each set of keywords that is in use.
class Surfaces {
public:
    explicit Surfaces(GraphicsStore& store);

    // Gives the uniform that takes the place of each thing.
    int Use(const DrawBatch& batch);
    // Before the first Use of a frame.
    void Forget() { used = nullptr; }
    void FreeUnused();

private:
    struct SurfaceProgram {
        explicit SurfaceProgram(const std::vector<std::string>& keywords);
        Program program;
        int baseColor = 0;
        int emission = 0;
        int settings = 0;
        int textureOffset = 0;
        int shares = 0;
        int firstBone = 0;
        int place = 0;
    };
    struct Surface {
        Ref<const Material> material;
        std::uint32_t version = 0;
        // By whether the mesh bends, a point light reaches it, and it receives shadows; each made when first needed.
        std::array<const SurfaceProgram*, 8> programs{};
        Color color;
        Vector4 emission;
        Vector4 settings;
        Vector2 textureOffset;
        Vector2 shares;
        std::uint32_t sourceFactor = 0;
        std::uint32_t destinationFactor = 0;
        bool writesDepth = true;
    };
    const SurfaceProgram& GetProgram(const Material& material, const DrawBatch& batch);
    static void Read(const Material& material, Surface& surface);

    GraphicsStore& store;
    std::unique_ptr<Material> usual;
    std::map<std::vector<std::string>, std::unique_ptr<SurfaceProgram>> programs;
    std::unordered_map<std::uint32_t, Surface> surfaces; // By Asset::Number.
    const Surface* used = nullptr;
    const SurfaceProgram* usedProgram = nullptr;
};

} // namespace Engine
