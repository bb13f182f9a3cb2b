#pragma once

#include <cstdint>
#include <vector>

namespace Engine {
class Material;
}
class ShaderFeatureManager;

// What the surface shader can do for a material. Tools use it; the running game takes materials as they are.
namespace UniversalShaderUtility {

enum class BlendMode { Opaque, Cutout, Fade, Transparent };
enum class FogMode { Enabled, Disabled };
enum class LightingMode { Unlit, VertexLit, Lambert, BlinnPhong, OrenNayar };
enum class ColorMode { Custom, Vertex, CustomAndVertex };
enum class ReflectionSource { Cubemap, Skybox };

// Bits of "_FeatureMask".
enum class FeatureFlags : std::uint8_t { None = 0, Color = 1, MainTexture = 2, NormalMap = 4, CubeReflection = 8 };

enum class FeatureName {
    None,
    LightingUnlit, // The kinds of lighting and of colour stand in the order of their modes.
    LightingVertexLit,
    LightingLambert,
    LightingBlinnPhong,
    LightingOrenNayar,
    Color,
    VertexColor,
    ColorAndVertexColor,
    MainTexture,
    NormalMap,
    CubemapReflection,
    SkyboxReflection,
    Fog, // Its absence, to be exact.
};

// The switch of a feature; None for one that has no switch.
FeatureFlags NameToFlag(FeatureName name);
bool IsUsingMobileUniversalShader(const Engine::Material& material);
// Any of these. False, with an error in the log, for a material of another shader.
bool IsFeatureEnabled(const Engine::Material& material, FeatureFlags flags);
// Those that active renderers of the loaded scenes show, each once.
std::vector<Engine::Material*> FindAllValidMaterials();

ShaderFeatureManager& FeatureManager();

} // namespace UniversalShaderUtility
