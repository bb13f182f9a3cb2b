/*
 * Translates between the game's weights of 0 to 100 and the renderer's 0 to 1.
 */
#include "Game/Town/Vehicles/MovingParts/BlendShapes.h"

#include "Engine/Render/Renderer.h"

int BlendShapes::Count(const SkinnedMeshRenderer& renderer)
{
    return renderer.mesh ? static_cast<int>(renderer.mesh->blendShapes.size()) : 0;
}

float BlendShapes::Weight(const SkinnedMeshRenderer& renderer, int index)
{
    const auto place = static_cast<std::size_t>(index);
    // A negative index turns into a huge one by the cast and so reads 0 as well.
    return place < renderer.blendShapeWeights.size() ? renderer.blendShapeWeights[place] * Full : 0;
}

void BlendShapes::SetWeight(SkinnedMeshRenderer& renderer, int index, float weight)
{
    if (index < 0 || index >= Count(renderer))
        return;
    // The list of weights may be shorter than the mesh's list of shapes, so it grows before the
    // write.
    renderer.blendShapeWeights.resize(renderer.mesh->blendShapes.size());
    renderer.blendShapeWeights[static_cast<std::size_t>(index)] = Clamp01(weight / Full);
}
