/*
 * Lays a grid over the world bounds of a collider, tests each point with one ray up and one down,
 * and keeps those that pass in the collider's own space, so that they stay right when it moves or
 * turns. It runs at start and whenever its operation is called, and each run replaces the list.
 */
#include "Game/Missions/Cargo/TransportingGrid.h"

#include "Engine/Physics/Colliders/MeshCollider.h"
#include "Engine/Physics/Physics.h"
#include "Engine/Types/Types.h"

#include <algorithm>

namespace {

// Both ends included.
std::vector<float> Marks(float low, float high, float resolution)
{
    // At least one cell, so that the division below is never by zero. A resolution of 20 gives 21
    // marks, so the default grid tests 21 * 21 * 21 = 9261 points.
    const int cells = std::max(1, RoundToInt(resolution));
    std::vector<float> marks;
    for (int i = 0; i <= cells; i++)
        marks.push_back(Lerp(low, high, static_cast<float>(i) / static_cast<float>(cells)));
    return marks;
}

} // namespace

void TransportingGrid::GenerateGridInsideMesh()
{
    // Cleared before the check, so that without a collider the list is empty and not stale.
    insideLocalPoints.clear();
    if (!meshCollider)
        return;
    const Vector3 low = meshCollider->WorldBounds().Minimum() + padding;
    const Vector3 high = meshCollider->WorldBounds().Maximum() - padding;
    for (const float x : Marks(low.x, high.x, gridResolution.x)) {
        for (const float y : Marks(low.y, high.y, gridResolution.y)) {
            for (const float z : Marks(low.z, high.z, gridResolution.z)) {
                if (IsPointInsideMesh({x, y, z}))
                    insideLocalPoints.push_back(meshCollider->Object().ToLocal({x, y, z}));
            }
        }
    }
}

bool TransportingGrid::IsPointInsideMesh(Vector3 point)
{
    constexpr float reach = 1000;
    return Physics::Raycast(point, Vector3::Up(), reach).has_value()
        != Physics::Raycast(point, -Vector3::Up(), reach).has_value();
}

void DescribeTransportingGrid(Engine::Types& types)
{
    types.Add<TransportingGrid>("TransportingGrid")
        .Base<Component>()
        .Field("meshCollider", &TransportingGrid::meshCollider)
        .Field("gridResolution", &TransportingGrid::gridResolution)
        .Field("padding", &TransportingGrid::padding)
        .Operation("CalculateGrid", &TransportingGrid::GenerateGridInsideMesh);
}
