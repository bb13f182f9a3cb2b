/*
 * Plays the slot machine in the Casino scene, mostly through key presses and the player's
 * position, and reads the result from the machine's own fields. Sitting down ties several things
 * together (canvas, camera, hint, inventory and input control), so one helper checks them all
 * after each change of seat. The prize rules are tested by setting the reels directly, and the
 * spin by following its routine frame by frame.
 */
#include "Game/Front/Multiplayer/SlotMachine/SlotMachineManager.h"

#include "Engine/CameraRig/VirtualCamera.h"
#include "Engine/Canvas/Picture.h"
#include "Game/Front/Multiplayer/Widgets/UIMessage.h"
#include "Game/Town/Items/PlayerInventoryModule.h"
#include "ScreenWorld.h"

#include <gmock/gmock.h>

using namespace std::chrono_literals;
using SaltmireStudio::Casino::SlotMachineManager;
using testing::Contains;

namespace {

class SlotMachine : public testing::Test {
protected:
    // The world runs a little before the search, so that the scene is loaded and its machine can
    // be found.
    SlotMachine()
    {
        world.Launch("Casino");
        world.Run(0.2s);
        machine = Scenes::FindFirst<SlotMachineManager>();
    }

    // The time after the move lets the machine's zone notice that the player came or went. In
    // these tests z = 3.6 lies inside the zone and z = 0 outside.
    void GoTo(float z)
    {
        Player::Instance->Object().SetPosition({0, 0.05f, z});
        world.Run(0.1s);
    }
    void SitDown()
    {
        GoTo(3.6f);
        world.Press(Key::F);
    }
    // Being seated is all or nothing: the hint and the player's control must be the exact opposite
    // of the other signs.
    void ExpectSeated(bool isSeated)
    {
        EXPECT_EQ(machine->usingSlotMachine, isSeated);
        EXPECT_EQ(machine->slotMachineCanvas->IsActive(), isSeated);
        EXPECT_EQ(&VirtualCamera::Foremost()->Object() == machine->slotMachineCamera.Get(), isSeated);
        EXPECT_EQ(machine->interactTextHolder->IsActive(), !isSeated);
        EXPECT_EQ(Player::Instance->Object().GetComponent<PlayerInventoryModule>()->inShop, isSeated);
        EXPECT_EQ(GameInput::IsPlayerInControl(), !isSeated);
    }

    ScreenWorld world;
    Ref<SlotMachineManager> machine;
};

} // namespace

TEST_F(SlotMachine, FSeatsThePlayerInItsZoneAndFOrEscapeOrLeavingEndsThat)
{
    // The player starts outside the zone, so F must do nothing yet.
    world.Press(Key::F);
    ExpectSeated(false);
    EXPECT_FALSE(machine->interactUI->IsActive());
    for (const Key key : {Key::F, Key::Escape}) {
        SitDown();
        ExpectSeated(true);
        world.Press(key);
        ExpectSeated(false);
        EXPECT_TRUE(machine->interactUI->IsActive());
    }

    SitDown();
    machine->DisplayLostText();
    // Emptied so that the hint found after leaving can only have been written by the leaving
    // itself.
    machine->interactionText->text.clear();
    GoTo(0);
    ExpectSeated(false);
    EXPECT_FALSE(machine->interactUI->IsActive());
    EXPECT_EQ(machine->interactionText->text, "Press 'F'");
    EXPECT_EQ(machine->textsText->text, "");
}

TEST_F(SlotMachine, ABodyThatIsSwitchedOffGivesUpTheSeat)
{
    SitDown();
    // A body that is switched off does not walk out of the zone, so the machine has to notice the
    // loss by itself, within one frame.
    Player::Instance->Object().SetActive(false);
    world.RunFrames(1);
    EXPECT_FALSE(machine->inTrigger || machine->slotMachineCanvas->IsActive());
}

TEST_F(SlotMachine, SpaceAndTabSetTheBetAndANewSeatResetsIt)
{
    SitDown();
    // Space climbs from $50 to $150 and wraps to $50, Return does nothing, and Tab steps back,
    // from $50 round to $150. The first F gives up the seat, so the Space after it changes
    // nothing; the second F sits down again at $50.
    for (const auto& [key, bet] : {std::pair(Key::Space, "$100"), {Key::Space, "$150"}, {Key::Space, "$50"},
             {Key::Return, "$50"}, {Key::Tab, "$150"}, {Key::F, "$150"}, {Key::Space, "$150"}, {Key::F, "$50"}}) {
        world.Press(key);
        EXPECT_EQ(machine->currentBetValueText->text, bet);
        EXPECT_FALSE(machine->isSpinning);
    }
}

