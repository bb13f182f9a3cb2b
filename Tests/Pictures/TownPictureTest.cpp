/*
 * Takes pictures of the town and the quarry from fixed places and compares them with those under
 * Grounds/. Each call of ExpectViews makes its own application and world, spawns the ground alone,
 * and moves one camera from view to view without running the world in between.
 */
#include "Engine/Application/Application.h"
#include "Engine/Render/Camera.h"
#include "Engine/Render/Screenshot.h"
#include "GameWorld.h"
#include "StoredPicture.h"

#include <gtest/gtest.h>

using namespace std::chrono_literals;

namespace {

struct View {
    const char* name;
    Vector3 position;
    Vector3 degrees;
    float fieldOfView = 52;
};

// Of the bare ground, so that missions and windows may change without new pictures.
void ExpectViews(const char* ground, std::initializer_list<View> views)
{
    const Engine::Application application({.isHeadless = true, .drawsHeadless = true});
    GameWorld world;
    world.Spawn(ground);
    world.Run(2s);
    auto& camera = SceneObject::Create("Camera").AddComponent<Camera>();
    camera.farDistance = 700;
    for (const auto& [name, position, degrees, fieldOfView] : views) {
        camera.Object().SetPose(position, Quaternion::Euler(degrees));
        camera.fieldOfView = fieldOfView;
        // Grows with the height of the camera: 10.5 for the view from 105 above, 0.24 for one at
        // 2.4.
        camera.nearDistance = position.y / 10;
        const auto picture = Engine::TakePicture();
        // A failure here leaves the function, so the remaining views of this ground are not
        // compared.
        ASSERT_TRUE(picture);
        ExpectAsStored(*picture, std::string("Grounds/") + name);
    }
}

} // namespace

TEST(Picture, TownLooksAsStored)
{
    ExpectViews("Grounds/Town",
        {{"TownFromAbove", {50, 105, 0}, {90, 0, 0}, 85}, {"TownYard", {86, 2.4f, 0}, {9, 90, 0}},
            {"TownSquare", {-34, 2.4f, -6}, {4, 55, 0}}, {"TownStreet", {-50, 2.4f, -52}, {5, 80, 0}}});
}

TEST(Picture, QuarryLooksAsStored)
{
    ExpectViews("Grounds/Quarry",
        {{"QuarryFromAbove", {0, 100, 0}, {90, 0, 0}, 62}, {"QuarryGate", {-66, 2.4f, 0}, {9, 90, 0}}});
}
