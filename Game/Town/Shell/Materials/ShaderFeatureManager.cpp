/*
 * Decides which shader keywords a material gets. Reading turns the material's numbers, colour and
 * textures into isEnabled marks, the budget pass derives isUsed from them, and writing sets the
 * keywords from isUsed. The steps share one table of features, so they have to run in that order
 * and for one material at a time. Reading sets isUsed too, so writing straight after it leaves the
 * budget out.
 */
#include "Game/Town/Shell/Materials/ShaderFeatureManager.h"

#include "Engine/Render/Material.h"
#include "Engine/Render/Texture.h"
#include "Game/Base/Names.h"

#include <algorithm>
#include <vector>

using namespace UniversalShaderUtility;

namespace {

// The feature that stands so many places after the first of its kind.
FeatureName After(FeatureName first, int places)
{
    return static_cast<FeatureName>(static_cast<int>(first) + places);
}

} // namespace

// The rows are found by the number of their FeatureName, so both must keep the same order. A row
// holds keyword, cost, loss of quality and fallback.
ShaderFeatureManager::ShaderFeatureManager()
    : features{{
          {},
          {"LIGHTING_UNLIT", 100, -1},
          {"LIGHTING_VERTEXLIT", 110, -1},
          {"LIGHTING_LAMBERT", 120, -1},
          {"LIGHTING_BLINNPHONG", 130, 70, FeatureName::LightingLambert},
          {"LIGHTING_ORENNAYAR", 140, 70, FeatureName::LightingLambert},
          {"USE_COLOR", 10, -2},
          {"USE_VC", 10, -2},
          {"USE_COLOR_AND_VC", 10, -2},
          {"USE_TEXTURE", 50, -3},
          {"USE_BUMPMAP", 100, 50},
          {"USE_REFLECTIONS", 50, 30},
          {"USE_SKYBOX", 40, 30},
          {"DISABLE_FOG", 10, -1},
      }}
{
}

void ShaderFeatureManager::UpdateMaterialInstance(Material& material)
{
    // Kept for the overloads without a material and for SetFeatureToggleValue, which write to it
    // later.
    currentMaterial = material;
    ReadFeatures(material);
    OptimizeToLod(static_cast<int>(material.GetFloat("_LodLimit")));
}

void ShaderFeatureManager::ReadFeatures(const Material& material)
{
    const auto read = [&material](const char* property) { return static_cast<int>(material.GetFloat(property)); };
    featureFlags = read("_FeatureMask");
    blendMode = static_cast<BlendMode>(read("_BlendMode"));
    const auto lighting = static_cast<LightingMode>(read("_LightMode"));
    const auto colors = static_cast<ColorMode>(read("_ColorMode"));
    const auto reflection = static_cast<ReflectionSource>(read("_ReflMode"));

    // Lighting has no bit in the mask, so the mode alone decides. A mode outside 0 to 4 turns all
    // five off.
    for (int mode = 0; mode < 5; mode++)
        SetFeatureEnabled(After(FeatureName::LightingUnlit, mode), mode == static_cast<int>(lighting));
    // A custom colour that equals a default Color needs no keyword; the modes with vertex colours
    // get theirs whatever "_Color" holds.
    const bool showsColor = colors != ColorMode::Custom || material.GetColor("_Color") != Color();
    for (int mode = 0; mode < 3; mode++)
        SetFeatureEnabled(After(FeatureName::Color, mode),
            mode == static_cast<int>(colors) && showsColor && GetFeatureToggleValue(FeatureName::Color));
    const auto enable = [this](FeatureName name, bool isPossible) {
        SetFeatureEnabled(name, isPossible && GetFeatureToggleValue(name));
    };
    enable(FeatureName::MainTexture, material.GetTexture("_MainTex"));
    // The comparison relies on the order of LightingMode: Unlit and VertexLit stand before Lambert
    // and get no normal map.
    enable(FeatureName::NormalMap, material.GetTexture("_BumpMap") && lighting >= LightingMode::Lambert);
    enable(FeatureName::CubemapReflection, reflection == ReflectionSource::Cubemap && material.GetTexture("_Cube"));
    enable(FeatureName::SkyboxReflection, reflection == ReflectionSource::Skybox);
    // Set directly, because NameToFlag has no bit for fog and the toggle test in enable would fail
    // each time.
    SetFeatureEnabled(FeatureName::Fog, static_cast<FogMode>(read("_FogDisabled")) != FogMode::Enabled);
}

