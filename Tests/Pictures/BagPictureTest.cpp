/*
 * Fills the player's bag with a worn and an unworn item, opens it by key, rests the mouse on one
 * slot and compares the screen with a stored picture.
 */
#include "Engine/Application/Application.h"
#include "Engine/Render/Screenshot.h"
#include "Game/Town/Items/PlayerInventoryModule.h"
#include "ScreenWorld.h"
#include "StoredPicture.h"

#include <gtest/gtest.h>

using namespace std::chrono_literals;

TEST(Picture, TheOpenBagLooksAsStored)
{
    // Headless but drawing, and declared first so that it outlives the world.
    const Engine::Application application({.isHeadless = true, .drawsHeadless = true});
    ScreenWorld world;
    world.SetScreen(960, 540);
    world.Start();
    Inventory& bag = *Player::Instance->inventory;
    bag.Add(Item("Bullets"), 42);
    bag.PutOnOrTakeOff(bag.GetSlotIndex("Bullets"));
    bag.Add(Item("Pistol"), 1);
    world.Press(Key::I);
    Input::MoveMouse(ScreenWorld::MiddleOf(world.Find("UIPlayerInventory/5")));
    // Gives the window time to show what the mouse rests on.
    world.Run(1s);
    const auto picture = Engine::TakePicture();
    ASSERT_TRUE(picture);
    ExpectAsStored(*picture, "Screens/Bag");
}
