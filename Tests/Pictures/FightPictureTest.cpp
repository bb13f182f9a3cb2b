/*
 * Runs the scene Samples/Fight up to two chosen moments, an aim with the pistol and the time after
 * an explosive object takes damage, and compares them with the pictures stored under Fight/. In
 * both tests the application is made before the world and so outlives it. The time run between the
 * steps decides what the picture shows, so a changed duration needs a new picture.
 */
#include "Engine/Application/Application.h"
#include "Engine/CameraRig/VirtualCamera.h"
#include "Engine/Render/Screenshot.h"
#include "Game/Base/Economy/EquippedWeapons.h"
#include "Game/Base/Windows.h"
#include "Game/Front/Screens/Play/GameplayWindow.h"
#include "Game/Town/Shell/Weapons/ExplosiveObject.h"
#include "GameWorld.h"
#include "StoredPicture.h"

#include <gtest/gtest.h>

using namespace std::chrono_literals;

namespace {

// With the same people at the same moment of their breath, whatever the modules draw as they start.
struct Fight : GameWorld {
    Fight()
    {
        StartServices();
        // Seeded after the services and before the scene, so that draws made by the starting
        // services do not shift those of the scene.
        Engine::Random::SetSeed(33);
        Engine::Scenes::Load("Samples/Fight");
    }
};

void ExpectPicture(const std::string& name)
{
    const auto picture = Engine::TakePicture();
    // A failure here leaves only this helper; the test that called it goes on.
    ASSERT_TRUE(picture);
    ExpectAsStored(*picture, "Fight/" + name);
}

} // namespace

TEST(Picture, AimLooksAsStored)
{
    const Engine::Application application({.isHeadless = true, .drawsHeadless = true});
    Fight world;
    EquippedWeapons::SetEquipedGunName("pistol");
    world.Run(1s);
    HideWindow<GameplayWindow>();
    world.Run(0.5s);
    GameInput::Ins->ChangelAimInput(true);
    world.Run(0.8s);
    ExpectPicture("Aim");
}

TEST(Picture, FallLooksAsStored)
{
    const Engine::Application application({.isHeadless = true, .drawsHeadless = true});
    Fight world;
    SceneObject& eye = SceneObject::Create("Eye");
    eye.SetPosition({2, 2.2f, 1.5f});
    eye.LookAt({1.5f, 1.3f, 9});
    auto& camera = eye.AddComponent<Engine::VirtualCamera>();
    camera.priority = 100;
    camera.fieldOfView = 40;
    world.RunFrames(1);
    HideWindow<GameplayWindow>();
    world.Run(1s);
    Engine::Scenes::FindFirst<ExplosiveObject>()->TakeDamage(100);
    world.Run(0.9s);
    ExpectPicture("Fall");
}
