#pragma once

#include "Game/Base/Names.h"

// The game counts the weight of a blend shape from 0 to 100. A shape that the mesh lacks reads 0 and takes nothing.
namespace BlendShapes {

inline constexpr float Full = 100;

int Count(const SkinnedMeshRenderer& renderer);
float Weight(const SkinnedMeshRenderer& renderer, int index);
void SetWeight(SkinnedMeshRenderer& renderer, int index, float weight);

} // namespace BlendShapes
