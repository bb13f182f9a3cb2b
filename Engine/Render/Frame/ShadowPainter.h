#pragma once

#include "Engine/Render/Frame/KeptShadows.h"
#include "Engine/Render/Graphics/Program.h"
#include "Engine/Render/Graphics/Store.h"
#include "Engine/Render/Graphics/Target.h"

#include <optional>
#include <vector>

namespace Engine {

// Draws the shadow map.
class ShadowPainter {
public:
    explicit ShadowPainter(GraphicsStore& store);
    ShadowPainter(const ShadowPainter&) = delete;
    ShadowPainter& operator=(const ShadowPainter&) = delete;
    ~ShadowPainter();

    void Paint(const ShadowPlan& plan, const DrawPoses& poses, int mapSize);
    std::uint32_t TextureId() const { return map->TextureId(); }

private:
    // Draws only there from now on; in tiles.
    void CutOut(int left, int bottom, int right, int top) const;
    void CopyRows(const Target& from, const Target& to, const std::vector<ShadowPlan::Row>& rows);
    void FillRows(const Program& program, const std::vector<ShadowPlan::Row>& rows);
    void PaintCasters(const std::vector<DrawBatch>& batches, const ShadowPlan::Copy& copy, const DrawPoses& poses);

    GraphicsStore& store;
    std::optional<Target> map;
    std::optional<Target> savedMap; // The second one of the plans.
    Program casterProgram{"Shadow"};
    Program bendingProgram{"Shadow", {"SKINNED"}};
    Program clearProgram{"ShadowTiles"};
    Program copyProgram{"ShadowTiles", {"COPIES"}};
    std::uint32_t emptyArray = 0;
    std::uint32_t comparer = 0; // Lets surfaces compare their depth with the map's.
};

} // namespace Engine
