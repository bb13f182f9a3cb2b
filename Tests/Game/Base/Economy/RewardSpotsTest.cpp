/*
 * Checks the spots in the world that pay the player: cash machines, the offline pile, the pile
 * with a video reward and dropped diamonds. The fixture starts a world with a screen and a player,
 * places a spot ahead of him and lets time run, and the tests then compare the wallet, the labels
 * and the stored preferences. Pauses, quitting and videos are raised by hand. The amounts expected
 * hold for a default reward of 100, which is why SetUp insists on it.
 */
#include "Engine/Canvas/WorldLabel.h"
#include "Engine/Render/Camera.h"
#include "Engine/Store/Preferences.h"
#include "Game/Base/Economy/UpgradeController.h"
#include "Game/Base/Economy/Wallet.h"
#include "Game/Front/Monetisation/QuixPluginsBinding.h"
#include "Game/Town/RewardSpots/ATMController.h"
#include "Game/Town/RewardSpots/OfflineEarningsOnScene.h"
#include "Game/Town/RewardSpots/VideoRewardOnScene.h"
#include "Game/Town/Shell/Cameras/CameraManager.h"
#include "Game/Town/Shell/Character/Player.h"
#include "Game/Town/Shell/Placement/TemplateInstancer.h"
#include "Game/Town/Shell/World/ApplicationPauseHelper.h"
#include "ScreenWorld.h"

#include <gtest/gtest.h>

using namespace std::chrono_literals;

namespace {

class RewardSpots : public testing::Test {
protected:
    void SetUp() override
    {
        world.Start();
        ASSERT_EQ(UpgradeController::DefaultReward(), 100);
    }

    // Spawns the spot six units before the player and lets it run for 0.7 seconds, so that it has
    // noticed him before the test goes on.
    template<class T>
    T& PlaceAhead(const std::string& name)
    {
        const SceneObject& body = Player::Instance->Object();
        T& spot = *world.Spawn(name, body.Position() + body.Forward() * 6).template GetComponent<T>();
        world.Run(0.7s);
        return spot;
    }

    // The pads work by standing on them; three seconds are enough for one to pay.
    void StandOn(const SceneObject& pad)
    {
        Player::Instance->Teleport(pad.Position());
        world.Run(3s);
    }

    ScreenWorld world;
};

} // namespace

TEST_F(RewardSpots, OnlyTheTappedCashMachinePaysAndOnlyOnce)
{
    // This machine is 200 units away and must stay inactive, while the one ahead can be tapped.
    const auto& far = *world.Spawn("Rewards/CashMachine", {200, 0, 0}).GetComponent<ATMController>();
    const auto& machine = PlaceAhead<ATMController>("Rewards/CashMachine");
    EXPECT_FALSE(far.atmParent->IsActive());
    // Taken once and used for both clicks, so the camera has to keep its place between them.
    const Vector3 onScreen =
        CameraManager::Ins->GetActiveCamera()->WorldToScreen(machine.cashText->Object().Position());
    // The one ticket pays for the first tap. The label then names the next payout, 550.
    Wallet::SetTicketsAmount(1);
    world.ClickAt({onScreen.x, onScreen.y});
    EXPECT_EQ(Wallet::MoneyAmount(), 450);
    EXPECT_EQ(machine.cashText->text, "550$");

    // With neither a ticket nor a video the second tap only brings up the question.
    world.FindNoVideo();
    world.ClickAt({onScreen.x, onScreen.y});
    EXPECT_TRUE(world.RunUntil([&] { return world.Shows("QuestionWindow"); }));
    world.Settle();
    // A video of the right kind, but without a tap on a machine before it, must leave the 450 as
    // they are.
    Wallet::SetTicketsAmount(1);
    QuixPluginsBinding::Instance()->ShowVideo(BonusType::video_atm_reward);
    EXPECT_EQ(Wallet::MoneyAmount(), 450);

    // In these two rows 50 more of extra money make the payout 100 higher.
    for (const auto& [extra, payout] : {std::pair{125, 500}, {175, 600}}) {
        ATMController::SetAtmMoreMoneyPerVideo(extra);
        EXPECT_EQ(ATMController::Payout(), payout);
    }
}