TEST_F(SlotMachine, ThreeAlikeOrTwoSideBySideWin)
{
    constexpr int Seven = 0, Cherries = 1, Bell = 2, Plum = 3, Lemon = 4;
    struct Case {
        int left, middle, right;
        std::string prize; // Empty: none is shown.
        bool isLost = false;
    };
    // This relies on the lemon's prize being the last in the list. Three lemons then neither win
    // nor lose, and three plums must show 9, from the entry added last, rather than their first
    // prize.
    machine->prizes.pop_back();                                         // Lemons get none,
    machine->prizes.push_back({"Later", machine->symbols[Plum], 9, 8}); // and plums a second.
    for (const auto& [left, middle, right, prize, isLost] : {Case{Seven, Seven, Seven, "1000"},
             {Seven, Seven, Bell, "150"}, {Bell, Cherries, Cherries, "75"}, {Plum, Plum, Plum, "9"},
             {Lemon, Lemon, Lemon, ""}, {Seven, Bell, Seven, "", true}, {Seven, Bell, Plum, "", true}}) {
        SCOPED_TRACE(Format("{0} {1} {2}", left, middle, right));
        machine->lastWinValueText->text = machine->textsText->text = "";
        // Each reel has a list of positions, and the first entry is the symbol it shows.
        machine->reelPositions = {{left}, {middle}, {right}};
        machine->UpdateReelImages();
        machine->CheckWinningCombinations();

        EXPECT_EQ(machine->lastWinValueText->text, prize);
        ASSERT_EQ(static_cast<bool>(machine->instantiatedUIMessage), isLost);
        if (isLost) {
            EXPECT_THAT(machine->LostTexts, Contains(machine->textsText->text));
            EXPECT_EQ(machine->instantiatedUIMessage->GetComponent<UIMessage>()->messageText->text, "Nothing won");
            // The message lives for about four seconds. Waiting until it is gone lets the next
            // case tell whether it made one of its own.
            world.Run(4.2s);
        } else if (prize.empty()) {
            EXPECT_EQ(machine->textsText->text, "");
        } else {
            EXPECT_THAT(machine->WinnerTexts, Contains(machine->textsText->text));
        }
    }
}

TEST_F(SlotMachine, ReelsTurnOneAfterTheOtherAndKeysWait)
{
    SitDown();
    machine->reelPositions = {{3}, {0}, {4}};
    // Copied before the routine starts, because a routine runs up to its first wait at once and
    // may already have moved a reel.
    auto before = machine->reelPositions;
    const auto first = before;
    machine->StartRoutine(machine->SpinReels());
    // Escape comes in the middle of the spin and must not end the seat, which the last line of the
    // test confirms.
    Input::Press(Key::Escape);
    std::vector<int> steps(3);
    // Each pass compares the reels with the frame before, so a reel must not step twice in one
    // frame. The limit of 500 frames keeps a spin that never ends from hanging the test.
    for (int frame = 0; machine->isSpinning && frame < 500; frame++) {
        for (std::size_t reel = 0; reel < 3; reel++) {
            if (machine->reelPositions[reel] == before[reel])
                continue;
            steps[reel]++;
            // A reel may only step while its right neighbour has not begun, so the left one
            // finishes first, then the middle one.
            EXPECT_TRUE(reel == 2 || steps[reel + 1] == 0);
        }
        before = machine->reelPositions;
        world.RunFrames(1);
    }
    for (std::size_t reel = 0; reel < 3; reel++) {
        const int shown = machine->reelPositions[reel][0];
        // A reel that starts at 3 and stops at 1 must take 1 + 10 - 3 = 8 steps.
        EXPECT_EQ(steps[reel], shown + 10 - first[reel][0]);
        EXPECT_EQ(machine->reelImages[reel]->texture, machine->symbols[static_cast<std::size_t>(shown)]);
    }
    EXPECT_NE(machine->textsText->text, "");
    ExpectSeated(true);
}

TEST_F(SlotMachine, ASpinThatEndsWithoutThePlayerLeavesTheScreenFree)
{
    SitDown();
    machine->StartRoutine(machine->SpinReels());
    // Leaving does not stop the spin. Its end must not take the camera, the canvas or the controls
    // away from a player who has already gone.
    GoTo(0);
    ASSERT_TRUE(world.RunUntil([this] { return !machine->isSpinning; }));
    ExpectSeated(false);
}

TEST_F(SlotMachine, RefusesToSpinWithoutSymbols)
{
    machine->symbols.clear();
    // Set by hand, so that the check below proves that the routine itself clears it, and does so
    // before its first wait.
    machine->isSpinning = true;
    machine->StartRoutine(machine->SpinReels());
    EXPECT_FALSE(machine->isSpinning);
    world.Run(1s);
    EXPECT_EQ(machine->textsText->text, "");
}
