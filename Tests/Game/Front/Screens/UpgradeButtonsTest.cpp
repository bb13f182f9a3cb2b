/*
 * Plays the upgrade cards on a simulated screen: preferences and money are set, the world starts
 * and runs for a while, cards are clicked by their path, and then labels, levels and wallet are
 * compared. A click spends money or a ticket, raises a level in UpgradeController and lights a
 * chunk; the fifth chunk starts a celebration that ends in a bonus of 30. The last tests do
 * without the fixture, because they interrupt the game or fill a row before the cards are on
 * screen.
 */
#include "Engine/Store/Preferences.h"
#include "Game/Base/Economy/UpgradeController.h"
#include "Game/Base/Economy/Wallet.h"
#include "Game/Front/Screens/Stores/StoreWindow.h"
#include "Game/Front/Screens/Upgrades/UIUpgradeButton.h"
#include "Game/Front/Screens/Upgrades/UIUpgradeButtonsController.h"
#include "Game/Front/Screens/Widgets/UIMoneyAnimation.h"
#include "Game/Missions/MissionController.h"
#include "KilledGame.h"
#include "Missions/Story/StoryWorld.h"

#include <gtest/gtest.h>

using namespace std::chrono_literals;

namespace {

class UpgradeButtons : public testing::Test {
protected:
    // The preferences are written before Start, so the world comes up with them already in place.
    // One attempt is recorded because the cards stay away without any, which the test with the
    // wheel relies on.
    void Begin(int money, bool withTutorial = false)
    {
        MissionController::SetPlayerMissionsAttempts(1);
        Preferences::SetInt("IsUpgradeButtonsTutorialCompleted", withTutorial ? 0 : 1);
        Preferences::SetInt("MoneyAmount", money);
        world.Start();
        world.Run(0.7s);
    }

    static int Level(const char* name) { return UpgradeController::Instance->GetUpgradeLevel(name); }
    static void Raise(const char* name, int levels)
    {
        UpgradeController::Instance->GetUpgrade(name)->IncreaseUpgrade(levels);
    }

    // Chunks are numbered from 1, and each visible Lit object adds one to the sum.
    int LitChunks()
    {
        int lit = 0;
        for (int i = 1; i <= 5; i++)
            lit += world.Shows(Format("Upgrades/Engine/Chunks/{0}/Lit", i));
        return lit;
    }

    // Reads the flag at the moment of the call, so a kept result goes stale once the wallet
    // changes; call it again after that.
    std::vector<UIUpgradeButton*> VideoButtons()
    {
        auto buttons = world.Find("Upgrades").GetComponentsInChildren<UIUpgradeButton>();
        std::erase_if(buttons, [](const UIUpgradeButton* button) { return !button->isForVideo; });
        return buttons;
    }

    ScreenWorld world;
};

} // namespace

TEST_F(UpgradeButtons, ExactlyThePriceBuysALevelAndLessOpensTheStore)
{
    // 80 covers two first levels at 40 each. After Engine 40 is left, too little for its second
    // level at 50 but exactly enough for Health.
    Begin(80);
    world.Click("Upgrades/Engine");
    EXPECT_EQ(world.TextOf("Upgrades/Engine/Level"), "1");
    EXPECT_EQ(world.TextOf("Upgrades/Engine/ForMoney"), "50");
    EXPECT_TRUE(world.Shows("Upgrades/Engine/Off"));

    world.Click("Upgrades/Engine");
    EXPECT_EQ(Level("engine"), 1);
    EXPECT_TRUE(world.Window<StoreWindow>().IsVisible());

    // The refused click has opened the store, which must go before another card is clicked.
    world.Press(Key::Escape);
    world.Run(0.3s);
    world.Click("Upgrades/Health");
    EXPECT_EQ(Level("health"), 1);
    EXPECT_EQ(Wallet::MoneyAmount(), 0);
}

