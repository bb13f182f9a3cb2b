/*
 * Scales loose pieces of cargo by the area of their meshes, so that large ones shrink more than
 * small ones.
 */
#include "Game/Missions/Cargo/TransportingMaterial.h"

#include "Engine/Render/Renderer.h"
#include "Engine/Types/Types.h"
#include "Game/Missions/Cargo/MeshSurface.h"

#include <algorithm>

void TransportingMaterial::ChangeMaterialSize(const std::vector<Ref<TransportingMaterial>>& materials, float newSize)
{
    for (const auto& material : materials) {
        if (!material)
            continue;
        // The floor of 1 keeps a tiny or empty mesh from blowing up the scale. For a new size of
        // 2, an area of 4 gives 0.5, and an area of 0.25 gives 2, not 8.
        const float area = MeshSurface::SurfaceAreaOfMeshFilter(material->Object().GetComponent<MeshRenderer>());
        material->Object().SetLocalScale(Vector3::One() * (newSize / std::max(1.0f, area)));
    }
}

void DescribeTransportingMaterial(Engine::Types& types)
{
    types.Add<TransportingMaterial>("TransportingMaterial")
        .Base<Component>()
        .Field("size", &TransportingMaterial::size);
}
