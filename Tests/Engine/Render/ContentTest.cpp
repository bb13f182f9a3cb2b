/*
 * Loads the materials, meshes and pictures that the resource lists name and checks that each can
 * be read and holds data. The loops pass trivially on an empty list, so each list is first checked
 * to have entries.
 */
#include "Engine/Meshes/Mesh.h"
#include "Engine/Names.h"
#include "Engine/Render/Material.h"
#include "Engine/Render/Texture.h"
#include "TestSupport/TestWorld.h"

#include <gtest/gtest.h>

using Engine::Resources;

TEST(RenderContent, EveryMaterialAndMeshIsRead)
{
    TestWorld world;
    const auto materials = Resources::List("Materials", ".json");
    const auto meshes = Resources::List("Meshes", ".json");
    EXPECT_FALSE(materials.empty() || meshes.empty());
    for (const std::string& path : materials)
        EXPECT_TRUE(Resources::Load<Engine::Material>(path)) << path;
    for (const std::string& path : meshes) {
        const auto* mesh = Resources::Load<Engine::Mesh>(path);
        EXPECT_TRUE(mesh && !mesh->vertices.empty()) << path;
    }
    // Comparing with an empty list, instead of asking whether the log is empty, prints the
    // messages when it fails.
    EXPECT_EQ(world.log, std::vector<std::string>());
}

TEST(RenderContent, EveryPictureIsDecoded)
{
    TestWorld world;
    const auto pictures = Resources::List("", ".png");
    EXPECT_FALSE(pictures.empty());
    for (const std::string& path : pictures) {
        const auto* texture = Resources::Load<Engine::Texture>(path);
        EXPECT_TRUE(texture && !texture->Pixels().empty()) << path;
    }
}
