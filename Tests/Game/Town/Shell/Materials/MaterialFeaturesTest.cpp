/*
 * Checks which shader features a material gets for a given budget, light mode and set of switches.
 * MakeRich builds a material that asks for more than a small budget allows. The manager reads the
 * material in UpdateMaterialInstance and decides what is used; SetAllKeywords then writes that
 * choice back as keywords, so it has to come second.
 */
#include "Engine/Render/Material.h"
#include "Engine/Render/Texture.h"
#include "Game/Town/Shell/Materials/ShaderFeatureManager.h"
#include "GameWorld.h"

#include <gtest/gtest.h>

#include <set>

using enum UniversalShaderUtility::FeatureName;

namespace {

// Everything that a material can ask for, with a shiny light.
std::unique_ptr<Engine::Material> MakeRich()
{
    auto material = Engine::Material::Make("Rich", {1, 0, 0, 1});
    // The material is given a bare pointer, so the texture is handed to the resources to keep. One
    // texture does for all three properties, as it matters only that they are set.
    auto& texture = Engine::Resources::Keep(std::make_unique<Engine::Texture>());
    for (const char* property : {"_MainTex", "_BumpMap", "_Cube"})
        material->SetTexture(property, &texture);
    material->SetFloat("_LightMode", 3);
    material->ApplyProperties();
    return material;
}

} // namespace

TEST(MaterialFeatures, DropWhatTheEyeMissesLeastUntilTheyFit)
{
    using Names = std::set<UniversalShaderUtility::FeatureName>;
    struct Case {
        float limit;
        Names used;
    };
    // Everything together costs 340. One less drops the reflection, 200 also the normal map, and
    // at 150 the light itself falls back from BlinnPhong to Lambert, while colour and main texture
    // stay.
    for (const auto& [limit, used] : {Case{340, {LightingBlinnPhong, Color, MainTexture, NormalMap, CubemapReflection}},
             {339, {LightingBlinnPhong, Color, MainTexture, NormalMap}},
             {200, {LightingBlinnPhong, Color, MainTexture}}, {150, {LightingLambert, Color, MainTexture}}}) {
        GameWorld world;
        const auto material = MakeRich();
        material->SetFloat("_LodLimit", limit);
        ShaderFeatureManager& manager = UniversalShaderUtility::FeatureManager();
        manager.UpdateMaterialInstance(*material);
        manager.SetAllKeywords(*material);
        // The full cost is reported whatever the limit, not the cost of what is left.
        EXPECT_EQ(manager.MaxCurrentLod(), 340);
        // Starts at 1, so the name with value 0 is not looked up.
        for (int name = 1; name <= static_cast<int>(Fog); name++) {
            const auto& feature = manager.Feature(static_cast<UniversalShaderUtility::FeatureName>(name));
            const bool isExpected = used.contains(static_cast<UniversalShaderUtility::FeatureName>(name));
            EXPECT_EQ(feature.isUsed, isExpected) << feature.shaderKeyword << " at " << limit;
            EXPECT_EQ(material->IsKeywordEnabled(feature.shaderKeyword), isExpected) << feature.shaderKeyword;
        }
        // What was dropped can come back with a larger budget.
        EXPECT_TRUE(
            UniversalShaderUtility::IsFeatureEnabled(*material, UniversalShaderUtility::FeatureFlags::CubeReflection));
    }
}

TEST(MaterialFeatures, FollowModesAndSwitches)
{
    GameWorld world;
    const auto material = MakeRich();
    // Far above the full cost of 340, so that nothing is dropped for the budget and modes and
    // switches alone decide.
    material->SetFloat("_LodLimit", 1000);
    ShaderFeatureManager manager;
    // The normal map is left out in light modes 0 and 1, though the material has one.
    for (const auto& [light, isBumpy] : {std::pair{0, false}, {1, false}, {2, true}, {4, true}}) {
        material->SetFloat("_LightMode", static_cast<float>(light));
        manager.UpdateMaterialInstance(*material);
        EXPECT_EQ(manager.Feature(NormalMap).isUsed, isBumpy) << light;
    }
    // Switching off one feature must not take another with it.
    manager.SetFeatureToggleValue(MainTexture, false);
    manager.UpdateMaterialInstance(*material);
    EXPECT_FALSE(manager.Feature(MainTexture).isEnabled);
    EXPECT_TRUE(manager.Feature(NormalMap).isEnabled);
}