TEST_F(UpgradeButtons, AFullRowPaysOnceAndBeginsAnew)
{
    // The five levels cost 40, 50, 60, 70 and 80, together 300, which leaves 700 until the bonus
    // arrives.
    Begin(1000);
    for (int level = 1; level <= 5; level++) {
        world.Click("Upgrades/Engine");
        EXPECT_EQ(LitChunks(), level);
    }
    EXPECT_EQ(Wallet::MoneyAmount(), 700);
    // The bonus is announced first and paid later: the label is up after 0.95 s, and by 1.15 s the
    // money is in and the chunks are dark.
    world.Run(0.95s);
    EXPECT_EQ(world.TextOf("Upgrades/Engine/Bonus"), "+30");
    world.Run(0.2s);
    EXPECT_EQ(Wallet::MoneyAmount(), 730);
    EXPECT_EQ(LitChunks(), 0);

    // Leaving the cards and coming back builds up the row anew from the stored level 5, which must
    // count as an empty row and not as a full one to be paid again.
    world.Press(Key::Tab);
    world.Run(0.5s);
    world.Press(Key::Tab);
    world.Run(1.5s);
    EXPECT_EQ(LitChunks(), 0);
    EXPECT_EQ(Wallet::MoneyAmount(), 730);
    world.Click("Upgrades/Engine");
    EXPECT_EQ(LitChunks(), 1);
}

TEST_F(UpgradeButtons, WalkingOffDuringTheCelebrationKeepsTheBonus)
{
    // Four levels are given for free, so the 80 pays for the fifth alone and whatever is in the
    // wallet afterwards is the bonus.
    Begin(80);
    Raise("engine", 4);
    world.Click("Upgrades/Engine");
    world.Press(Key::W);
    world.Run(0.4s);
    EXPECT_FALSE(world.Shows("Upgrades"));
    // Hiding the cards pays at once, well before the celebration would have; the long wait below
    // shows that its end does not pay a second time.
    EXPECT_EQ(Wallet::MoneyAmount(), 30);
    world.Run(2s);
    EXPECT_EQ(Wallet::MoneyAmount(), 30);
}

TEST_F(UpgradeButtons, WithNothingAffordableOneIsOfferedForAVideo)
{
    Begin(0);
    ASSERT_EQ(VideoButtons().size(), 1u);
    UIUpgradeButton& offer = *VideoButtons().front();
    // The choice must hold while time passes, so the same button is compared by its address and
    // not just the number of offers.
    world.Run(1s);
    EXPECT_EQ(VideoButtons(), std::vector{&offer});

    // A ticket pays for the offer. One level spread over six upgrades makes the average 1/6.
    Wallet::SetTicketsAmount(1);
    world.Click(offer.Object());
    EXPECT_EQ(offer.Level(), 1);
    EXPECT_FLOAT_EQ(UpgradeController::Instance->GetAvgUpgradeLevel(true), 1.0f / 6);
    EXPECT_EQ(Wallet::TicketsAmount(), 0);

    // 50 buys a first level at 40, so a card is affordable again and the offer is withdrawn.
    Wallet::SetMoneyAmount(50);
    world.RunFrames(2);
    EXPECT_TRUE(VideoButtons().empty());
}

TEST_F(UpgradeButtons, TheTopLevelSellsNothing)
{
    Begin(100000);
    for (const char* name : {"engine", "loadout", "earnings", "power", "health"})
        Raise(name, 200);
    // Gives the bonuses set off by the raise time to arrive before the sum is read, or they would
    // look like a change made by the click.
    world.Run(1.5s);
    const int money = Wallet::MoneyAmount();
    world.Click("Upgrades/Engine");
    EXPECT_EQ(Wallet::MoneyAmount(), money);
    EXPECT_TRUE(world.Shows("Upgrades/Engine/Off"));
    EXPECT_TRUE(VideoButtons().empty());
    EXPECT_TRUE(world.Window<StoreWindow>().IsHidden());
}

TEST_F(UpgradeButtons, TheTutorialGivesMoneyUntilAnythingIsBoughtAndThePulseOutlivesIt)
{
    // 30 is less than the cheapest level, so the tutorial fills the wallet up to 100.
    Begin(30, true);
    EXPECT_EQ(Wallet::MoneyAmount(), 100);
    EXPECT_TRUE(world.Shows("Upgrades/Tutorial"));
    world.Click("Upgrades/Loadout");
    EXPECT_TRUE(UIUpgradeButtonsController::IsTutorialCompleted());
    EXPECT_FALSE(UIUpgradeButtonsController::IsShowing());
    EXPECT_FALSE(world.Shows("Upgrades/Tutorial"));

    // Coming back to the cards must not fill up the wallet again: it stays at 100 - 40 = 60.
    world.Press(Key::Tab);
    world.Run(0.5s);
    world.Press(Key::Tab);
    world.Run(0.8s);
    EXPECT_EQ(Wallet::MoneyAmount(), 60);
    const SceneObject& button = world.Find("Upgrades/Earnings");
    EXPECT_TRUE(world.RunUntil([&] { return button.LocalScale().x > 1.03f; }, 4));
}

