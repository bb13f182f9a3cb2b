/*
 * Places virtual cameras around a target and checks where the brain puts the real camera after
 * each frame. The brain takes the foremost enabled virtual camera and cuts or glides to it; that
 * camera works out its place from the target, its settings and the walls in between. Most
 * positions are worked out by hand from distances and angles. The tests with movement also limit
 * the change from frame to frame, so that a jump shows even when the end is right.
 */
#include "Engine/CameraRig/CameraBrain.h"
#include "Engine/CameraRig/FreeLookCamera.h"
#include "Engine/CameraRig/OffsetCamera.h"
#include "Engine/CameraRig/ThirdPersonCamera.h"
#include "Engine/Names.h"
#include "Engine/Physics/Colliders/BoxCollider.h"
#include "Engine/Physics/Physics.h"
#include "Engine/Render/Camera.h"
#include "TestSupport/TestWorld.h"

#include <gtest/gtest.h>

using namespace Engine;

namespace {

template<class T>
T& MakeCamera(const char* name, SceneObject* target, int priority = 10)
{
    T& camera = SceneObject::Create(name).AddComponent<T>();
    camera.follow = target;
    camera.priority = priority;
    // Without damping a camera stands in its final place after one frame, so positions can be
    // compared directly.
    camera.damping = 0;
    return camera;
}

void ExpectNear(Vector3 actual, Vector3 expected, float tolerance = 0.001f)
{
    EXPECT_LT(Distance(actual, expected), tolerance) << actual.x << ", " << actual.y << ", " << actual.z << " is not "
                                                     << expected.x << ", " << expected.y << ", " << expected.z;
}

struct NarrowExtension : CameraExtension {
    // Works on the finished view; 33 is used by no camera here, so it can only come from this
    // extension.
    void Finish(CameraView& view) override { view.fieldOfView = 33; }
};

} // namespace

struct CameraRig : testing::Test {
    // Comes first because members are made in this order and the objects below need a world.
    TestWorld world;
    SceneObject& real = SceneObject::Create("Real");
    Camera& camera = real.AddComponent<Camera>();
    CameraBrain& brain = real.AddComponent<CameraBrain>();
    SceneObject& target = SceneObject::Create("Target");
};

TEST_F(CameraRig, EachKindFindsItsPlace)
{
    // Switching cameras is then a cut, and each place can be checked after one frame.
    brain.blendSeconds = 0;
    target.SetPose({10, 1, 0}, Quaternion::Euler(30, 90, 0)); // Looks along x, downwards.
    auto& behind = MakeCamera<ThirdPersonCamera>("Behind", &target);
    behind.shoulderOffset = {0.5f, 0, 0};
    behind.distance = 2;
    world.RunFrames(1);
    // Two metres back along a view 30 degrees downwards are 2 * cos 30 along x and 2 * sin 30 = 1
    // upwards, so y is 2. The right of someone looking along x is -z, which gives the shoulder's
    // -0.5.
    ExpectNear(real.Position(), {10 - 2 * std::cos(30 * DegreesToRadians), 2, -0.5f});
    EXPECT_LT(Angle(real.Rotation(), target.Rotation()), 0.1f);
    behind.SetEnabled(false);

    auto& offset = MakeCamera<OffsetCamera>("Offset", &target);
    offset.lookAt = target;
    offset.offset = {0, 0, -4};
    world.RunFrames(1);
    // The height stays at 1 although the target looks down: the offset turns with its heading but
    // not with its pitch.
    ExpectNear(real.Position(), {6, 1, 0});
    ExpectNear(real.Forward(), {1, 0, 0});
    offset.turnsWithTarget = false;
    offset.angle = 180;
    world.RunFrames(1);
    // Now the target's heading no longer counts; the angle alone turns the offset from -4 to 4
    // along z.
    ExpectNear(real.Position(), {10, 1, 4});
    offset.Object().SetActive(false);

    auto& free = MakeCamera<FreeLookCamera>("Free", &target);
    free.lowest = 0;
    free.highest = 60;
    free.horizontal = 90;
    free.distance = 2;
    world.RunFrames(1);
    // A height of 2 at a distance of 2 means 30 degrees, the middle between lowest and highest.
    ExpectNear(real.Position(), {10 - 2 * std::cos(30 * DegreesToRadians), 2, 0});
}

