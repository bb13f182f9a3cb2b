#pragma once

#include "Engine/Render/Renderer.h"
#include "Game/Names.h"

// Shows how far a job has come, from 0 to 1, by the first blend shape of a mesh.
inline void ShowBlendShare(SkinnedMeshRenderer& renderer, float share)
{
    if (renderer.blendShapeWeights.empty())
        renderer.blendShapeWeights.resize(1);
    renderer.blendShapeWeights[0] = Clamp01(share);
}
