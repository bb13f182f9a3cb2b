/*
 * Plays the story's missions in a StoryWorld and checks what follows a win or a loss: the results
 * page, the payment, the reload of the world and the phone's next call. A test starts a world,
 * ends a mission through its controllers and then answers the windows with keys, clicks or direct
 * calls. The wallet and the current controller are reached through static members, so several
 * tests set the wallet to known amounts once the page is up and before anything is collected. A
 * Ref to the old MissionController turns false when its world is gone, which is how a reload is
 * told from a page that merely closed.
 */
#include "Engine/Canvas/Controls/ScrollArea.h"
#include "Engine/Canvas/Picture.h"
#include "Engine/StandIns/StandInScreen.h"
#include "Engine/Store/Preferences.h"
#include "Game/Base/Economy/UpgradeController.h"
#include "Game/Base/Economy/Wallet.h"
#include "Game/Base/MissionOutcome.h"
#include "Game/Front/Multiplayer/Bag/UIPlayerInventory.h"
#include "Game/Front/Screens/Missions/MissionWindow.h"
#include "Game/Front/Screens/Missions/VideoMultiplierAnimationBase.h"
#include "Game/Missions/Story/MissionTarget.h"
#include "Game/Town/Shell/Character/Health.h"
#include "Game/Town/Shell/Character/Player.h"
#include "KilledGame.h"
#include "StoryWorld.h"

#include <gtest/gtest.h>

#include <functional>
#include <memory>

using namespace std::chrono_literals;

// Mission 0 is won, mission 1 is lost and then won on the second try, and mission 2 is only taken.
// That is why the completed count at the end is two.
TEST(MissionLoop, ThreeMissionsWithALossBetween)
{
    StoryWorld world;
    world.Start();
    ASSERT_TRUE(world.WaitFor<PhoneHUD>());
    EXPECT_TRUE(world.Shows("PhoneHUD/Hand"));
    world.Press(Key::Return);
    EXPECT_TRUE(world.Controller().IsMissionInitialized());
    EXPECT_EQ(world.TextOf("MissionsWindow/Rows/Name"), "Knock it down");
    world.Press(Key::Return);
    ASSERT_TRUE(world.Window<GameplayWindow>().IsVisible());

    // The first page offers the video's reward alone, for nothing.
    world.Current().MissionCompleted();
    ASSERT_TRUE(world.WaitFor<ResultsWindow>());
    world.Run(3s);
    EXPECT_FALSE(world.Shows("ResultsWindow/Collect"));
    const int plain = static_cast<int>(ResultsWindow::GetMissionReward(1));
    world.Press(Key::V);
    // The multiplier may stand at different values when the key comes, so only a lower bound is
    // checked. For a plain reward of 210 it is 210 * 3 / 2 - 10 = 305.
    EXPECT_GE(Wallet::MoneyAmount(), plain * 3 / 2 - 10);

    // The phone waits until the upgrade buttons have gone.
    EXPECT_FALSE(world.WaitFor<PhoneHUD>(9));
    // The wait above ends without a phone; after the player's step the same wait succeeds.
    world.TakeAStep();
    ASSERT_TRUE(world.WaitFor<PhoneHUD>());
    // The hand that pointed at the phone during the first call must not come back for the second.
    EXPECT_FALSE(world.Shows("PhoneHUD/Hand"));
    world.Press(Key::Escape);
    world.Press(Key::Return);

    // A loss brings the world back, with the same mission live and the player at its save point.
    const Ref<MissionController> first = MissionController::Ins;
    world.Current().Object().GetComponentInChildren<MissionTarget>()->MissionFail();
    ASSERT_TRUE(world.WaitFor<ResultsWindow>());
    EXPECT_TRUE(world.Shows("ResultsWindow/Lost"));
    world.Press(Key::Escape);
    // Waiting for the old controller to go comes first in the condition. Without it the other two
    // parts could hold at once in the world that is about to be replaced.
    ASSERT_TRUE(world.RunUntil([&] { return !first && MissionController::Ins && GameManager::HasPlayBegun(); }, 20));
    world.Settle();
    EXPECT_EQ(world.Controller().CurrentMission(), 1);
    EXPECT_TRUE(world.Current().Object().IsActiveInTree());
    EXPECT_NEAR(Player::Instance->Object().Position().x, 40, 0.5);
    EXPECT_EQ(world.TextOf("PhoneHUD/Phone/Text"), "Try again");
    world.Click("PhoneHUD/Phone/Caller");
    world.Press(Key::Return);

    // Taking the next from the list silences the phone.
    world.Current().MissionCompleted();
    ASSERT_TRUE(world.WaitFor<ResultsWindow>());
    world.Press(Key::Escape);
    world.Run(3s);
    world.TakeAStep();
    ASSERT_TRUE(world.WaitFor<PhoneHUD>());
    world.Open<MissionsWindow>();
    world.Click("MissionsWindow/Rows/Take");
    EXPECT_TRUE(world.Window<PhoneHUD>().IsHidden());
    EXPECT_TRUE(world.WaitFor<GameplayWindow>());
    // Index 2 is the third mission. It must be live straight from the list, with the call left
    // unanswered.
    EXPECT_TRUE(world.Controller().missions[2]->missionDetails.IsActive());
    EXPECT_EQ(MissionController::MissionsCompletedAmount(), 2);
}

