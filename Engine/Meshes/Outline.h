#pragma once

#include "Engine/Base/Vectors.h"

#include <array>
#include <span>
#include <vector>

// Flat shapes given by their corners once round. They may be hollow, but must not cross themselves.
namespace Engine::Outline {

// Above 0 when the corners run anticlockwise, with x to the right and y up. The others expect that way round.
float Area(std::span<const Vector2> corners);
// Every edge moved inwards by the distance; outwards for one below 0.
std::vector<Vector2> Shrunk(std::span<const Vector2> corners, float distance);
// Indices of corners, anticlockwise.
std::vector<std::array<std::size_t, 3>> Triangles(std::span<const Vector2> corners);
// Either way round.
bool Contains(std::span<const Vector2> corners, Vector2 point);

} // namespace Engine::Outline
