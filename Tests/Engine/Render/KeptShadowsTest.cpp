/*
 * Checks how much shadow work is planned from one picture to the next when nothing, an object or
 * the camera moves. ShadowScene keeps one KeptShadows across pictures; NextPicture plans a picture
 * with it and boils the plan down to a Work, which the tests compare. The order of the pictures
 * matters, as each plan depends on those before it.
 */
#include "Engine/Render/Frame/KeptShadows.h"
#include "Engine/Names.h"
#include "Engine/Render/Camera.h"
#include "Engine/Render/Frame/FrameValues.h"
#include "Engine/Render/Frame/RenderLists.h"
#include "Engine/Render/Renderer.h"
#include "TestSupport/TestWorld.h"

#include <gtest/gtest.h>

using namespace Engine;

namespace {

// The tile counts are sums over the whole plan, but still and moving are those of the fullest
// single copy. An empty Work therefore means that the picture needs no shadow work.
struct Work {
    int outdated = 0; // Tiles.
    int restored = 0;
    int saved = 0;
    std::size_t still = 0;
    std::size_t moving = 0;
    bool operator==(const Work&) const = default;
};

// A camera above a wide floor, with a box on it.
struct ShadowScene {
    // Declared first, because the initialisers of the camera and the box create objects in it; it
    // is also destroyed last.
    TestWorld world;
    Camera& camera = SceneObject::Create("Camera").AddComponent<Camera>();
    MeshRenderer& box = Add("Box", {0, 0.5f, 20}, Vector3::One());
    KeptShadows shadows;

    ShadowScene()
    {
        // The floor casts no shadow, so the box is the only object that the counts can contain.
        Add("Floor", {0, -0.5f, 0}, {200, 1, 200}).castsShadows = false;
        camera.Object().SetPose({0, 3, 0}, Quaternion::Euler(10, 0, 0));
    }
    static MeshRenderer& Add(const char* name, Vector3 position, Vector3 scale)
    {
        auto& renderer = SceneObject::Create(name).AddComponent<MeshRenderer>();
        renderer.Object().SetPosition(position);
        renderer.Object().SetLocalScale(scale);
        renderer.mesh = Mesh::Cube();
        return renderer;
    }
    // Lists, poses and plan are made anew for each picture; only the shadows member carries
    // anything over. Collect has to run before Plan, which reads what is seen.
    Work NextPicture()
    {
        const auto& renderers = World::Current().Room<RenderLists>().renderers;
        const FrameValues values(camera);
        const DrawList::Viewer viewer{values.toClip, camera.Object().Position()};
        DrawPoses poses;
        DrawList seen;
        ShadowPlan plan;
        seen.Collect(renderers, viewer, poses);
        shadows.Plan(renderers, viewer, seen, values, 2048, poses, plan);
        Work work;
        for (const auto& row : plan.outdated)
            work.outdated += row.length;
        for (const auto& row : plan.restored)
            work.restored += row.length;
        for (const auto& row : plan.saved)
            work.saved += row.length;
        for (const auto& copy : plan.copies) {
            // The greatest count, not the sum, as the same box may stand in several copies.
            work.still = std::max(work.still, copy.still.size());
            work.moving = std::max(work.moving, copy.moving.size());
        }
        return work;
    }
};

} // namespace

TEST(KeptShadows, DrawsAgainWhatHasMovedAndWhereItStood)
{
    ShadowScene scene;
    const Work first = scene.NextPicture();
    EXPECT_GT(first.outdated, 100);
    EXPECT_EQ(first.saved, 0);
    EXPECT_EQ(first.still, 1u);
    EXPECT_EQ(scene.NextPicture(), Work());

    // The box changes from still to moving: a few tiles are drawn again without it and saved, and
    // it is drawn over them.
    scene.box.Object().SetPosition({1, 0.5f, 20});
    const Work moved = scene.NextPicture();
    EXPECT_GT(moved.outdated, 0);
    EXPECT_LT(moved.outdated, 10);
    EXPECT_EQ(moved.still, 0u);
    EXPECT_GT(moved.saved, 0);
    EXPECT_EQ(moved.moving, 1u);
    // The next picture brings back just the saved tiles and draws the moving box on them; no tile
    // is outdated.
    EXPECT_EQ(scene.NextPicture(), (Work{.restored = moved.saved, .moving = 1}));

    Work last;
    // After standing for a while the box counts as still again, and the work falls back to none.
    for (int i = 0; i < 40; i++)
        last = scene.NextPicture();
    EXPECT_EQ(last, Work());
    scene.box.SetEnabled(false);
    // The tiles where the box stood are outdated, though nothing is left to draw in them.
    const Work gone = scene.NextPicture();
    EXPECT_GT(gone.outdated, 0);
    EXPECT_EQ(gone.still + gone.moving, 0u);
}

TEST(KeptShadows, DrawsOnlyWhatComesIntoView)
{
    ShadowScene scene;
    const int all = scene.NextPicture().outdated;
    scene.camera.Object().SetPosition({0, 3, 3});
    const int ahead = scene.NextPicture().outdated;
    EXPECT_GT(ahead, 0);
    EXPECT_LT(ahead, all / 4);
    // The box has gone out of the map and comes back.
    scene.camera.Object().SetPosition({0, 3, 300});
    // Planned only for its effect on the kept shadows; the result is of no interest.
    scene.NextPicture();
    scene.camera.Object().SetPosition({0, 3, 0});
    // The box has not moved, but its tiles were lost meanwhile, so it must be drawn again.
    EXPECT_EQ(scene.NextPicture().still, 1u);
}