// Missions are counted from 0, so 3 is the fourth and pays 1 diamond, 4 is the fifth and pays
// none, and 7 is the eighth, which pays 15 when the ticket is used.
TEST(ResultsPage, PaysDiamondsAfterEveryFourthMissionAndMoreForATicket)
{
    struct Case {
        int won;
        bool withTicket;
        int diamonds;
    };
    StoryWorld world;
    world.Start();
    for (const Case& each : {Case{3, false, 1}, Case{4, false, 0}, Case{7, true, 15}}) {
        SCOPED_TRACE(each.won);
        world.Win(each.won);
        // This comes after the win, when the page is already showing, and before either button.
        // What the wallet holds at the end is then this page's payment alone, whatever earlier
        // rounds left in it.
        Wallet::SetMoneyAmount(0);
        Wallet::SetRedDiamondsAmount(0);
        Wallet::SetTicketsAmount(1);
        EXPECT_EQ(world.Shows("ResultsWindow/Collect/Diamonds"), each.diamonds > 0);
        ResultsWindow& page = world.Window<ResultsWindow>();
        // The amount is read from the page before the button is pressed, so the test holds the
        // game to what the player was shown.
        const int promised =
            std::stoi(world.TextOf(each.withTicket ? "ResultsWindow/Video/Money" : "ResultsWindow/Collect/Money"));
        each.withTicket ? page.ButtonVideoAd() : page.ButtonNormal();
        EXPECT_TRUE(world.WaitForResultsToGo());
        EXPECT_EQ(Wallet::MoneyAmount(), promised);
        EXPECT_EQ(Wallet::RedDiamondsAmount(), each.diamonds);
        EXPECT_EQ(Wallet::TicketsAmount(), each.withTicket ? 0 : 1);
    }
}

// The argument of GetMissionReward acts as a multiplier, but not on the rounded plain reward: at
// level 12 three times 590 would be 1770, while 1760 is expected. For races it is no simple factor
// either: at level 0 the step from 1 to 6 takes 180 to 980, not to 1080.
TEST(ResultsPage, RewardsFollowTheUpgrades)
{
    struct Case {
        int level; // Of every upgrade.
        float plain, video, race, raceVideo;
    };
    StoryWorld world;
    world.Start();
    for (const Case& each : {Case{0, 210, 630, 180, 980}, Case{12, 590, 1760, 660, 2660}}) {
        SCOPED_TRACE(each.level);
        // All upgrades get the same level, so the expected amounts hold no matter which of them
        // feeds which reward.
        for (Upgrade& upgrade : UpgradeController::Instance->upgrades)
            upgrade.SetUpgradeLevel(each.level);
        EXPECT_EQ(ResultsWindow::GetMissionReward(1), each.plain);
        EXPECT_EQ(ResultsWindow::GetMissionReward(3), each.video);
        EXPECT_EQ(ResultsWindow::GetBonusMissionReward(1), each.race);
        EXPECT_EQ(ResultsWindow::GetBonusMissionReward(6), each.raceVideo);
    }
}

