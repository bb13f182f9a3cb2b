#pragma once

#include "Engine/Base/Ref.h"
#include "Game/Town/Shell/Materials/UniversalShaderUtility.h"

#include <array>

namespace Engine {
class Material;
}

struct ShaderFeature {
    const char* shaderKeyword = "";
    int lodImpact = 0;     // What it costs.
    int qualityImpact = 0; // What its loss costs the eye; below 0: never dropped.
    UniversalShaderUtility::FeatureName fallbackFeature = UniversalShaderUtility::FeatureName::None;
    bool isEnabled = false; // The material asks for it.
    bool isUsed = false;    // It fits into the budget.
};

// Reads what a material asks of the shader, drops what its "_LodLimit" has no room for, and writes the rest back:
//
//     manager.UpdateMaterialInstance(material);
//     manager.SetAllKeywords(material);
class ShaderFeatureManager {
public:
    using FeatureName = UniversalShaderUtility::FeatureName;

    ShaderFeatureManager();

    void UpdateMaterialInstance(Engine::Material& material);
    void ReadFeatures(const Engine::Material& material);
    // The features that the eye misses least go first. The budget is a goal: what cannot be dropped stays.
    void OptimizeToLod(int maximumLod);
    // With blending and "_FeatureMask".
    void SetAllKeywords(Engine::Material& material) const;
    // Both for the material that was updated last; nothing without one.
    void ReadFeatures();
    void SetAllKeywords() const;
    // The keywords of its features stay as they are.
    static void SetupMaterialWithBlendMode(Engine::Material& material, UniversalShaderUtility::BlendMode mode);
    // On when the feature is used.
    void SetKeyword(Engine::Material& material, FeatureName name) const;

    const ShaderFeature& Feature(FeatureName name) const { return features[static_cast<std::size_t>(name)]; }
    void SetFeatureEnabled(FeatureName name, bool enabled);
    // The switch that the material has for the feature, and writes at once.
    bool GetFeatureToggleValue(FeatureName name) const;
    void SetFeatureToggleValue(FeatureName name, bool value);
    // What can never be dropped sorts above all that can.
    int GetFeatureQualitySortingValue(FeatureName name) const;
    // What the step down to its fallback saves; 0 without one.
    int GetFallbackLodDifference(FeatureName name) const;
    // The sum of what is enabled.
    int MaxCurrentLod() const;

private:
    ShaderFeature& At(FeatureName name) { return features[static_cast<std::size_t>(name)]; }

    std::array<ShaderFeature, 14> features; // By name.
    UniversalShaderUtility::BlendMode blendMode = UniversalShaderUtility::BlendMode::Opaque;
    int featureFlags = 0;
    Engine::Ref<Engine::Material> currentMaterial;
};