TEST_F(UpgradeButtons, ThirtyCoinsFlyToTheWalletAndAStoppedBurstTellsNobody)
{
    Begin(0);
    SceneObject& area = world.Find("Upgrades/Coins");
    auto& burst = *area.GetComponent<UIMoneyAnimation>();
    // The coins are added behind the children that are already there, so the first coin has this
    // index.
    const int authored = area.ChildCount();
    int completed = 0;
    const auto listening = burst.OnMoneyAnimationCompleted.Subscribe([&] { completed++; });

    burst.PlayMoneyAnimation();
    world.RunFrames(31);
    ASSERT_EQ(area.ChildCount(), authored + 30);
    world.Run(0.95s);
    EXPECT_LT(Distance(area.Child(authored).Position(), world.Find("GameplayWindow/Wallet/Money/Icon").Position()), 1);
    world.Run(0.3s);
    // The event tells of the whole burst, once, and not of each coin.
    EXPECT_EQ(completed, 1);

    burst.PlayMoneyAnimation();
    // Stops while coins are still being thrown: they must vanish, and the count must stay at 1.
    world.RunFrames(10);
    burst.StopMoneyAnimation();
    world.Run(2s);
    EXPECT_EQ(area.ChildCount(), authored);
    EXPECT_EQ(completed, 1);
    EXPECT_FALSE(burst.IsPlaying());
}

TEST(UpgradeRow, PaysOnceThoughTheGameIsKilledDuringTheCelebration)
{
    KilledGame<ScreenWorld> game;
    game.Play([](ScreenWorld&) {
        MissionController::SetPlayerMissionsAttempts(1);
        Preferences::SetInt("IsUpgradeButtonsTutorialCompleted", 1);
    });
    // Two full rows owe 2 * 30 = 60, but this session ends after half a second, before either is
    // paid.
    game.Play([](ScreenWorld& world) {
        for (const char* name : {"engine", "health"})
            UpgradeController::Instance->GetUpgrade(name)->IncreaseUpgrade(5);
        world.Run(0.5s);
        EXPECT_TRUE(world.Shows("Upgrades/Engine/Bonus"));
        EXPECT_EQ(Wallet::MoneyAmount(), 0);
    });
    // The first round collects what the ended session owed; the second proves that the debt was
    // then struck off.
    for (int i = 0; i < 2; i++) {
        game.Play([](ScreenWorld& world) {
            world.Run(2s);
            EXPECT_EQ(Wallet::MoneyAmount(), 60);
            EXPECT_FALSE(world.Shows("Upgrades/Engine/Chunks/1/Lit"));
        });
    }
}

TEST(UpgradeRow, PaysThoughTheWheelFilledItBeforeTheCardsWereEverShown)
{
    ScreenWorld world;
    Preferences::SetInt("IsUpgradeButtonsTutorialCompleted", 1);
    world.Start();
    UpgradeController::Instance->GetUpgrade("engine")->IncreaseUpgrade(5);
    world.Run(2s);
    EXPECT_EQ(Wallet::MoneyAmount(), 0);

    // From here on the cards may appear. The first press leads away from where they are, so
    // nothing is paid; the second comes back and pays 30, the third adds nothing.
    MissionController::SetPlayerMissionsAttempts(1);
    for (int i = 0; i < 3; i++) {
        world.Press(Key::Tab);
        world.Run(2s);
        EXPECT_EQ(Wallet::MoneyAmount(), i == 0 ? 0 : 30);
    }
}

TEST(UpgradeTutorial, WaitsWhileTheMenuPointsAtTheFirstMission)
{
    StoryWorld world("Glenmorvy");
    Preferences::SetInt("IsFirstShow", 0); // The menu comes at once.
    // With an attempt recorded the upgrade tutorial would be due, so its absence below is owed to
    // the pointer at the first job.
    MissionController::SetPlayerMissionsAttempts(1);
    world.Start();
    world.Run(1s);
    EXPECT_TRUE(world.Shows("MainMenuWindow/FirstJob"));
    EXPECT_FALSE(world.Shows("MainMenuWindow/Upgrades/Engine/Tutorial"));
}
