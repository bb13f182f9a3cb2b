/*
 * Checks the geometry of ready-made shapes, of meshes with simpler versions, and of profiles built
 * from an outline. Shell walks a mesh's triangles and yields a signed volume, which comes out
 * right only if the surface is closed and its triangles face outwards.
 */
#include "Engine/Meshes/MeshBuilder.h"
#include "Engine/Names.h"
#include "TestSupport/TestWorld.h"

#include <gtest/gtest.h>

using Engine::Mesh;

namespace {

// Triangles that face away from the middle, and the volume that they enclose.
struct Shell {
    int outwards = 0;
    int all = 0;
    float volume = 0;

    explicit Shell(const Mesh& mesh)
    {
        for (const auto& part : mesh.parts) {
            for (std::size_t i = 0; i < part.size(); i += 3) {
                const Vector3 a = mesh.vertices[part[i]];
                const Vector3 normal = Cross(mesh.vertices[part[i + 1]] - a, mesh.vertices[part[i + 2]] - a);
                all++;
                // The winding must agree with the stored normal and point away from the origin.
                // That suits shapes bulging round the origin; a hollow profile has faces that look
                // inwards, so its test uses the volume alone.
                outwards += Dot(normal, mesh.normals[part[i]]) > 0 && Dot(normal, a) > 0;
                // Each triangle spans a tetrahedron with the origin. In a unit cube the normal's
                // length is 1 and the face is 0.5 away, so 12 triangles of 0.5 / 6 make 1.
                volume += Dot(normal, a) / 6;
            }
        }
    }
};

} // namespace

TEST(Mesh, SimpleShapesAreClosedAndFaceOutwards)
{
    TestWorld world;
    struct Case {
        const char* name;
        Vector3 extents;
        float volume;
    };
    // Flat facets cut a little off the round shapes: an ideal sphere would have 0.524 and a
    // cylinder 0.785.
    for (const auto& [name, extents, volume] : {Case{"Cube", {0.5f, 0.5f, 0.5f}, 1},
             {"SoftCube", {0.5f, 0.5f, 0.5f}, 0.98f}, {"Sphere", {0.5f, 0.5f, 0.5f}, 0.49f},
             {"Cylinder", {0.5f, 0.5f, 0.5f}, 0.765f}, {"Capsule", {0.5f, 1, 0.5f}, 1.26f}}) {
        const auto* mesh = Engine::Resources::Load<Mesh>(std::string("Shapes/") + name);
        ASSERT_TRUE(mesh) << name;
        const Shell shell(*mesh);
        EXPECT_EQ(shell.outwards, shell.all) << name;
        EXPECT_NEAR(shell.volume, volume, 0.02f) << name;
        EXPECT_NEAR(Distance(mesh->LocalBounds().extents, extents), 0, 0.001f) << name;
    }
}

TEST(Mesh, AFileBringsSimplerOnesOfTheSameShapeUntilItIsChanged)
{
    TestWorld world;
    for (const char* path : {"Meshes/Characters/Person", "Meshes/Cars/Van"}) {
        Mesh& mesh = *Engine::Resources::Load<Mesh>(path);
        // No simpler version is that close, so the mesh returns itself.
        EXPECT_EQ(&mesh.SimplestWithin(0.01f), &mesh) << path;
        for (const float deviation : {0.03f, 0.1f}) {
            const Mesh& simpler = mesh.SimplestWithin(deviation);
            EXPECT_LT(simpler.TriangleCount(), mesh.TriangleCount() * 4 / 5) << path;
            EXPECT_LT(Distance(simpler.LocalBounds().extents, mesh.LocalBounds().extents), deviation) << path;
            EXPECT_EQ(simpler.bindPoses.size(), mesh.bindPoses.size()) << path;
        }
        mesh.Changed();
        // After a change the simpler versions no longer match, so even a wide tolerance gives the
        // mesh itself.
        EXPECT_EQ(&mesh.SimplestWithin(1), &mesh) << path;
    }
}

TEST(Mesh, AHollowProfileIsClosedWhicheverWayItsOutlineRuns)
{
    std::vector<Vector2> bucket{{0, 0}, {3, 0}, {3, 1}, {1, 1}, {1, 2}, {3, 2}, {3, 3}, {0, 3}};
    for (const float bevel : {0.0f, 0.0f, 0.1f}) {
        // Turned round in each pass: the straight edge is tried in both directions, the bevel in
        // one.
        std::ranges::reverse(bucket);
        Engine::MeshBuilder builder;
        builder.Profile(bucket, 2, bevel);
        const auto mesh = builder.Finish();
        // The outline is 16 long. A bevel cuts bevel² / 2 off each unit of it at both ends, so 0.1
        // takes 0.16 from the 14, which is the area of 9 - 2 times the depth of 2.
        const float rim = 16 * bevel * bevel;
        EXPECT_NEAR(Shell(*mesh).volume, 7 * 2 - rim, 0.01f);
        EXPECT_NEAR(Distance(mesh->LocalBounds().extents, {1, 1.5f, 1.5f}), 0, 0.001f);
    }
}