TEST(ResultsPage, AKeyPressedTwicePaysOnce)
{
    StoryWorld world;
    world.Start();
    for (const auto& [key, button] : {std::pair{Key::Escape, "Collect"}, {Key::V, "Video"}}) {
        SCOPED_TRACE(button);
        // A win moves the turn on, so the second round gets a mission that has not been paid yet.
        world.Win(world.Controller().CurrentMission() + 1);
        // While the animation runs, the video's amount can still change. It is stopped, and two
        // frames let the text catch up before the promise is read.
        world.Window<ResultsWindow>().videoMultiplierAnimation->StopAnimation();
        world.RunFrames(2);
        const int promised = std::stoi(world.TextOf(Format("ResultsWindow/{0}/Money", button)));
        Wallet::SetMoneyAmount(0);
        // Two tickets make a double charge visible: one press of V leaves 1, and a second that
        // counted would leave 0.
        Wallet::SetTicketsAmount(2);
        // The second press comes while the page is still leaving.
        for (int press = 0; press < 2; press++) {
            // Press and release each get a frame of their own, so the game sees two separate
            // presses only a few frames apart.
            Input::Press(key);
            world.RunFrames(1);
            Input::Release(key);
            world.RunFrames(1);
        }
        EXPECT_EQ(Wallet::MoneyAmount(), promised);
        EXPECT_EQ(Wallet::TicketsAmount(), key == Key::V ? 1 : 2);
        world.Settle();
    }
}

// The count is sampled twice after the key: at 0.2 seconds it must be strictly between nothing and
// the promise, and at 0.8 seconds within 2 of it, with the page still up and the upgrades still
// hidden.
TEST(ResultsPage, CountsTheMoneyBeforeItGivesWayToTheUpgrades)
{
    StoryWorld world;
    world.Start();
    world.Win(1);
    const int promised = std::stoi(world.TextOf("ResultsWindow/Collect/Money"));
    world.Press(Key::Return);
    world.Run(0.2s);
    const int counted = std::stoi(world.TextOf("ResultsWindow/Wallet/Money"));
    EXPECT_TRUE(counted > 0 && counted < promised) << counted;
    world.Run(0.6s);
    EXPECT_TRUE(world.Shows("ResultsWindow/Payment"));
    EXPECT_FALSE(world.Shows("GameplayWindow/Upgrades"));
    EXPECT_NEAR(std::stoi(world.TextOf("ResultsWindow/Wallet/Money")), promised, 2);
    ASSERT_TRUE(world.WaitForResultsToGo());
    ASSERT_TRUE(world.RunUntil([&] { return world.Shows("GameplayWindow/Upgrades"); }, 1));
    // The page's counter was allowed to be off by 2, but the wallet on the gameplay window must
    // show the exact sum.
    EXPECT_EQ(world.TextOf("GameplayWindow/Wallet/Money"), std::to_string(promised));
}

TEST(ResultsPage, ShowsAPileOfMoneyWhereARaceHasNoNeedle)
{
    StoryWorld world;
    world.Start();
    // The flag is set before the mission is won, so that the page is built for a race. Mission 2
    // keeps its own setting and serves as the comparison.
    world.Controller().missions[1]->missionDetails.isBonusMission = true;
    for (const auto& [mission, isRace] : {std::pair{1, true}, {2, false}}) {
        world.Win(mission);
        EXPECT_EQ(world.Shows("ResultsWindow/Dial"), !isRace);
        EXPECT_EQ(world.Shows("ResultsWindow/Pile"), isRace);
        world.Press(Key::Escape);
        ASSERT_TRUE(world.WaitForResultsToGo());
    }
}

