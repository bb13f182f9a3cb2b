/*
 * Asks the static physics queries for rays, spheres and boxes what they meet in small scenes. No
 * test here runs a frame, so the answers must fit the scene as it stands at the moment of the
 * query, with all moves and layer changes made just before. NamesOf turns hits into names, which
 * lets the tests compare whole lists.
 */
#include "Things.h"

#include "Engine/Physics/Colliders/CapsuleCollider.h"
#include "Engine/Physics/Colliders/MeshCollider.h"
#include "Engine/Physics/Colliders/SphereCollider.h"
#include "Engine/Physics/Physics.h"
#include "TestSupport/TestWorld.h"

#include <gmock/gmock.h>

#include <functional>

using namespace Engine;
using testing::ElementsAre;
using testing::UnorderedElementsAre;

namespace {

// Makes a cube of 1 m about the origin and hands it to Resources, so the reference outlives this
// function.
Mesh& MakeCubeMesh()
{
    auto mesh = std::make_unique<Mesh>();
    // The bits of i choose the corner: 1 for x, 2 for y, 4 for z. So i = 5 gives {0.5, -0.5, 0.5}.
    for (int i = 0; i < 8; i++)
        mesh->vertices.push_back({i & 1 ? 0.5f : -0.5f, i & 2 ? 0.5f : -0.5f, i & 4 ? 0.5f : -0.5f});
    // Two triangles for each of the six sides, wound so that the cross product of their edges
    // points outwards. A change of order would turn a side round, and the ray from outside might
    // miss it.
    mesh->parts = {
        {0, 2, 3, 0, 3, 1, 4, 5, 7, 4, 7, 6, 0, 1, 5, 0, 5, 4, 2, 6, 7, 2, 7, 3, 0, 4, 6, 0, 6, 2, 1, 3, 7, 1, 7, 5}};
    return Resources::Keep(std::move(mesh));
}

// Keeps the order of the hits, so ElementsAre on the result also checks that they run from near to
// far.
std::vector<std::string> NamesOf(const std::vector<RayHit>& hits)
{
    std::vector<std::string> names;
    for (const RayHit& hit : hits)
        names.push_back(hit.object->Name());
    return names;
}

} // namespace

// Each shape stands at z 10 and is scaled by 2, so its front is at 10 - 2 x 0.5 = 9. All of the
// distances below are measured against that front.
TEST(PhysicsQueries, RaysHitEveryShapeExactly)
{
    const std::pair<const char*, std::function<void(SceneObject&)>> shapes[] = {
        {"box", [](SceneObject& object) { object.AddComponent<BoxCollider>(); }},
        {"sphere", [](SceneObject& object) { object.AddComponent<SphereCollider>(); }},
        {"capsule", [](SceneObject& object) { object.AddComponent<CapsuleCollider>(); }},
        {"mesh", [](SceneObject& object) { object.AddComponent<MeshCollider>().SetSharedMesh(&MakeCubeMesh()); }},
        {"hull",
            [](SceneObject& object) {
                auto& collider = object.AddComponent<MeshCollider>();
                collider.SetSharedMesh(&MakeCubeMesh());
                collider.SetConvex(true);
            }},
    };
    for (const auto& [name, add] : shapes) {
        SCOPED_TRACE(name);
        TestWorld world;
        SceneObject& object = SceneObject::Create(name);
        object.SetPosition({0, 0, 10});
        object.SetLocalScale({2, 2, 2});
        add(object);
        for (const float distance : {Physics::Endless, 50.0f, 9.1f}) {
            // The direction has length 3, but the distance must still come out in metres as 9 and
            // not as 3. The last limit, 9.1, is just enough; 8.9 below falls short.
            const auto hit = Physics::Raycast({}, {0, 0, 3}, distance);
            ASSERT_TRUE(hit);
            EXPECT_EQ(hit->object, &object);
            EXPECT_NEAR(hit->distance, 9, 0.006f);
            EXPECT_NEAR(hit->point.z, 9, 0.006f);
            EXPECT_NEAR(hit->normal.z, -1, 0.001f);
        }
        EXPECT_FALSE(Physics::Raycast({}, {0, 0, 1}, 8.9f));
        EXPECT_FALSE(Physics::Raycast({0, 0, 10}, {0, 0, 1})); // From inside.
        // From 8.5 to the front is 0.5 m, so a radius of 0.55 touches and one of 0.45 doesn't.
        EXPECT_TRUE(Physics::CheckSphere({0, 0, 8.5f}, 0.55f));
        EXPECT_FALSE(Physics::CheckSphere({0, 0, 8.5f}, 0.45f));
        // The string_view compares the text and not the pointers. The hull is made from the same
        // mesh but is filled, so it counts as touched from within.
        EXPECT_EQ(Physics::CheckSphere({0, 0, 10}, 0.1f), std::string_view(name) != "mesh"); // A mesh is hollow.
        // Half sizes. Turned by 90 degrees about y, the long side points along z and reaches 8.5 +
        // 0.55 = 9.05, past the front; unturned it reaches only 8.6.
        const Vector3 plank{0.55f, 0.01f, 0.1f};
        EXPECT_TRUE(Physics::CheckBox({0, 0, 8.5f}, plank, Quaternion::Euler(0, 90, 0)));
        EXPECT_FALSE(Physics::CheckBox({0, 0, 8.5f}, plank, {}));
    }
}

