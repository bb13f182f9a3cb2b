/*
 * Tints colours, fetches the shared painted material and adds drawn children to scene objects.
 */
#include "Game/Town/Grounds/Pieces.h"

#include "Engine/Render/Renderer.h"

namespace Pieces {

Color Shaded(const Color& color, float share)
{
    // Alpha is kept; the other channels stay within 0 and 1, so 0.8 times 1.5 gives 1.
    return {Clamp01(color.r * share), Clamp01(color.g * share), Clamp01(color.b * share), color.a};
}

Material* Painted()
{
    return Resources::Load<Material>("Materials/Painted");
}

MeshRenderer& AddDrawn(SceneObject& parent, std::string name, const Mesh& mesh, Material* material)
{
    auto& renderer = SceneObject::Create(std::move(name), &parent).AddComponent<MeshRenderer>();
    renderer.OwnMesh().CopyFrom(mesh);
    renderer.materials = {material};
    return renderer;
}

} // namespace Pieces