TEST(ResultsPage, PaysOnceAndIsNotTurnedIntoALoss)
{
    StoryWorld world;
    world.Start();
    // It is not live yet, and so cannot be lost.
    world.Controller().missions[1]->Object().GetComponentInChildren<MissionTarget>(true)->MissionFail();
    world.Controller().ActivateMission(1);
    world.Current().MissionCompleted();
    // The win has already settled the outcome, so an attempt to lose is refused.
    EXPECT_FALSE(MissionOutcome::Current().Lose());
    ASSERT_TRUE(world.WaitFor<ResultsWindow>());
    ResultsWindow& page = world.Window<ResultsWindow>();
    // From here the page is pushed in every way that might pay twice or undo the win: shown again
    // as a loss, sent back twice, and asked for the video's reward. The wallet must still hold
    // exactly one plain reward.
    page.ShowResultPage(false);
    page.ProcessBackRequest();
    page.ProcessBackRequest();
    page.AddVideoReward();
    EXPECT_EQ(Wallet::MoneyAmount(), static_cast<int>(ResultsWindow::GetMissionReward(1)));
    EXPECT_EQ(MissionController::PlayerMissionsAttempts(), 1);
    EXPECT_EQ(world.Controller().CurrentMission(), 2);
}

TEST(ResultsPage, PaysThePlainRewardToOneWhoQuits)
{
    StoryWorld world;
    world.Start();
    world.Win(1);
    const int promised = std::stoi(world.TextOf("ResultsWindow/Collect/Money"));
    // No button has been pressed, so quitting itself has to pay what the page promised.
    World::Current().Quit();
    EXPECT_EQ(Wallet::MoneyAmount(), promised);
}

TEST(MissionSummary, PaysThePlainRewardToOneWhoQuits)
{
    StoryWorld world("Farrowind");
    world.Start();
    world.Controller().ActivateMission(1);
    // Here the promise comes from the mission window's summary and not from the results page, and
    // quitting must honour it too.
    world.Window<MissionWindow>().ShowMissionSummary(true);
    const int promised = static_cast<int>(MissionWindow::GetMissionReward(1));
    World::Current().Quit();
    EXPECT_EQ(Wallet::MoneyAmount(), promised);
}

// No start of the game ends in a word of farewell.
TEST(ResultsPage, ComesAndPaysOnceThoughTheGameIsKilledBeforeAndUnderIt)
{
    KilledGame<StoryWorld> game;
    int promised = 0;
    game.Play([](StoryWorld& world) {
        world.Controller().ActivateMission(1);
        world.Current().MissionCompleted();
        // Writing both moments by hand fixes the length of the job: from 20:00:00 to 20:01:05 is
        // 65 seconds, shown as 00:01:05 however late the next start comes.
        Preferences::SetText("MissionStartTime", "2026-12-01T20:00:00.0000000Z");
        Preferences::SetText("UntoldWin", "2026-12-01T20:01:05.0000000Z");
    });
    game.Play([&](StoryWorld& world) {
        ASSERT_TRUE(world.WaitFor<ResultsWindow>());
        world.Run(2.2s);
        EXPECT_EQ(world.Controller().CurrentMission(), 2);
        EXPECT_EQ(world.TextOf("ResultsWindow/Time"), "00:01:05") << "The time away is no part of the job.";
        promised = std::stoi(world.TextOf("ResultsWindow/Collect/Money"));
        // The page is up but unanswered, so nothing is paid before this second kill.
        EXPECT_EQ(Wallet::MoneyAmount(), 0);
    });
    // The first of these starts finds the reward paid without a page. The second proves that the
    // payment is not repeated.
    for (int i = 0; i < 2; i++) {
        game.Play([&](StoryWorld& world) {
            EXPECT_FALSE(world.WaitFor<ResultsWindow>(5));
            EXPECT_EQ(Wallet::MoneyAmount(), promised);
            EXPECT_EQ(world.Controller().CurrentMission(), 2);
        });
    }
}

