/*
 * Checks what mesh renderers show and what a draw list makes of them. The first tests cover
 * meshes, bones, shapes and materials that belong to one renderer; the DrawList tests fill a world
 * with renderers, collect them through a hand-written matrix and look at the batches and poses
 * that result. Objects register with the world's RenderLists, so each test, and each case that
 * needs a fresh list, has its own TestWorld.
 */
#include "Engine/Render/Renderer.h"
#include "Engine/Names.h"
#include "Engine/Render/Frame/DrawList.h"
#include "Engine/Render/Frame/RenderLists.h"
#include "TestSupport/TestWorld.h"

#include <gtest/gtest.h>

using namespace Engine;

namespace {

// A bar from 0 to 2 along y that bends in its middle, with a shape that widens it.
std::unique_ptr<Mesh> MakeBar()
{
    auto mesh = std::make_unique<Mesh>();
    mesh->vertices = {{0, 0, 0}, {0.1f, 0, 0}, {0, 2, 0}, {0.1f, 2, 0}};
    mesh->parts = {{0, 2, 1, 1, 2, 3}};
    // The two lower corners hang wholly on bone 0, the two upper ones wholly on bone 1.
    mesh->boneWeights = {{{0}, {1}}, {{0}, {1}}, {{1}, {1}}, {{1}, {1}}};
    // Takes a point of the mesh into the space of its bone: the second bone sits at y = 1, so the
    // tip at 2 becomes 1.
    mesh->bindPoses = {Matrix4x4(), Matrix4x4::FromPose({0, -1, 0}, {}, Vector3::One())};
    // One offset for each vertex; the shape moves the two right-hand corners by 1 along x.
    mesh->blendShapes = {{"Wide", {{}, {1, 0, 0}, {}, {1, 0, 0}}}};
    return mesh;
}

} // namespace

TEST(MeshRenderer, ADentShowsOnOneObjectOnly)
{
    TestWorld world;
    auto& car = SceneObject::Create("Car");
    auto& renderer = car.AddComponent<MeshRenderer>();
    renderer.mesh = Mesh::Cube();
    // Cloned before the dent, while both renderers still show the common cube.
    auto& other = *Clone(car).GetComponent<MeshRenderer>();
    // The first call gives this renderer a mesh of its own, and later calls return the same one.
    Mesh& own = renderer.OwnMesh();
    own.vertices[0] = {-3, 0, 0};
    // Called once the vertices are written; the bounds read below have to include the moved
    // corner.
    own.Changed();
    EXPECT_EQ(&renderer.OwnMesh(), &own);
    EXPECT_EQ(renderer.DrawnMesh(), &own);
    EXPECT_FLOAT_EQ(renderer.WorldBounds().Minimum().x, -3);
    EXPECT_EQ(other.DrawnMesh(), &Mesh::Cube());
    EXPECT_FLOAT_EQ(other.WorldBounds().Minimum().x, -0.5f);
}

TEST(SkinnedMeshRenderer, BendsWithItsBonesAndTakesOnShapes)
{
    TestWorld world;
    auto& body = SceneObject::Create("Body");
    // Away from the origin, to tell the baked vertices, which are in the body's space, from the
    // bounds, which are in the world's.
    body.SetPosition({10, 0, 0});
    auto& top = SceneObject::Create("Top", &body);
    top.SetLocalPosition({0, 1, 0});
    top.SetLocalEulerAngles({0, 0, 90});
    auto& renderer = body.AddComponent<SkinnedMeshRenderer>();
    renderer.mesh = Resources::Keep(MakeBar());
    renderer.bones = {body, top};

    Mesh baked;
    renderer.Bake(baked);
    // The corner (0, 2, 0) is (0, 1, 0) to its bone, (-1, 0, 0) after the quarter turn, and (-1,
    // 1, 0) with the bone's height. In the world that is x = 9. Its neighbour ends up at y = 1.1,
    // hence the limits for the bounds.
    EXPECT_NEAR(Distance(baked.vertices[2], {-1, 1, 0}), 0, 0.001f);
    const Bounds bounds = renderer.WorldBounds();
    EXPECT_LE(bounds.Minimum().x, 9);
    EXPECT_GE(bounds.Maximum().y, 1.1f);

    renderer.blendShapeWeights = {0.5f};
    renderer.Bake(baked);
    // Half of the offset of 1 on top of 0.1 gives 0.6, while the source mesh keeps its 0.1.
    EXPECT_NEAR(Distance(baked.vertices[1], {0.6f, 0, 0}), 0, 0.001f);
    EXPECT_FLOAT_EQ(renderer.mesh->vertices[1].x, 0.1f);
}