TEST(PhysicsQueries, SeeWhatStandsWhereNow)
{
    TestWorld world;
    SceneObject& still = MakeBox("Still", {0, 0, 5});
    SceneObject& body = MakeCrate({0, 0, 10}, Vector3::One(), "Body").Object();
    SceneObject& child = MakeBox("Child", {0, 0, 12}, Vector3::One(), &body);
    EXPECT_THAT(NamesOf(Physics::RaycastAll({}, {0, 0, 1})), ElementsAre("Still", "Body", "Child"));
    still.SetPosition({0, 0, 20});
    // Takes the child along to {5, 0, 12}, so both leave the ray and only Still is left.
    body.SetPosition({5, 0, 10});
    EXPECT_THAT(NamesOf(Physics::RaycastAll({}, {0, 0, 1})), ElementsAre("Still"));
    // A position in the world, not relative to the body, so the child is back on the ray in front
    // of Still.
    child.SetPosition({0, 0, 3});
    EXPECT_THAT(NamesOf(Physics::RaycastAll({}, {0, 0, 1})), ElementsAre("Child", "Still"));
    still.SetActive(false);
    EXPECT_THAT(NamesOf(Physics::RaycastAll({}, {0, 0, 1})), ElementsAre("Child"));
    // The child has no body of its own, so the hit names the one of its parent.
    EXPECT_EQ(Physics::Raycast({}, {0, 0, 1})->body, body.GetComponent<RigidBody>());
}

TEST(PhysicsQueries, ChooseByLayerAndTrigger)
{
    TestWorld world;
    const auto make = [](std::string name, float z, int layer, bool isTrigger) {
        SceneObject& object = SceneObject::Create(std::move(name));
        object.SetLayer(layer);
        object.SetPosition({0, 0, z});
        object.AddComponent<BoxCollider>().SetTrigger(isTrigger);
    };
    // A query without a mask leaves out this layer, while LayerMask::Everything() includes it.
    make("Glass", 3, Layers::IgnoreRaycast, false);
    make("Zone", 4, 5, true);
    make("Wall", 6, 5, false);
    make("Tree", 8, 6, false);
    // Passes on none, one or both of the mask and the trigger choice, so that the defaults of
    // RaycastAll are tested too.
    const auto all = [](auto... query) { return NamesOf(Physics::RaycastAll({}, {0, 0, 1}, 100, query...)); };
    EXPECT_THAT(all(), ElementsAre("Zone", "Wall", "Tree"));
    EXPECT_THAT(all(LayerMask::Everything()), ElementsAre("Glass", "Zone", "Wall", "Tree"));
    EXPECT_THAT(all(LayerMask::Of({5})), ElementsAre("Zone", "Wall"));
    EXPECT_THAT(all(LayerMask::Of({5}), Triggers::Ignore), ElementsAre("Wall"));
    // The sphere reaches all four boxes. The mask drops Glass and the trigger choice drops Zone,
    // which leaves Wall and Tree.
    EXPECT_EQ(Physics::OverlapSphere({0, 0, 5}, 10, LayerMask::Of({5, 6}), Triggers::Ignore).size(), 2u);
    // The collider exists already, so the new layer must reach it without a frame in between.
    Scenes::FindObject("Tree")->SetLayer(5);
    EXPECT_THAT(all(LayerMask::Of({5})), ElementsAre("Zone", "Wall", "Tree"));
}