TEST(ResultsPage, OfALossComesOnceThoughHeAlsoDies)
{
    StoryWorld world;
    world.Start();
    const Ref<MissionController> first = MissionController::Ins;
    world.Controller().ActivateMission(1);
    world.Current().Object().GetComponentInChildren<MissionTarget>()->MissionFail();
    ASSERT_TRUE(world.WaitFor<ResultsWindow>());
    world.Run(2.2s);
    world.Press(Key::Escape);
    ASSERT_TRUE(world.WaitForResultsToGo());
    // The loss has been answered and the reload is on its way. Neither a death nor a late
    // completion may now bring up another page.
    GameManager::Ins->LoseOrBeginAgain();
    world.Current().MissionCompleted();
    // RunUntil stops when the old world goes or when a page shows. The added test of first tells
    // the two apart: the whole is true only if the page came while the old controller was still
    // alive.
    EXPECT_FALSE(world.RunUntil([&] { return !first || world.Window<ResultsWindow>().IsVisible(); }, 10) && first);
    ASSERT_TRUE(world.RunUntil([&] { return MissionController::Ins && GameManager::HasPlayBegun(); }, 20));
    EXPECT_TRUE(MissionController::IsMissionLive());

    // In the new world he can lose again.
    world.Run(1s);
    GameManager::Ins->LoseOrBeginAgain();
    EXPECT_TRUE(world.WaitFor<ResultsWindow>());
}

TEST(ResultsPage, PaysForTheVideoToOneWhoPressedTwiceWhileItCame)
{
    StoryWorld world;
    world.Start();
    world.Win(1);
    ResultsWindow& page = world.Window<ResultsWindow>();
    page.ButtonVideoAd();
    // Neither a second press nor the plain button may pay or call off the video while it is on its
    // way, hence the empty wallet below.
    page.ButtonVideoAd();
    page.ButtonNormal();
    EXPECT_EQ(Wallet::MoneyAmount(), 0);
    ASSERT_TRUE(world.RunUntil([] { return Engine::StandInScreen::Current(); }));
    world.Run(11s);
    Engine::StandInScreen::Current()->Answer(Engine::StandInAnswer::Closed);
    world.RunFrames(2);
    EXPECT_GT(Wallet::MoneyAmount(), ResultsWindow::GetMissionReward(1));
}

TEST(ResultsPage, StaysWhenThereIsNoVideo)
{
    StoryWorld world;
    world.Start();
    world.Win(1);
    world.FindNoVideo();
    world.Press(Key::V);
    EXPECT_TRUE(world.RunUntil([&] { return world.Shows("QuestionWindow"); }));
    world.Press(Key::Escape); // The message is only coming.
    world.Press(Key::Return); // Its button.
    ASSERT_TRUE(world.Window<ResultsWindow>().IsVisible());
    // Escape on the results page collects the reward, so an empty wallet shows that the keys went
    // to the message and not to the page beneath it.
    EXPECT_EQ(Wallet::MoneyAmount(), 0);
    world.Click("ResultsWindow/Collect");
    EXPECT_GT(Wallet::MoneyAmount(), 0);
}

// In this world the 5 diamonds are in the wallet as soon as the page shows, and the button that
// collects the money must not add them again.
TEST(ResultsPage, OfAVehicleTitlePaysDiamondsWhenItShows)
{
    StoryWorld world("Glenmorvy");
    world.Start();
    world.Win(3);
    EXPECT_EQ(Wallet::RedDiamondsAmount(), 5);
    world.Window<ResultsWindow>().ButtonNormal();
    EXPECT_EQ(Wallet::RedDiamondsAmount(), 5);
}

