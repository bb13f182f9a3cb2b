/*
 * Walks through choosing, buying and switching characters by clicking in the real windows. A
 * choice is stored in the preferences and also changes the player's object, whose name tells who
 * is being played. The tests check both, since the two can differ for a while, and they write
 * preferences before the start wherever the game has to begin in a certain state.
 */
#include "Engine/Store/Preferences.h"
#include "Game/Front/Screens/Characters/CharactersWindow.h"
#include "Game/Front/Screens/Characters/ChooseCharacterWindow.h"
#include "Game/Front/Screens/Play/GameplayWindow.h"
#include "Game/Front/Screens/Stores/StoreWindow.h"
#include "Game/Town/Shell/Character/Health.h"
#include "Game/Town/Shell/Character/Player.h"
#include "ScreenWorld.h"

#include <gtest/gtest.h>

TEST(CharacterWindows, TheFirstStartAsksAndOnlyAChoiceLeadsOn)
{
    ScreenWorld world;
    Preferences::SetInt("IsFirstShow", 0);
    world.Start();
    int heard = -1;
    const auto listening = ChooseCharacterWindow::OnCharacterSelected().Subscribe([&](int index) { heard = index; });
    // Escape must not close this window, or the game would go on without a character.
    world.Press(Key::Escape);
    ASSERT_TRUE(world.Window<ChooseCharacterWindow>().IsVisible());

    world.Click("ChooseCharacterWindow/Dario");
    EXPECT_EQ(heard, 2);
    EXPECT_EQ(Player::Instance->Object().Name(), "Dario");
    EXPECT_EQ(Preferences::GetInt("IsFirstShow"), 1);
    EXPECT_TRUE(world.Window<GameplayWindow>().IsVisible());

    // Hiding the next window must not bring the choice back from underneath.
    world.Window<GameplayWindow>().Hide();
    world.Settle();
    EXPECT_TRUE(world.Window<ChooseCharacterWindow>().IsHidden());
}

TEST(CharacterWindows, AnUnlockedCharacterIsPlayedAtOnceAndChoosingClosesTheShop)
{
    ScreenWorld world;
    world.Start();
    // One diamond short of the price of 12, so the unlock leads to the store and the player stays
    // who he was.
    Wallet::SetRedDiamondsAmount(11);
    world.Press(Key::C);
    world.Click("CharactersWindow/Faces/4");
    EXPECT_EQ(world.TextOf("CharactersWindow/Unlock/Diamonds"), "12");
    world.Click("CharactersWindow/Unlock");
    EXPECT_TRUE(world.Window<StoreWindow>().IsVisible());
    EXPECT_EQ(Player::Instance->Object().Name(), "Bruno");

    Wallet::SetRedDiamondsAmount(13);
    world.Press(Key::Escape);
    EXPECT_EQ(world.TextOf("CharactersWindow/Wallet/Diamonds"), "13");
    world.Click("CharactersWindow/Unlock");
    // The shown amount may take a moment to reach 13 - 12 = 1, so the test waits up to 2 seconds
    // for it.
    EXPECT_TRUE(world.RunUntil([&] { return world.TextOf("CharactersWindow/Wallet/Diamonds") == "1"; }, 2));
    EXPECT_EQ(Player::Instance->Object().Name(), "Edna");
    // 5 is the value that marks a character as owned; the restart test below writes the same value
    // for another one.
    EXPECT_EQ(Preferences::GetInt("Character4"), 5);
    EXPECT_TRUE(world.Shows("CharactersWindow/Faces/4/InUse"));
    EXPECT_FALSE(world.Shows("CharactersWindow/Unlock"));

    // This one is not bought first. Return confirms the choice and closes the shop.
    world.Click("CharactersWindow/Faces/1");
    world.Press(Key::Return);
    EXPECT_TRUE(world.Window<CharactersWindow>().IsHidden());
    EXPECT_EQ(Player::Instance->Object().Name(), "Cleo");
    EXPECT_TRUE(world.Shows("Shortcuts/Faces/Cleo"));
    EXPECT_FALSE(world.Shows("Shortcuts/Faces/Edna"));
}

TEST(CharacterWindows, WhoIsChosenWhileTheFormerLiesOnTheGroundComesOnceHeStands)
{
    ScreenWorld world;
    world.Start();
    // A player on the ground cannot be swapped at once, so the choice is stored now and the body
    // changes later.
    Player::Instance->healthModule->FallFromVehicle(VehicleType::Car, {0, 0, 5});
    world.Press(Key::C);
    world.Click("CharactersWindow/Faces/1");
    world.Press(Key::Return);
    EXPECT_EQ(Preferences::GetInt("ChoosedCharacter"), 1);
    EXPECT_EQ(Player::Instance->Object().Name(), "Bruno");
    // Getting up takes time, so up to 15 seconds are allowed. The new character must not inherit
    // the unconscious state.
    EXPECT_TRUE(world.RunUntil([] { return Player::Instance->Object().Name() == "Cleo"; }, 15));
    EXPECT_FALSE(Player::Instance->healthModule->IsUnconscious());
}

TEST(CharacterWindows, ABoughtCharacterIsBackAfterARestartAndPanelsAreFoundByName)
{
    ScreenWorld world;
    Preferences::SetInt("Character3", 5);
    Preferences::SetInt("ChoosedCharacter", 3);
    world.Start();
    EXPECT_EQ(Player::Instance->Object().Name(), "Ada");

    auto& shop = world.Window<CharactersWindow>();
    world.Press(Key::C);
    // The shop opens at the character being played, not at the first in the list.
    EXPECT_TRUE(world.Shows("CharactersWindow/Ada"));
    world.Press(Key::Escape);
    shop.Show("Dario");
    world.Settle();
    EXPECT_TRUE(world.Shows("CharactersWindow/Dario"));
    shop.Show("Ada");
    world.Settle();
    // A name without a panel leaves the current panel in place.
    shop.ShowSubPanel("Nobody");
    EXPECT_TRUE(world.Shows("CharactersWindow/Ada"));
    // Looking at another panel in between did not change who is in use.
    EXPECT_TRUE(world.Shows("CharactersWindow/Faces/3/InUse"));
}
