/*
 * Plays with the bag through keys and pointer in the running game and compares what the player
 * carries as one line of slots and names. The bag world starts the game, adds an apple and leaves
 * the bag open, so that pointer tests can begin at once; the other tests start a plain world.
 * Screen positions come from the slots on the canvas, while the contents are read from the
 * inventory itself, so the two are checked against each other.
 */
#include "Engine/Canvas/Label.h"
#include "Game/Front/Multiplayer/Bag/UIPlayerInventory.h"
#include "Game/Town/Items/PlayerInventoryModule.h"
#include "Game/Town/Shell/Character/CharactersController.h"
#include "Game/Town/Shell/Character/Health.h"
#include "Game/Town/Shell/World/SceneLoader.h"
#include "ScreenWorld.h"

#include <gtest/gtest.h>

using namespace std::chrono_literals;

namespace {

constexpr const char* WithAnApple = "4:Overalls 5:Dog 6:Apple";

// Empty slots have no definition and are left out. Amounts are not listed, so a changed count does
// not show here.
std::string Carried()
{
    const PlayerInventoryModule& inventory = *Player::Instance->inventory;
    std::string text;
    for (int i = 0; i < std::ssize(inventory.slots); i++) {
        if (const ItemSO* definition = inventory.DefinitionAt(i))
            text += Format("{0}{1}:{2}", text.empty() ? "" : " ", i, definition->uniqueName);
    }
    return text;
}

struct BagWorld : ScreenWorld {
    BagWorld()
    {
        Start();
        // The player starts with slots 4 and 5 taken, so the apple goes to 6.
        Player::Instance->inventory->Add(Item("Apple", 600), 1);
        Press(Key::I);
    }
    Vector2 Slot(int index) { return MiddleOf(Find("UIPlayerInventory/" + std::to_string(index))); }
    void Drag(Vector2 from, Vector2 to)
    {
        Input::MoveMouse(from);
        Input::Press(MouseButton::Left);
        RunFrames(1);
        // Stops halfway with the button held, so the drag is seen as a movement and not as a jump.
        for (Vector2 point : {(from + to) / 2, to}) {
            Input::MoveMouse(point);
            RunFrames(1);
        }
        Input::Release(MouseButton::Left);
        RunFrames(2);
    }
    std::string TooltipOf(int index)
    {
        Input::MoveMouse(Slot(index));
        // The tooltip appears only after the pointer has rested for a while.
        Run(1s);
        const SceneObject* tooltip = Scenes::FindObject("Tooltip");
        return tooltip ? tooltip->GetComponentInChildren<Engine::Label>()->text : "(none)";
    }
};

} // namespace

TEST(Bag, OpensAndClosesByKeyInEveryTitle)
{
    for (const char* title : {"Brevantor", "Farrowind", "Glenmorvy"}) {
        SCOPED_TRACE(title);
        ScreenWorld world(title);
        world.Start();
        // Some titles may start in the main menu, which has to be left before the bag can open.
        if (!IsWindowHidden(WindowKeys::MainMenu))
            world.Press(Key::Return);
        for (Key closing : {Key::I, Key::Escape}) {
            world.Press(Key::I);
            ASSERT_TRUE(world.Window<UIPlayerInventory>().IsVisible());
            EXPECT_TRUE(PlayerInventoryModule::inMenu());
            EXPECT_FALSE(GameInput::IsPlayerInControl());
            world.Press(closing);
            EXPECT_FALSE(PlayerInventoryModule::inMenu());
            EXPECT_TRUE(GameInput::IsPlayerInControl());
        }
        EXPECT_EQ(Carried(), "4:Overalls 5:Dog");
        EXPECT_TRUE(UIPlayerInventory::WeaponWheel);
    }
}

TEST(Bag, ThePointerMovesItemsAndLosesNone)
{
    BagWorld world;
    // None of these three may change anything: an apple is no outfit, the dog is dropped outside
    // the slots, and slot 9 is empty.
    world.Drag(world.Slot(6), world.Slot(Inventory::OutfitSlot));
    world.Drag(world.Slot(5), {100, 100});
    world.Drag(world.Slot(9), world.Slot(4));
    EXPECT_EQ(Carried(), WithAnApple);

    world.Drag(world.Slot(4), world.Slot(Inventory::OutfitSlot));
    world.Drag(world.Slot(6), world.Slot(23));
    world.ClickAt(world.Slot(5));
    EXPECT_EQ(Carried(), "2:Overalls 3:Dog 23:Apple");
    EXPECT_TRUE(world.Shows("UIPlayerInventory/3/Icon"));
    EXPECT_FALSE(world.Shows("UIPlayerInventory/5/Icon"));

    // The click takes the dog off into slot 4, the first one free since the overalls left it. The
    // apple has nowhere to be worn and stays.
    world.ClickAt(world.Slot(Inventory::CompanionSlot));
    world.ClickAt(world.Slot(23));
    EXPECT_EQ(Carried(), "2:Overalls 4:Dog 23:Apple");
}

TEST(Bag, TellsWhatASlotHolds)
{
    BagWorld world;
    Player::Instance->inventory->Add(Item("Bullets"), 12);
    // The apple was made with 600 seconds to keep, which is ten minutes.
    EXPECT_EQ(world.TooltipOf(6), "<b>Apple</b>\nNutrition +15\nKeeps for 00:10:00");
    EXPECT_EQ(world.TooltipOf(8), "(none)");
    EXPECT_EQ(world.TooltipOf(7), "<b>Bullets</b>\nRounds: 12");
    EXPECT_EQ(world.TextOf("UIPlayerInventory/7/Amount"), "12");
    EXPECT_FALSE(world.Shows("UIPlayerInventory/6/Amount"));
    world.Press(Key::I);
    // The pointer still rests on the bullets, so the tooltip has to go because the bag closes.
    EXPECT_FALSE(Scenes::FindObject("Tooltip"));
}

TEST(Bag, StaysWithThePlayerThroughChangesOfCharacterAndDeath)
{
    ScreenWorld world;
    world.Start();
    // Makes the bag differ from the one a new player gets, so a bag filled afresh would be
    // noticed.
    Player::Instance->inventory->Move(4, Inventory::OutfitSlot);
    Player::Instance->inventory->Remove(Item("Dog"), 1);
    const std::string carried = "2:Overalls";
    // The repeated 1 chooses the character that is already there.
    for (int character : {1, 1, 0, 2}) {
        CharactersController::Ins->SelectCharacter(character);
        world.RunFrames(2);
        EXPECT_EQ(Carried(), carried) << character;
    }
    for (bool dies : {false, true}) {
        const Ref<Player> before = Player::Instance;
        if (dies)
            before->healthModule->Death();
        SceneLoader::Ins->ReloadLevel();
        world.Run(1s);
        // The reference turns empty when its player is destroyed: a reload keeps a living player
        // and replaces a dead one, and the bag is the same either way.
        EXPECT_EQ(!before, dies);
        EXPECT_EQ(Carried(), carried);
    }
}
