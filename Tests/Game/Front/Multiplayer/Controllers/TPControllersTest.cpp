/*
 * Checks the free-look camera and the walking that goes by its direction, driven by simulated keys
 * and mouse. The fixture switches this mode on with K, and the last test leaves it with the same
 * key. Sensitivity and axes are set before each test, so that a given movement of the mouse yields
 * a known angle.
 */
#include "Engine/CameraRig/FreeLookCamera.h"
#include "Engine/Input/Input.h"
#include "Game/Base/TakesKeys.h"
#include "Game/Front/Multiplayer/Controllers/TPCameraController.h"
#include "GameWorld.h"

#include <gtest/gtest.h>

using namespace std::chrono_literals;

namespace {

struct FreeLookWorld : GameWorld {
    FreeLookWorld()
    {
        Launch("Samples/Kit");
        DestroyNow(Scenes::FindObject("LoadingScreen"));
        Run(1s);
        Tap(Key::K);
        camera = Scenes::FindFirst<Engine::FreeLookCamera>();
        camera->Object().GetComponent<TPCameraController>()->_mouseSensitivity = 0.9f;
        TPCameraController::ResetAxis();
    }
    void Tap(Key key)
    {
        // Two frames let the press be noticed, and half a second lets what it started come to an
        // end.
        Input::Press(key);
        RunFrames(2);
        Input::Release(key);
        Run(0.5s);
    }
    void MoveMouse(Vector2 pixels)
    {
        Input::MoveMouseBy(pixels);
        RunFrames(2);
    }
    // How far the player gets in a fifth of a second.
    Vector3 Step(std::initializer_list<Key> keys)
    {
        const Vector3 start = Player::Instance->Object().Position();
        for (const Key key : keys)
            Input::Press(key);
        RunFrames(10);
        // The keys are released before measuring, and the two frames that follow still count
        // towards the step.
        Input::ReleaseAll();
        RunFrames(2);
        return (Player::Instance->Object().Position() - start).Flat();
    }

    Ref<Engine::FreeLookCamera> camera;
};

} // namespace

TEST(TPCameraController, TheMouseTurnsTheCameraUnlessAMenuNeedsIt)
{
    FreeLookWorld world;
    world.MoveMouse({100, 20});
    // 100 pixels at a sensitivity of 0.9 make 90 degrees.
    EXPECT_FLOAT_EQ(world.camera->horizontal, 90);
    EXPECT_NEAR(world.camera->vertical, 0.32f, 1e-4f);
    // This would go far past the end of the range, so the value has to stop at 1.
    world.MoveMouse({0, -1000});
    EXPECT_EQ(world.camera->vertical, 1);

    // The mouse moves once with Q held and once while a menu claims the keys. Either would add
    // another 90 degrees, yet the angle has to stay.
    Input::Press(Key::Q);
    world.RunFrames(2);
    world.MoveMouse({100, 0});
    world.Tap(Key::Q);
    SceneObject::Create("Menu").AddComponent<TakesKeys>().taker = KeyTaker::KitMenu;
    world.MoveMouse({100, 0});
    EXPECT_FLOAT_EQ(world.camera->horizontal, 90);
    EXPECT_EQ(world.Step({Key::W}), Vector3::Zero());
}

TEST(TPCharacterController, WalksAsTheCameraSeesUntilTheGamesControllerTakesOverAgain)
{
    FreeLookWorld world;
    world.MoveMouse({100, 0});
    const auto expectStep = [&](std::initializer_list<Key> keys, Vector3 direction) {
        world.Run(1s);
        // The direction is normalized, so two keys are no faster than one: {-1, 0, -1} asks for
        // about -0.85 along x and z. An empty direction asks for standing still.
        EXPECT_LT(Distance(world.Step(keys), direction.Normalized() * 1.2f), 0.15f);
    };
    // The camera now looks along +x, so W leads there and A, to its left, along +z.
    expectStep({Key::W}, {1, 0, 0});
    expectStep({Key::A}, {0, 0, 1});
    expectStep({Key::S, Key::D}, {-1, 0, -1});
    expectStep({Key::W, Key::S}, {});
    world.Tap(Key::K);
    // Under the game's own controller A alone gives no step, which shows that the mode has ended.
    expectStep({Key::A}, {});
}
