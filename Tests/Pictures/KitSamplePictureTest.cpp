/*
 * Goes through Samples/Kit in one world and compares three moments with the pictures under
 * Multiplayer/: the start, a wall chosen for building, and the slot machine. The player's body is
 * moved between them and nothing is reset, so the order of the steps matters.
 */
#include "Engine/Application/Application.h"
#include "Engine/Render/Screenshot.h"
#include "Game/Front/Multiplayer/Building/BSystemDebug.h"
#include "Game/Front/Multiplayer/SlotMachine/SlotMachineManager.h"
#include "ScreenWorld.h"
#include "StoredPicture.h"

#include <gtest/gtest.h>

using namespace std::chrono_literals;

namespace {

void ExpectPicture(const std::string& name)
{
    const auto picture = Engine::TakePicture();
    ASSERT_TRUE(picture);
    ExpectAsStored(*picture, "Multiplayer/" + name);
}

} // namespace

TEST(Picture, TheMultiplayerSampleLooksAsStored)
{
    const Engine::Application application({.isHeadless = true, .drawsHeadless = true});
    ScreenWorld world;
    world.SetScreen(960, 540);
    world.Launch("Samples/Kit");
    DestroyNow(Scenes::FindObject("LoadingScreen"));
    world.Run(1s);
    ExpectPicture("Square");

    SceneObject& body = Player::Instance->Object();
    body.SetPose({20.5f, 0.05f, 7.5f}, Quaternion::Euler(0, 20, 0));
    BSystemDebug::Choose(PlaceableSO::GetPlaceableSO("Window Wall"));
    world.Run(1s);
    ExpectPicture("Ghost");

    body.SetPose({4.5f, 0.05f, 7.9f}, {});
    world.Run(0.2s);
    world.Press(Key::F);
    auto& machine = *Scenes::FindFirst<SaltmireStudio::Casino::SlotMachineManager>();
    // Set by hand instead of by a spin, so that chance has no part in the picture. The images and
    // the winning check come after it, as both go by these positions.
    machine.reelPositions = {{1}, {1}, {2}};
    machine.UpdateReelImages();
    machine.WinnerTexts.resize(1);
    machine.CheckWinningCombinations();
    world.Run(1s);
    ExpectPicture("SlotMachine");
}