TEST(DrawList, HoldsWhatIsSeenInFewCalls)
{
    TestWorld world;
    auto& red = Resources::Keep(Material::Make("Red", {1, 0, 0}));
    auto glass = Material::Make("Glass", {1, 1, 1, 0.5f});
    // The blend mode takes effect with ApplyProperties; the panes then count as blended.
    glass->SetFloat("_BlendMode", 2);
    glass->ApplyProperties();
    auto& kept = Resources::Keep(std::move(glass));
    const auto add = [](const char* name, Vector3 position, Material* material) -> MeshRenderer& {
        auto& object = SceneObject::Create(name);
        object.SetPosition(position);
        auto& renderer = object.AddComponent<MeshRenderer>();
        renderer.mesh = Mesh::Cube();
        renderer.materials = {material};
        return renderer;
    };
    add("NearPane", {0, 0, 5}, &kept);
    add("FarPane", {0, 0, 9}, &kept);
    // This object and the next three must each be missing for a different reason: behind the eye,
    // on a layer outside the mask, far too small, and switched off.
    add("Behind", {0, 0, -5}, &red);
    add("OtherLayer", {0, 0, 5}, &red).Object().SetLayer(5);
    add("Speck", {0, 0, 5}, &red).Object().SetLocalScale(Vector3::One() * 0.001f);
    add("Off", {0, 0, 5}, &red).SetEnabled(false);
    for (int i = 0; i < 10; i++)
        add("Box", {0, 0, 4 + i * 0.5f}, &red);

    // Looks along +z, up to 45 degrees aside.
    const Matrix4x4 toClip{{1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 1, 0, 0, -0.2f, 0}};
    DrawPoses poses;
    DrawList list;
    list.Collect(World::Current().Room<RenderLists>().renderers, {toClip, {}, LayerMask::Of({0}), 0.002f}, poses);
    // Ten boxes of the same mesh and material share one batch; the two panes make the other, which
    // comes after the solid one.
    ASSERT_EQ(list.Batches().size(), 2u);
    EXPECT_EQ(list.Batches()[0].poseCount, 10u);
    EXPECT_EQ(list.FirstBlended(), 1u);
    EXPECT_EQ(list.Batches()[1].poseCount, 2u);
    // The pane at 9 m comes before the one at 5 m, although it was added later: blended things are
    // drawn from far to near.
    EXPECT_FLOAT_EQ(poses.places[list.Batches()[1].firstPose].pose.rows[2].w, 9);
}

TEST(DrawList, SimplifiesAndLeavesOutWhatIsFarAndKnowsWhatALightReaches)
{
    TestWorld world;
    // One for each outcome: 90 m is beyond the view distance of 80, 50 m is beyond the 30 where
    // the far mesh takes over, and the other two show the full mesh.
    for (const float away : {90, 50, 10, 5}) {
        auto& renderer = SceneObject::Create("Bush").AddComponent<MeshRenderer>();
        renderer.Object().SetPosition({0, 0, away});
        renderer.mesh = Mesh::Sphere();
        renderer.farMesh = Mesh::Cube();
        renderer.farDistance = 30;
        renderer.viewDistance = 80;
    }
    // Stored by columns: x and y stay as they are and w becomes z, so dividing by w gives a view
    // of 45 degrees to each side.
    const Matrix4x4 toClip{{1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 1, 0, 0, -0.2f, 0}};
    // The light is 2 m above the bush at 5 m, whose radius is 0.5, and more than 5 m from the one
    // at 10 m.
    const Vector4 lights[] = {{0, 2, 5, 1 / 2.0f}};
    DrawPoses poses;
    DrawList list;
    list.Collect(World::Current().Room<RenderLists>().renderers, {.toClip = toClip, .pointLights = lights}, poses);
    std::vector<std::pair<const Mesh*, bool>> drawn;
    for (const auto& batch : list.Batches())
        drawn.emplace_back(batch.mesh, batch.isNearLight);
    // The two spheres share a mesh but not a batch, because only one of them is near the light.
    EXPECT_EQ(drawn, (decltype(drawn){{&Mesh::Sphere(), false}, {&Mesh::Sphere(), true}, {&Mesh::Cube(), false}}));
    EXPECT_EQ(poses.places.size(), 3u);
}