TEST_F(CameraRig, StaysInFrontOfWalls)
{
    auto& behind = MakeCamera<ThirdPersonCamera>("Behind", &target);
    behind.obstacles = LayerMask::Everything();
    SceneObject& wall = SceneObject::Create("Wall");
    wall.AddComponent<BoxCollider>().SetSize({10, 10, 1});
    wall.SetPose({0, 0, -2.5f}, {});
    world.RunFrames(1);
    // The wall's near face is at -2.5 + 0.5 = -2, and the camera keeps 0.2 away from it.
    ExpectNear(real.Position(), {0, 0, -1.8f}, 0.01f);
    // Met at a slant, the wall is as far away.
    wall.SetPose(wall.Position(), Quaternion::Euler(0, 45, 0));
    world.RunFrames(1);
    // Measured in the wall's own axes: half its thickness, 0.5, and the same 0.2.
    EXPECT_NEAR(wall.ToLocal(real.Position()).z, 0.7f, 0.01f);

    wall.SetActive(false);
    world.RunFrames(1);
    // With the wall gone the camera doesn't leap back to its distance of 4 but takes its time.
    EXPECT_GT(real.Position().z, -2.5f);
    world.RunFrames(100);
    ExpectNear(real.Position(), {0, 0, -4}, 0.01f);
}

TEST_F(CameraRig, ComesForwardsBeforeATurnBringsAWallInItsWay)
{
    auto& behind = MakeCamera<ThirdPersonCamera>("Behind", &target);
    behind.obstacles = LayerMask::Everything();
    SceneObject& wall = SceneObject::Create("Wall");
    wall.AddComponent<BoxCollider>().SetSize({1, 10, 3});
    wall.SetPosition({-2, 0, 0});
    world.RunFrames(1);
    float last = real.Position().Length();
    for (float yaw = 0; yaw <= 90; yaw += 2) { // 100 degrees a second.
        target.SetRotation(Quaternion::Euler(0, yaw, 0));
        world.RunFrames(1);
        const float now = real.Position().Length();
        // The camera has to come from 4 to 1.3 in all. Doing so only once the wall is in the way
        // would take far more than 0.4 in one frame.
        EXPECT_GT(now, last - 0.4f) << yaw;
        // Coming forwards gently must not be bought by being behind the wall for a while: the line
        // from the target to the camera stays clear in every frame.
        EXPECT_FALSE(Physics::Raycast({}, real.Position(), now)) << yaw;
        last = now;
    }
    // The wall's face is at -1.5, less the 0.2 that is kept.
    ExpectNear(real.Position(), {-1.3f, 0, 0}, 0.01f);
}

TEST_F(CameraRig, ComesForwardsBeforeARunBringsAWallInItsWay)
{
    auto& behind = MakeCamera<ThirdPersonCamera>("Behind", &target);
    behind.obstacles = LayerMask::Everything();
    SceneObject& wall = SceneObject::Create("Wall");
    wall.AddComponent<BoxCollider>().SetSize({6, 10, 1});
    // Covers x from 2 to 8, so the run to 4 ends with the wall behind the target.
    wall.SetPosition({5, 0, -2.5f});
    const auto run = [&](float from, float to, float longestStep) {
        target.SetPosition({from, 0, 0});
        world.RunFrames(1);
        // The leap back to the start is far too long for a run, so the camera must be at its full
        // distance after a single frame.
        ExpectNear(real.Position(), {from, 0, -4}, 0.01f);
        float last = -4;
        for (float x = from; x <= to; x += 0.1f) { // 5 m/s.
            target.SetPosition({x, 0, 0});
            world.RunFrames(1);
            const float now = real.Position().z;
            // Only steps forwards are limited; falling back isn't checked.
            EXPECT_LT(now, last + longestStep) << x;
            last = now;
        }
        return last;
    };
    EXPECT_NEAR(run(-9, 4, 0.3f), -1.8f, 0.01f);
    // One that he can't get past: he leaps there, runs up to it, and stops.
    SceneObject& end = SceneObject::Create("End");
    end.AddComponent<BoxCollider>().SetSize({0.2f, 10, 1});
    // Its face is at 1.7, before the other wall begins at 2. The camera must not come forwards for
    // a wall that the target can't reach, so it may hardly move at all.
    end.SetPosition({1.8f, 0, 0});
    EXPECT_NEAR(run(-9, 1.4f, 0.01f), -4, 0.01f);
}