TEST_F(RewardSpots, TheOfflinePileFillsByTheClockFromTheFirstPause)
{
    auto& pile = PlaceAhead<OfflineEarningsOnScene>("Rewards/OfflinePile");
    EXPECT_FALSE(pile.OfflineEarningsStartTime());
    ApplicationPauseHelper::ApplicationPausedEvent().Raise(true);
    EXPECT_TRUE(pile.OfflineEarningsStartTime());
    struct Case {
        std::chrono::minutes age;
        int reward;
        bool isOffered;
    };
    // The first start lies an hour ahead of the clock and counts as no waiting at all. The offer
    // begins at 30 minutes with 50, and the reward is 100 at 7 hours and still 100 at 20.
    for (const auto [age, reward, isOffered] :
        {Case{-1h, 50, false}, {20min, 50, false}, {30min, 50, true}, {7h, 100, true}, {20h, 100, true}}) {
        pile.SetOfflineEarningsStartTime(UtcTime::Now() - age);
        // A further pause must keep the start that is already set; otherwise the age would fall
        // back to nothing and the last rows would fail.
        ApplicationPauseHelper::ApplicationPausedEvent().Raise(true);
        world.Run(0.4s);
        EXPECT_EQ(pile.GetReward(), reward) << age.count();
        EXPECT_EQ(pile.rewardPanel->IsActive(), isOffered) << age.count();
    }
    StandOn(*pile.rewardPanel);
    EXPECT_EQ(Wallet::MoneyAmount(), 100);
    // Collecting also forgets the stored start, so the next pause begins a new pile.
    EXPECT_FALSE(Preferences::Has("OfflineEarningsStartTime_Yard"));
}

TEST_F(RewardSpots, QuittingStartsTheOfflinePileToo)
{
    const auto& pile = PlaceAhead<OfflineEarningsOnScene>("Rewards/OfflinePile");
    World::Current().Quit();
    EXPECT_TRUE(pile.OfflineEarningsStartTime());
}

TEST_F(RewardSpots, ACopiedPileReadsItsOwnTime)
{
    const std::string stored = "2020-12-19T08:30:00.0000000Z";
    // Stored before the copy is made, under a key that ends in the copy's unique name, so the copy
    // finds it when it wakes.
    Preferences::SetText("OfflineEarningsStartTime_Farm", stored);
    auto& instancer = SceneObject::Create("Place").AddComponent<TemplateInstancer>();
    instancer.templateToInstance = Resources::Load<SceneObject>("Rewards/OfflinePile");
    instancer.uniqueKeyName = "Farm";
    world.RunFrames(2);
    const auto start = instancer.Object().GetComponentInChildren<OfflineEarningsOnScene>()->OfflineEarningsStartTime();
    // A missing start becomes another moment here, and the comparison fails instead of reading an
    // empty value.
    EXPECT_EQ(UtcTime::Write(start.value_or(UtcTime::Moment())), stored);
}

TEST_F(RewardSpots, AFilledPileHasALimitAndTriplesForATicket)
{
    auto& pile = PlaceAhead<VideoRewardOnScene>("Rewards/SmelterPile");
    // Less than nothing is not kept: 0 - 10 stays 0.
    pile.AddReward(-10);
    EXPECT_EQ(pile.GetReward(), 0);
    pile.AddReward(5000);
    world.Run(0.4s);
    EXPECT_EQ(pile.videoRewardText->text, "3,000");
    Wallet::SetTicketsAmount(2);
    // One of the two tickets is taken, and the pad pays just what its text said: 3000.
    StandOn(*pile.videoRewardPanel);
    EXPECT_EQ(Wallet::MoneyAmount(), 3000);
    EXPECT_EQ(Wallet::TicketsAmount(), 1);

    Wallet::SetTicketsAmount(0);
    EXPECT_TRUE(world.RunUntil(
        [] { return QuixPluginsBinding::Instance()->IsVideoAvailable(BonusType::video_multiplier_reward); }));
    // Only whole coins count, so 7.9 adds 7.
    pile.AddReward(7.9f);
    // While the video is open the plain button does nothing and the 7 stay. Once it is cancelled
    // they can be collected: 3000 + 7 = 3007.
    pile.ButtonVideoCollectReward();
    pile.ButtonCollectReward();
    EXPECT_EQ(pile.GetReward(), 7);
    QuixPluginsBinding::Instance()->VideoWatchingCanceled();
    pile.ButtonCollectReward();
    EXPECT_EQ(Wallet::MoneyAmount(), 3007);
}

TEST_F(RewardSpots, ADroppedDiamondPaysAtTheEndOfItsFlight)
{
    // One lies 3.8 units from the player and is drawn to him, the other at 4.2 is out of reach.
    // After half a second nothing is paid yet.
    world.Spawn("DroppedRubin", Player::Instance->Object().Position() + Vector3{3.8f, 0.2f, 0});
    world.Spawn("DroppedRubin", Player::Instance->Object().Position() + Vector3{-4.2f, 0.2f, 0});
    world.Run(0.5s);
    EXPECT_EQ(Wallet::RedDiamondsAmount(), 0);
    world.Run(2s);
    EXPECT_EQ(Wallet::RedDiamondsAmount(), 1);
}