TEST(DrawList, LeavesOutWhatHousesHideAndShadowsThatNobodySees)
{
    struct Case {
        const char* name;
        Vector3 place;
        bool isSeen;
        bool castsShadow;
    };
    // From eye level along z, at two houses wall to wall, 6 m high. Shadows fall along z, twice as long as high.
    const Matrix4x4 toClip{{1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 1, 0, -2, -0.2f, 0}};
    // The eye is 2 m up and the houses reach from z = 20 to 28. The sight line to the ball above
    // the roofs passes them at nearly 8 m, over their 6 m. The ball round the corner spans slopes
    // of about 0.49 to 0.51, and the house ends at 10.1 / 20 = 0.505, so part of it shows.
    for (const auto& [name, place, isSeen, castsShadow] :
        {Case{"before them", {0, 0.5f, 15}, true, true}, {"behind their joint", {0, 0.5f, 50}, false, false},
            {"above the roofs", {0, 13, 50}, true, true}, {"half round the corner", {25, 0.5f, 50}, true, true},
            {"behind the eye", {0, 0.5f, -10}, false, false}, {"high behind the eye", {0, 10, -10}, false, true}}) {
        TestWorld world;
        // The houses meet at x = 0.1. The ball behind the joint sticks out past either one, so
        // only both together hide it.
        for (const float x : {-4.9f, 5.1f}) {
            auto& house = SceneObject::Create("House").AddComponent<MeshRenderer>();
            // The quarter turn lays the 10 m side along x, which makes the houses wall to wall;
            // they are 8 m deep.
            house.Object().SetPose({x, 3, 24}, Quaternion::Euler(0, 90, 0));
            house.Object().SetLocalScale({8, 6, 10});
            house.mesh = Mesh::Cube();
            // The whole cube is solid, so its bounds can serve as the box that hides what is
            // behind it.
            house.opaqueBox = Mesh::Cube().LocalBounds();
        }
        auto& ball = SceneObject::Create("Ball").AddComponent<MeshRenderer>();
        ball.Object().SetPosition(place);
        ball.mesh = Mesh::Sphere();

        const auto& renderers = World::Current().Room<RenderLists>().renderers;
        const DrawList::Viewer viewer{toClip, {0, 2, 0}};
        DrawPoses poses;
        DrawList seen;
        seen.Collect(renderers, viewer, poses);
        // The ball is the only sphere, so the count is 0 or 1 and can be compared with the flag.
        EXPECT_EQ(std::ranges::count(seen.Batches(), &Mesh::Sphere(), &DrawBatch::mesh), isSeen) << name;
        // From 10 m up and 10 m behind, the shadow lands 20 m further along, at z = 10 and in
        // view. The low ball's shadow ends behind the eye.
        EXPECT_EQ(seen.ShowsShadowOf(ball.WorldBounds(), viewer, Vector3(0, 1, -2).Normalized()), castsShadow) << name;
    }
}

TEST(Renderer, TakesOnThePoseThatTheMeshFileGives)
{
    TestWorld world;
    auto& renderer = SceneObject::Create("Heap").AddComponent<Engine::SkinnedMeshRenderer>();
    renderer.mesh = Engine::Resources::Load<Engine::Mesh>("Meshes/Tests/SinkingBox");
    // The top sinks by 1.5 times the weight: 2 - 0.75 is 1.25 at one half. A weight of 100 has to
    // give the same as 1.
    for (const auto& [weight, top] : {std::pair(0.0f, 2.0f), {0.5f, 1.25f}, {1.0f, 0.5f}, {100.0f, 0.5f}}) {
        renderer.blendShapeWeights = {weight};
        const Engine::Bounds bounds = renderer.DrawnMesh()->LocalBounds();
        EXPECT_NEAR(bounds.center.y + bounds.extents.y, top, 0.001f) << weight;
    }
}

TEST(Renderer, ChangesItsOwnMaterialForItselfAlone)
{
    TestWorld world;
    const auto shared = Engine::Material::Make("Belt", Color());
    auto& renderer = SceneObject::Create("Belt").AddComponent<Engine::MeshRenderer>();
    renderer.materials = {shared.get()};
    renderer.OwnMaterial(0)->SetTextureOffset("_MainTex", {0, 0.5f});
    EXPECT_EQ(renderer.OwnMaterial(0)->TextureOffset("_MainTex").y, 0.5f);
    // The copy has taken the shared material's place in the slot, so later calls change the copy
    // again.
    EXPECT_EQ(renderer.materials[0].Get(), renderer.OwnMaterial(0));
    EXPECT_EQ(shared->TextureOffset("_MainTex").y, 0);
    // There is no second slot, and the answer is null.
    EXPECT_FALSE(renderer.OwnMaterial(1));
}
