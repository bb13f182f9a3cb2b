/*
 * Draws a single material at the start and puts it into each slot whose material name contains
 * "_COLOR", so that all painted parts match. An empty list leaves the renderers as they are.
 */
#include "Game/Town/Shell/Chance/RandomMaterial.h"

#include "Engine/Render/Renderer.h"
#include "Engine/Types/Types.h"

void RandomMaterial::OnStart()
{
    if (materials.empty())
        return;
    const Ref<Material> chosen = Random::Pick(materials);
    for (Renderer* renderer : Object().GetComponentsInChildren<Renderer>(true)) {
        for (Ref<Material>& material : renderer->materials) {
            if (material && material->Name().find("_COLOR") != std::string::npos)
                material = chosen;
        }
    }
}

void DescribeRandomMaterial(Engine::Types& types)
{
    types.Add<RandomMaterial>("RandomMaterial").Base<Component>().Field("materials", &RandomMaterial::materials);
}
