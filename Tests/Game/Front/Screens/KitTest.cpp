/*
 * Checks the common pieces of the screens: buttons with keys, the order in which takers get a key,
 * objects that leave with an effect, named colours and the wallet display. The tests of the Kit
 * fixture start from a launched sample scene that has settled, then press or click and see whether
 * the Question card came or went. The last two tests build worlds of their own.
 */
#include "Engine/Objects/Palette.h"
#include "Game/Base/Economy/Wallet.h"
#include "Game/Base/TakesKeys.h"
#include "Game/Front/Screens/Kit/EffectWrapper.h"
#include "Game/Front/Screens/Play/ResourcesHUD.h"
#include "ScreenWorld.h"
#include "UI/Effects/Effect.h"

#include <gtest/gtest.h>

#include <limits>

using namespace std::chrono_literals;

namespace {

class Kit : public testing::Test {
protected:
    Kit()
    {
        world.Launch("Samples/Frames");
        world.Settle();
    }

    ScreenWorld world;
};

} // namespace

TEST_F(Kit, AKeyPressesOnlyTheButtonThatAClickCouldReach)
{
    world.Press(Key::Return);
    EXPECT_TRUE(world.Shows("Question"));
    world.Press(Key::Return);
    EXPECT_FALSE(world.Shows("Question")) << "the card's button, and not the sheet's below it as well";

    world.Find("Pieces/Jobs").SetActive(false);
    world.Press(Key::J);
    EXPECT_FALSE(world.Shows("Question"));
    world.Find("Pieces/Jobs").SetActive(true);
    world.RunFrames(1);
    world.Press(Key::J);
    EXPECT_TRUE(world.Shows("Question"));
}

TEST_F(Kit, KeysAreShownToWhoeverUsesThem)
{
    EXPECT_TRUE(world.Shows("Pieces/Jobs/Key/Text"));
    Input::SetTouch(0, Engine::TouchPhase::Began, {640, 700});
    world.RunFrames(1);
    Input::SetTouch(0, Engine::TouchPhase::Ended, {640, 700});
    world.RunFrames(2);
    EXPECT_FALSE(world.Shows("Pieces/Jobs/Key/Text"));
    world.Press(Key::J);
    EXPECT_TRUE(world.Shows("Question/Main/Key/Text")) << "a hidden key still presses its button";
    EXPECT_TRUE(world.Shows("Pieces/Jobs/Key/Text"));
}

TEST_F(Kit, WhoComesEarlierInTheOrderKeepsTheKeysFromAWindow)
{
    SceneObject& console = SceneObject::Create("Console");
    console.AddComponent<TakesKeys>().taker = KeyTaker::Console;
    world.Press(Key::J);
    EXPECT_FALSE(world.Shows("Question"));
    // With the console gone the open sheet still stands before Play, which gets the keys only
    // after the sheet is closed.
    console.SetActive(false);
    EXPECT_FALSE(TakesKeys::Reach(KeyTaker::Play));
    world.Click("Pieces/Close");
    EXPECT_TRUE(TakesKeys::Reach(KeyTaker::Play));
}

TEST_F(Kit, EnterDoesNotRepeatTheLastClick)
{
    world.Click("Pieces/Jobs");
    world.Click("Question/Main");
    // Leaves Enter no main button on the sheet, so a card that came back could only be the click
    // on Jobs repeated.
    world.Find("Pieces/Main").SetActive(false);
    world.Click("Pieces/Jobs");
    world.Press(Key::Escape);
    world.Press(Key::Return);
    EXPECT_FALSE(world.Shows("Question"));
}

TEST_F(Kit, AWrappedObjectGoesAfterItsEffectAndCanTurnRound)
{
    SceneObject& wallet = world.Find("Pieces/Wallet");
    auto& effect = wallet.AddComponent<Halvern::Effects::Effect>();
    effect.container = Resources::Load<Halvern::Effects::EffectDataContainer>("Effects/Vanish");
    auto& wrapper = wallet.AddComponent<EffectWrapper>();
    wrapper.Hide();
    world.Run(0.6s);
    EXPECT_TRUE(wallet.IsActive());
    // The object is still there after 0.6 seconds and has to be gone after 1.2. An effect begun
    // anew here would still be running then.
    wrapper.Hide();
    world.Run(0.6s);
    EXPECT_FALSE(wallet.IsActive()) << "the second request does not begin anew";
    wrapper.Show();
    world.Run(0.3s);
    // Turned round within the same frame, so the hiding must neither finish later nor leave the
    // scale short of 1.
    wrapper.Hide();
    wrapper.Show();
    world.Run(3s);
    EXPECT_TRUE(wallet.IsActive());
    EXPECT_NEAR(wallet.LocalScale().x, 1, 0.001f);
}

TEST(Palette, ReadsNamesWithAnOpacity)
{
    const GameWorld world;
    Color color;
    ASSERT_TRUE(Engine::Palette::Read("White 80%", color));
    EXPECT_EQ(color, (Color{1, 1, 1, 0.8f}));
    for (const char* wrong : {"Mauve", "White 80", "White %", ""})
        EXPECT_FALSE(Engine::Palette::Read(wrong, color)) << wrong;
}

TEST(ResourcesHUD, FollowsTheWalletUpToItsLimit)
{
    ScreenWorld world;
    world.Start();
    Wallet::SetTicketsAmount(3);
    world.Open<ResourcesHUD>();
    EXPECT_EQ(world.TextOf("ResourcesHUD/Tickets"), "3");
    Wallet::AddMoney(std::numeric_limits<int>::max());
    Wallet::AddMoney(5);
    // Spending a negative amount is accepted, yet it must not carry the money past the largest
    // int, where it would overflow.
    EXPECT_TRUE(Wallet::TrySpendMoney(-5));
    world.Run(2s);
    EXPECT_EQ(world.TextOf("ResourcesHUD/Money"), "2147483647");
}
