/*
 * Checks the measures of cargo in a hold: the scale of a piece, random points on a mesh and the
 * grid points that are kept. Each test creates its GameWorld before its objects. All use the same
 * cube mesh, with sides of one metre, so the expected numbers follow from its half side of 0.5 and
 * its surface of 6.
 */
#include "Engine/Physics/Colliders/BoxCollider.h"
#include "Engine/Physics/Colliders/MeshCollider.h"
#include "Engine/Render/Renderer.h"
#include "Game/Missions/Cargo/MeshSurface.h"
#include "Game/Missions/Cargo/TransportingGrid.h"
#include "Game/Missions/Cargo/TransportingMaterial.h"
#include "GameWorld.h"

#include <gtest/gtest.h>

TEST(HoldMeasures, APieceIsScaledByItsSurfaceWhereThatIsAboveOne)
{
    GameWorld world;
    SceneObject& cube = SceneObject::Create("Cube");
    cube.AddComponent<MeshRenderer>().mesh = Resources::Load<Mesh>("Shapes/Cube");
    SceneObject& bare = SceneObject::Create("Bare");
    // The cube gets 3 / 6 = 0.5. The piece without a mesh has no surface to divide by and takes
    // the full 3. The empty entry between them must be skipped.
    TransportingMaterial::ChangeMaterialSize(
        {cube.AddComponent<TransportingMaterial>(), {}, bare.AddComponent<TransportingMaterial>()}, 3);
    EXPECT_FLOAT_EQ(cube.LocalScale().x, 0.5f);
    EXPECT_FLOAT_EQ(bare.LocalScale().x, 3);
}

TEST(HoldMeasures, RandomPointsLieOnTheCollider)
{
    GameWorld world;
    SceneObject& cube = SceneObject::Create("Cube");
    cube.SetPosition({10, 0, 0});
    EXPECT_EQ(MeshSurface::GetRandomPointFromMeshCollider(cube), cube.Position());
    cube.AddComponent<Engine::MeshCollider>().SetSharedMesh(Resources::Load<Mesh>("Shapes/Cube"));
    for (int i = 0; i < 20; i++) {
        const Vector3 point = MeshSurface::GetRandomPointFromMeshCollider(cube) - cube.Position();
        EXPECT_NEAR(std::max({std::abs(point.x), std::abs(point.y), std::abs(point.z)}), 0.5f, 0.001f);
    }
}

TEST(HoldMeasures, TheGridKeepsThePointsThatAreOpenAbove)
{
    GameWorld world;
    SceneObject& hold = SceneObject::Create("Hold");
    auto& floor = hold.AddComponent<Engine::MeshCollider>();
    floor.SetSharedMesh(Resources::Load<Mesh>("Shapes/Cube"));
    auto& lid = SceneObject::Create("Lid").AddComponent<BoxCollider>();
    lid.SetCenter({0.5f, 3, 0});
    auto& grid = hold.AddComponent<TransportingGrid>();
    grid.meshCollider = floor;
    grid.gridResolution = {1, 1, 1};
    // Eight corners: a metre above and below the cube, half of them under the lid.
    grid.padding = {0.2f, -1, 0.2f};
    world.RunFrames(1);

    // The corners lie at 0.3 in x and z and 1.5 in y, with either sign. Only the two above the
    // cube at positive x are lost to the lid, so 8 - 2 = 6 stay, those below the cube included.
    ASSERT_EQ(grid.insideLocalPoints.size(), 6);
    for (const Vector3 point : grid.insideLocalPoints)
        EXPECT_FALSE(point.x > 0 && point.y > 0);
}
