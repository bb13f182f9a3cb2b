#pragma once

#include "Engine/Base/Ref.h"
#include "Game/Shell/Materials/UniversalShaderUtility.h"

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

    const ShaderFeature& Feature(FeatureName name) const { return features[static_cast<std::size_t>(name)]; }
    void SetFeatureEnabled(FeatureName name, bool enabled);
    // The switch that the material has for the feature, and writes at once.
    bool GetFeatureToggleValue(FeatureName name) const;
    void SetFeatureToggleValue(FeatureName name, bool value);
    // The sum of what is enabled.
    int MaxCurrentLod() const;

private:
    ShaderFeature& At(FeatureName name) { return features[static_cast<std::size_t>(name)]; }

    std::array<ShaderFeature, 14> features; // By name.
    int featureFlags = 0;
    Engine::Ref<Engine::Material> currentMaterial;
};
