/*
 * Checks that a material's numeric properties decide its shader keywords and its place in the
 * render queue, and that a copy is independent. The numbers are set first and take effect together
 * in ApplyProperties.
 */
#include "Engine/Render/Material.h"
#include "Engine/Names.h"
#include "TestSupport/TestWorld.h"

#include <gtest/gtest.h>

using Engine::Material;

TEST(Material, PropertiesChooseKeywordsAndBlending)
{
    TestWorld world;
    auto material = Material::Make("Glass", {1, 0, 0, 0.5f});
    EXPECT_TRUE(material->IsKeywordEnabled("LIGHTING_LAMBERT") && material->IsKeywordEnabled("USE_COLOR"));
    EXPECT_EQ(material->RenderQueue(), -1);

    material->SetFloat("_LightMode", 3);
    material->SetFloat("_ColorMode", 2);
    material->SetFloat("_ReflMode", 1);
    material->SetFloat("_BlendMode", 2);
    material->ApplyProperties();
    for (const char* keyword : {"LIGHTING_BLINNPHONG", "USE_COLOR_AND_VC", "USE_SKYBOX", "_ALPHABLEND_ON"})
        EXPECT_TRUE(material->IsKeywordEnabled(keyword)) << keyword;
    // LIGHTING_LAMBERT and USE_COLOR were on at the start, so choosing another mode also has to
    // switch the former keyword off.
    for (const char* keyword : {"LIGHTING_LAMBERT", "USE_COLOR", "USE_REFLECTIONS", "_ALPHAPREMULTIPLY_ON"})
        EXPECT_FALSE(material->IsKeywordEnabled(keyword)) << keyword;
    EXPECT_EQ(material->RenderQueue(), 3000);
    EXPECT_EQ(material->GetFloat("_FeatureMask"), 1 + 8);

    const auto copy = material->Copy();
    // Changes the copy alone; the original's colour is checked below.
    copy->SetColor("_Color", Color());
    EXPECT_EQ(copy->Name(), "Glass");
    EXPECT_TRUE(copy->IsKeywordEnabled("USE_SKYBOX"));
    EXPECT_EQ(material->GetColor("_Color"), Color(1, 0, 0, 0.5f));
}