void ShaderFeatureManager::OptimizeToLod(int maximumLod)
{
    std::vector<ShaderFeature*> enabled;
    for (ShaderFeature& feature : features) {
        // Starts again from what the material asks for, so a higher limit brings back what an
        // earlier pass dropped.
        feature.isUsed = feature.isEnabled;
        if (feature.isEnabled)
            enabled.push_back(&feature);
    }
    std::ranges::stable_sort(enabled, {}, &ShaderFeature::qualityImpact);
    int total = MaxCurrentLod();
    // BlinnPhong, colour, texture and normal map cost 130 + 10 + 50 + 100 = 290. A limit of 200
    // drops only the normal map (190). A limit of 150 also swaps BlinnPhong for Lambert: 190 - 130
    // + 120 = 180, still above the limit, but nothing droppable is left.
    for (ShaderFeature* feature : enabled) {
        if (total <= maximumLod)
            return;
        if (feature->qualityImpact < 0)
            continue;
        feature->isUsed = false;
        total -= feature->lodImpact;
        if (feature->fallbackFeature == FeatureName::None)
            continue;
        // The fallback is not in the sorted list, so this pass never drops it in turn. Its cost is
        // added here because reading enables just one kind of lighting, and the total doesn't hold
        // it yet.
        ShaderFeature& fallback = At(feature->fallbackFeature);
        fallback.isUsed = true;
        total += fallback.lodImpact;
    }
}

void ShaderFeatureManager::SetAllKeywords(Material& material) const
{
    SetupMaterialWithBlendMode(material, blendMode);
    // Starts at 1, since None has no keyword. Unused features are visited too, which clears
    // keywords left from before.
    for (int i = 1; i < std::ssize(features); i++)
        SetKeyword(material, After(FeatureName::None, i));
    material.SetFloat("_FeatureMask", static_cast<float>(featureFlags));
}

void ShaderFeatureManager::ReadFeatures()
{
    if (currentMaterial)
        ReadFeatures(*currentMaterial);
}

void ShaderFeatureManager::SetAllKeywords() const
{
    if (currentMaterial)
        SetAllKeywords(*currentMaterial);
}

void ShaderFeatureManager::SetupMaterialWithBlendMode(Material& material, BlendMode mode)
{
    material.SetFloat("_BlendMode", static_cast<float>(mode));
    material.ApplyBlending();
}

void ShaderFeatureManager::SetKeyword(Material& material, FeatureName name) const
{
    if (name != FeatureName::None)
        material.SetKeyword(Feature(name).shaderKeyword, Feature(name).isUsed);
}

int ShaderFeatureManager::GetFeatureQualitySortingValue(FeatureName name) const
{
    const int quality = Feature(name).qualityImpact;
    // Turns -1 into 100 and -3 into 300, above the 70 that is the highest value of a droppable
    // feature.
    return quality > 0 ? quality : -100 * quality;
}

int ShaderFeatureManager::GetFallbackLodDifference(FeatureName name) const
{
    const FeatureName fallback = Feature(name).fallbackFeature;
    // For BlinnPhong 130 - 120 = 10, for OrenNayar 140 - 120 = 20.
    return fallback == FeatureName::None ? 0 : Feature(name).lodImpact - Feature(fallback).lodImpact;
}

void ShaderFeatureManager::SetFeatureEnabled(FeatureName name, bool enabled)
{
    // Both marks change together; only OptimizeToLod lets them differ.
    At(name).isEnabled = At(name).isUsed = enabled;
}

bool ShaderFeatureManager::GetFeatureToggleValue(FeatureName name) const
{
    return (featureFlags & static_cast<int>(NameToFlag(name))) != 0;
}

void ShaderFeatureManager::SetFeatureToggleValue(FeatureName name, bool value)
{
    const int flag = static_cast<int>(NameToFlag(name));
    // With mask 5 (colour and texture), switching the texture off leaves 1. A feature without a
    // switch has flag 0 and leaves the mask as it is. The isEnabled marks follow only at the next
    // ReadFeatures.
    featureFlags = value ? featureFlags | flag : featureFlags & ~flag;
    if (currentMaterial)
        currentMaterial->SetFloat("_FeatureMask", static_cast<float>(featureFlags));
}

int ShaderFeatureManager::MaxCurrentLod() const
{
    int total = 0;
    for (const ShaderFeature& feature : features)
        total += feature.isEnabled ? feature.lodImpact : 0;
    // Counts isEnabled and not isUsed, so the sum stays the same after features were dropped for
    // the budget.
    return total;
}