TEST_F(CameraRig, TheForemostCameraIsShownAndNoneLeavesTheRealOneAlone)
{
    const auto fieldOfView = [&](float value, int priority) -> VirtualCamera& {
        auto& made = MakeCamera<VirtualCamera>("Fixed", nullptr, priority);
        made.fieldOfView = value;
        return made;
    };
    brain.blendSeconds = 0;
    real.SetPosition({1, 2, 3});
    camera.fieldOfView = 70;
    world.RunFrames(1);
    // With no virtual camera the brain must leave both the place and the field of view as they
    // were set.
    EXPECT_EQ(real.Position(), Vector3(1, 2, 3));
    EXPECT_EQ(camera.fieldOfView, 70);

    auto& first = fieldOfView(41, 10);
    auto& second = fieldOfView(42, 10);
    auto& low = fieldOfView(43, 5);
    const auto shown = [&] {
        world.RunFrames(1);
        return camera.fieldOfView;
    };
    // At equal priority the one enabled last is shown.
    EXPECT_EQ(shown(), 42);
    first.Object().SetActive(false);
    // Switching it off and on makes it the latest again, ahead of the second.
    first.Object().SetActive(true);
    EXPECT_EQ(shown(), 41);
    second.priority = 11;
    EXPECT_EQ(shown(), 42);
    first.SetEnabled(false);
    DestroyNow(&second.Object());
    // One is disabled and the other destroyed, so the lower priority gets its turn.
    EXPECT_EQ(shown(), 43);
    low.Object().AddComponent<NarrowExtension>();
    EXPECT_EQ(shown(), 33);
}

TEST_F(CameraRig, SeveralRealCamerasShowTheSame)
{
    SceneObject& other = SceneObject::Create("Other");
    // Needs no Camera of its own, as only the pose is compared.
    other.AddComponent<CameraBrain>();
    MakeCamera<ThirdPersonCamera>("Behind", &target).damping = 1;
    for (int frame = 0; frame < 50; frame++) {
        target.SetPosition(target.Position() + Vector3(0, 0, 0.1f));
        world.RunFrames(1);
    }
    // A damped camera must move on once in a frame, not once for each brain that shows it, or the
    // two would be apart.
    EXPECT_EQ(other.Position(), real.Position());
    // Undamped it would be 4 behind; more than 5 shows that the damping was at work in this test.
    EXPECT_LT(real.Position().z, target.Position().z - 5); // It lags behind.
}

TEST_F(CameraRig, GlidesFromOneToTheNextAndFollowsWithoutJerks)
{
    auto& behind = MakeCamera<ThirdPersonCamera>("Behind", &target);
    behind.damping = 0.2f;
    auto& aim = MakeCamera<ThirdPersonCamera>("Aim", &target, 20);
    aim.distance = 1;
    aim.Object().SetActive(false);
    world.RunFrames(1);
    ExpectNear(real.Position(), {0, 0, -4}); // The first is cut to.

    Vector3 last = real.Position();
    for (int frame = 0; frame < 150; frame++) {
        target.SetPosition(target.Position() + Vector3(0, 0, 0.1f)); // 5 m/s.
        // On at 50, off at 60, on again at 70, so the last two changes begin while the glide
        // before is still under way.
        if (frame == 50 || frame == 60 || frame == 70)               // Also in the midst of a glide.
            aim.Object().SetActive(!aim.Object().IsActive());
        world.RunFrames(1);
        // The two cameras stand 3 apart while the target moves 0.1 a frame, so a cut between them
        // would break one of these limits.
        EXPECT_GT(real.Position().z, last.z - 0.05f) << frame;
        EXPECT_LT(real.Position().z, last.z + 0.3f) << frame;
        last = real.Position();
    }
    // The other camera was left on, and its distance is 1.
    ExpectNear(real.Position(), target.Position() - Vector3(0, 0, 1));

    target.SetPosition({200, 0, 0});
    aim.Object().SetActive(false);
    // In 1.2 s the glide must be over and the damping must have caught up with the leap.
    world.RunFrames(60);
    ExpectNear(real.Position(), {200, 0, -4});
}
