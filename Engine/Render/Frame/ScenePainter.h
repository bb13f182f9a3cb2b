#pragma once

#include "Engine/Render/Frame/DrawList.h"
#include "Engine/Render/Frame/KeptShadows.h"
#include "Engine/Render/Frame/ShadowPainter.h"
#include "Engine/Render/Graphics/FlatPainter.h"
#include "Engine/Render/Graphics/Surfaces.h"
#include "Engine/Render/Graphics/Target.h"

#include <memory>
#include <vector>

namespace Engine {

class Camera;
struct FrameValues;

// Draws what the cameras see.
class ScenePainter {
public:
    explicit ScenePainter(GraphicsStore& store);
    ScenePainter(const ScenePainter&) = delete;
    ScenePainter& operator=(const ScenePainter&) = delete;
    ~ScenePainter();

    void Paint(const Target& target);
    // With soft edges. The copy is of the same size, and the present target afterwards.
    void CopySmoothly(const Target& scene, const Target& copy);
    void FreeUnused();

private:
    struct View {
        DrawList seen;
        ShadowPlan shadows;
    };
    void Collect(const Camera& camera, const FrameValues& values, View& view, float pixelSize);
    void UploadBones();
    void PaintView(const View& view, const Camera& camera);

    GraphicsStore& store;
    Surfaces surfaces;
    FlatPainter flatPainter;
    Program skyProgram;
    Program smoothProgram;
    bool drawsInShares = false;
    KeptShadows keptShadows;
    ShadowPainter shadowPainter;
    std::uint32_t frameBuffer = 0;
    std::uint32_t boneBuffer = 0;
    std::uint32_t boneTexture = 0;
    std::uint32_t emptyArray = 0;

    DrawPoses poses;
    FlatList flats;
    std::vector<std::unique_ptr<View>> views; // One for each camera; kept for their memory.
};

} // namespace Engine
