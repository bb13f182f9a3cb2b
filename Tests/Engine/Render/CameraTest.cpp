/*
 * Checks that a camera turns world points into screen points and back, that its ray and its
 * matrices give the same answer, and which camera counts as the main one. One point is followed
 * through all the conversions, so a sign or axis that is wrong in just one of them shows up.
 */
#include "Engine/Render/Camera.h"
#include "Engine/Application/Application.h"
#include "Engine/Names.h"
#include "TestSupport/TestWorld.h"

#include <gtest/gtest.h>

using Engine::Camera;

TEST(Camera, ScreenAndWorldAnswerEachOther)
{
    TestWorld world;
    auto& object = SceneObject::Create("Camera");
    object.SetPose({1, 2, 3}, Quaternion::Euler(0, 90, 0));
    auto& camera = object.AddComponent<Camera>();
    const auto& screen = Engine::Application::Screen();
    const Vector2 middle{screen.width / 2.0f, screen.height / 2.0f};

    // Ahead is +x now, its right side -z.
    EXPECT_NEAR(Distance(camera.ScreenToWorld({middle.x, middle.y, 50}), {51, 2, 3}), 0, 0.001f);
    // From the camera at (1, 2, 3) this point is 10 ahead, 1 up and 1 to the right, hence beyond
    // the middle both ways and with a depth of 10.
    const Vector3 seen = camera.WorldToScreen({11, 3, 2});
    EXPECT_GT(seen.x, middle.x);
    EXPECT_GT(seen.y, middle.y);
    EXPECT_NEAR(seen.z, 10, 0.001f);
    EXPECT_NEAR(Distance(camera.ScreenToWorld(seen), {11, 3, 2}), 0, 0.001f);
    // A point behind the camera is told by its negative depth.
    EXPECT_LT(camera.WorldToScreen({-9, 2, 3}).z, 0);
    const Engine::Ray ray = camera.ScreenRay({seen.x, seen.y});
    EXPECT_NEAR(Distance(ray.direction, (Vector3(11, 3, 2) - object.Position()).Normalized()), 0, 0.001f);

    // The matrices agree.
    const Matrix4x4 toClip = camera.ProjectionMatrix() * camera.ViewMatrix();
    // The matrix is stored column by column, so a row takes every fourth element; the last one is
    // the shift, for a w of 1.
    const auto row = [&](int i) {
        return toClip.m[i] * 11 + toClip.m[4 + i] * 3 + toClip.m[8 + i] * 2 + toClip.m[12 + i];
    };
    // Division by w gives -1 to 1 across the screen; adding 1 and multiplying by half the size
    // gives pixels.
    EXPECT_NEAR((row(0) / row(3) + 1) * middle.x, seen.x, 0.01f);
    EXPECT_NEAR((row(1) / row(3) + 1) * middle.y, seen.y, 0.01f);
}

TEST(Camera, MainIsTheTaggedOneThatIsOn)
{
    TestWorld world;
    auto& walking = SceneObject::Create("Walking");
    auto& driving = SceneObject::Create("Driving");
    for (SceneObject* object : {&walking, &driving})
        object->SetTag("MainCamera");
    auto& back = walking.AddComponent<Camera>();
    auto& front = driving.AddComponent<Camera>();
    back.depth = 1;
    EXPECT_EQ(Camera::Main(), &back);
    // The camera with depth 1 comes last although it was added first.
    EXPECT_EQ(Camera::All(), (std::vector<Camera*>{&front, &back}));
    walking.SetActive(false);
    EXPECT_EQ(Camera::Main(), &front);
    driving.SetActive(false);
    EXPECT_EQ(Camera::Main(), nullptr);
}
