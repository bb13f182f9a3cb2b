#pragma once

#include "Engine/Navigation/NavigationMesh.h"
#include "Engine/Physics/StillShapes.h"

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

class dtNavMesh;
class dtTileCache;

namespace Engine {

// The walkable ground in square tiles, so that a parked car only renews those that it stands on. Built once for the
// same shapes, in whatever order they come, and kept among the BuiltFiles. The library's formulas hold for left-handed
// axes too.
class NavigationTiles {
public:
    NavigationTiles(const NavigationSettings& settings, const std::vector<StillShape>& shapes, Vector3 center);
    ~NavigationTiles();

    dtNavMesh& Mesh() { return *mesh; }
    // Takes an upright box out of the ground, until it is given back. 0 when there is no room for more in this frame.
    std::uint32_t Cut(Vector3 center, Vector3 size, float degrees);
    void GiveBack(std::uint32_t cut);
    // Renews some of the tiles that have changed.
    void Update();

private:
    struct Library;
    struct Layer {
        unsigned char* data = nullptr;
        int size = 0;
    };
    using Shapes = std::vector<const StillShape*>;
    void Build(const Shapes& shapes, int columns, int rows);
    std::vector<Layer> BuildTile(const Shapes& shapes, int x, int z) const;
    // Each layer, and what was made of it.
    std::string Save() const;
    void Restore(std::string_view saved);

    NavigationSettings settings;
    Bounds bounds;
    std::vector<std::uint32_t> givenBack; // That the library does not know yet.
    int changes = 0;                      // That it works on.
    std::unique_ptr<Library> library;
    std::unique_ptr<dtTileCache, void (*)(dtTileCache*)> cache;
    std::unique_ptr<dtNavMesh, void (*)(dtNavMesh*)> mesh;
};

} // namespace Engine