TEST(MissionWindow, DescribesAMissionAndCanPayForIt)
{
    StoryWorld world("Farrowind");
    world.Start();
    ASSERT_TRUE(world.WaitFor<PhoneHUD>());
    world.Press(Key::Return);
    EXPECT_TRUE(world.TextOf("MissionWindow/Description").starts_with("That old shed"));
    EXPECT_EQ(world.Find("MissionWindow/Badge/Icon").GetComponent<Picture>()->texture,
        world.Controller().missions[0]->missionDetails.iconSprite);
    world.Press(Key::Escape);
    MissionWindow& window = world.Window<MissionWindow>();
    ASSERT_TRUE(window.IsHidden());

    // The same window that described the mission now serves as its summary, which is why it had to
    // be hidden first.
    window.ShowMissionSummary(true);
    world.Settle();
    window.ButtonVideoAd();
    // The second press must change nothing: the wallet is compared with exactly one reward at a
    // multiplier of 3.
    window.ButtonVideoAd();
    EXPECT_EQ(Wallet::MoneyAmount(), static_cast<int>(MissionWindow::GetMissionReward(3)));
    EXPECT_TRUE(world.Controller().missions[0]->missionDetails.IsCompleted());
}

TEST(ResultsPage, GivesItsFreeRewardForEnter)
{
    StoryWorld world;
    world.Start();
    world.Win(0);
    // There is no ticket in play here; the first page gives the larger reward for nothing, so more
    // than the plain amount must arrive.
    world.Press(Key::Return);
    EXPECT_GT(Wallet::MoneyAmount(), ResultsWindow::GetMissionReward(1));

    // From then on Enter never spends a ticket.
    Wallet::SetTicketsAmount(1);
    ASSERT_TRUE(world.WaitForResultsToGo());
    world.Win(1);
    world.Press(Key::Return);
    EXPECT_TRUE(world.WaitForResultsToGo());
    EXPECT_EQ(Wallet::TicketsAmount(), 1);
}

TEST(ResultsPage, ComesToOneWhoDiesOfABlowOrWithoutOne)
{
    // The world is built inside the loop, so the second death happens in a new game and not in
    // what the first one left behind.
    for (const bool isBlow : {true, false}) {
        SCOPED_TRACE(isBlow);
        StoryWorld world;
        world.Start();
        world.Controller().ActivateMission(1);
        if (isBlow)
            Player::Instance->healthModule->TakeDamage(1000, AttackType::MMA, {}, false);
        else
            Player::Instance->healthModule->Death();
        ASSERT_TRUE(world.WaitFor<ResultsWindow>());
        EXPECT_TRUE(world.Shows("ResultsWindow/Lost"));
    }
}

TEST(ResultsPage, TakesAwayThePageOfTheJobThatItEnds)
{
    StoryWorld world("Farrowind");
    world.Start();
    world.Controller().ActivateMission(1);
    // The window is open while the job is still live, and the end of the job has to close it
    // before the player returns to the game.
    world.Open<MissionWindow>();
    world.Current().MissionCompleted();
    ASSERT_TRUE(world.WaitFor<ResultsWindow>());
    EXPECT_TRUE(world.Window<MissionWindow>().IsHidden());
}

TEST(ResultsPage, OfAWinOutlastsADeathJustBeforeIt)
{
    StoryWorld world;
    world.Start();
    const Ref<MissionController> first = MissionController::Ins;
    world.Controller().ActivateMission(1);
    // The death comes first and would lead to a loss and a reload. The win 2.5 seconds later must
    // take its place.
    Player::Instance->Object().GetComponent<Health>()->TakeDamage(1000, AttackType::MMA, Vector3::Up(), false);
    world.Run(2.5s);
    world.Current().MissionCompleted();
    ASSERT_TRUE(world.WaitFor<ResultsWindow>());
    world.Run(3s);
    ASSERT_TRUE(first) << "The world was reloaded under the page.";
    world.Press(Key::Escape);
    // The reload was only put off: once the page is left the world is rebuilt, and the win and its
    // money must survive that.
    ASSERT_TRUE(world.RunUntil([&] { return !first && MissionController::Ins && GameManager::HasPlayBegun(); }, 20));
    EXPECT_EQ(world.Controller().CurrentMission(), 2);
    EXPECT_GT(Wallet::MoneyAmount(), 0);
}

