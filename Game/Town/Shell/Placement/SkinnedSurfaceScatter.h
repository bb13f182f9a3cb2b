#pragma once

#include "Game/Base/Names.h"

namespace Engine {
class SkinnedMeshRenderer;
}

// Strews copies of a template over a skinned mesh in its present pose, as thickly on large triangles as on small ones.
class SkinnedSurfaceScatter final : public Component {
public:
    // Does nothing without a template or on a mesh without area.
    void ScatterNow();

    void OnWake() override;

    Ref<Engine::SkinnedMeshRenderer> skinned; // That of its own object when none is set.
    Ref<SceneObject> original;
    int count = 50;
    float surfaceOffset = 0; // Outwards, in the mesh's own units.
    bool alignToNormal = true;
};
