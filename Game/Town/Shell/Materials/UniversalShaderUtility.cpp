/*
 * Ties features to the bits of the material's mask and finds the materials that use the universal
 * shader. The feature manager reads and writes its switches through the same mapping. That manager
 * is fetched from the current world at each call.
 */
#include "Game/Town/Shell/Materials/UniversalShaderUtility.h"

#include "Engine/Objects/Scene.h"
#include "Engine/Objects/World.h"
#include "Engine/Render/Renderer.h"
#include "Engine/Render/Texture.h"
#include "Game/Base/Names.h"
#include "Game/Town/Shell/Materials/ShaderFeatureManager.h"

#include <algorithm>

namespace UniversalShaderUtility {

FeatureFlags NameToFlag(FeatureName name)
{
    // Features that exclude each other share a bit: it switches colour or reflection as a whole,
    // and the material's mode property picks the kind.
    switch (name) {
    case FeatureName::Color:
    case FeatureName::VertexColor:
    case FeatureName::ColorAndVertexColor:
        return FeatureFlags::Color;
    case FeatureName::MainTexture:
        return FeatureFlags::MainTexture;
    case FeatureName::NormalMap:
        return FeatureFlags::NormalMap;
    case FeatureName::CubemapReflection:
    case FeatureName::SkyboxReflection:
        return FeatureFlags::CubeReflection;
    default:
        return FeatureFlags::None;
    }
}

bool IsUsingMobileUniversalShader(const Material& material)
{
    return material.Shader() == Material::Universal;
}

bool IsFeatureEnabled(const Material& material, FeatureFlags flags)
{
    if (!IsUsingMobileUniversalShader(material)) {
        Log::Error("This material doesn't use mobile universal shader!");
        return false;
    }
    // The mask is stored as a float and needs the cast before its bits can be tested. Mask 5
    // against flags 6 leaves 4, so one common bit is enough; None gives false.
    return (static_cast<int>(material.GetFloat("_FeatureMask")) & static_cast<int>(flags)) != 0;
}

std::vector<Material*> FindAllValidMaterials()
{
    std::vector<Material*> found;
    for (const Renderer* renderer : Scenes::FindAll<Renderer>()) {
        for (const Ref<Material>& material : renderer->materials) {
            // Empty material slots are skipped, and the search keeps a material shared by several
            // renderers from being listed twice.
            if (material && IsUsingMobileUniversalShader(*material)
                && std::ranges::find(found, material.Get()) == found.end())
                found.push_back(material.Get());
        }
    }
    return found;
}

ShaderFeatureManager& FeatureManager()
{
    return Engine::World::Current().Room<ShaderFeatureManager>();
}

} // namespace UniversalShaderUtility