TEST(MissionLoop, ThePhoneStaysSilentForOneWhoWasQuickerThanTheCall)
{
    StoryWorld world;
    world.Start();
    // The mission is begun before the phone has called, so the call has nothing left to offer.
    world.Controller().ActivateMission(0);
    EXPECT_FALSE(world.WaitFor<PhoneHUD>(6));

    world.Win(0);
    world.Press(Key::Return);
    world.Controller().ActivateMission(1);
    // The same wait and step bring the phone in the other tests. Here the next mission is already
    // live, so it must stay silent.
    world.Run(3s);
    world.TakeAStep();
    EXPECT_FALSE(world.WaitFor<PhoneHUD>(8));
}

TEST(MissionLoop, ThePhoneFallsSilentForOneWhoLeavesForAWorldWithoutMissions)
{
    StoryWorld world;
    world.Start();
    ASSERT_TRUE(world.WaitFor<PhoneHUD>());
    // Destroying the controller stands for the change to a world that has none. The phone is
    // already showing and must hide by itself.
    Destroy(&world.Controller());
    world.Run(1s);
    EXPECT_TRUE(world.Window<PhoneHUD>().IsHidden());
}

TEST(MissionsWindow, OpensAtTheMissionWhoseTurnItIs)
{
    StoryWorld world;
    world.Start();
    // Scrolling away from the mission whose turn it is leaves Return with nothing to start.
    // Opening the window again must scroll back to it, and then the same key works.
    world.Open<MissionsWindow>().Object().GetComponentInChildren<Engine::ScrollArea>()->SetPosition({0, 0});
    world.Press(Key::Return);
    EXPECT_FALSE(world.Controller().IsMissionInitialized());
    world.Press(Key::Escape);
    world.Open<MissionsWindow>();
    world.Press(Key::Return);
    EXPECT_TRUE(world.Controller().IsMissionInitialized());
}

TEST(MissionLoop, TheCallToTryAgainWaitsForWindowsAndLeavesWhenNobodyAnswers)
{
    StoryWorld world;
    world.Start();
    world.Controller().ActivateMission(1);
    world.Current().Object().GetComponentInChildren<MissionTarget>()->MissionFail();
    ASSERT_TRUE(world.WaitFor<ResultsWindow>());
    world.Press(Key::Escape);
    // The longer wait covers the reload of the world, which comes between the loss and this call.
    ASSERT_TRUE(world.WaitFor<PhoneHUD>(20));
    // Two different windows are tried in turn. Each must hide the phone while it is open and let
    // it return soon after it closes.
    world.Open<MissionsWindow>();
    EXPECT_TRUE(world.Window<PhoneHUD>().IsHidden());
    world.Press(Key::Escape);
    ASSERT_TRUE(world.WaitFor<PhoneHUD>(1));
    world.Open<UIPlayerInventory>();
    EXPECT_TRUE(world.Window<PhoneHUD>().IsHidden());
    world.Press(Key::Escape);
    ASSERT_TRUE(world.WaitFor<PhoneHUD>(1));
    EXPECT_TRUE(world.RunUntil([&] { return world.Window<PhoneHUD>().IsHidden(); }, 20));
    // The call is only a reminder: the mission is live again whether or not anybody answers.
    EXPECT_TRUE(MissionController::IsMissionLive());
}

TEST(MissionLoop, AMissionThatSkipsThePhoneBeginsByItself)
{
    StoryWorld world("Farrowind");
    world.Start();
    // The flag is set on mission 2 before mission 1 is won, since the win is what decides how the
    // next one is announced.
    world.Controller().missions[2]->missionDetails.skipPhone = true;
    world.Win(1);
    world.Press(Key::Return);
    world.Run(3s);
    world.TakeAStep();
    // Where a call would otherwise come, the mission's own window opens and the mission is already
    // active.
    ASSERT_TRUE(world.WaitFor<MissionWindow>());
    EXPECT_TRUE(world.Controller().missions[2]->missionDetails.IsActive());
    EXPECT_TRUE(world.Window<PhoneHUD>().IsHidden());
}
