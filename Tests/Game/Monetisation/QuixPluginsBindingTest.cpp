/*
 * Checks that a request for a video is answered by one event, paid or failed, and that tickets are
 * spent only when they pay. The fixture writes both kinds of answer into one string, so a test can
 * compare their order and number at once.
 */
#include "Game/Monetisation/QuixPluginsBinding.h"

#include "Game/Economy/Wallet.h"
#include "GameWorld.h"

#include <gtest/gtest.h>

namespace {

class VideoRequest : public testing::Test {
protected:
    static constexpr BonusType Bonus = BonusType::video_button_reward;

    void Start()
    {
        // Kept apart from the construction, so that a test can ask for a video before the services
        // are up.
        world.StartServices();
        world.RunFrames(2);
    }

    GameWorld world;
    QuixPluginsBinding& binding = SceneObject::Create("Binding").AddComponent<QuixPluginsBinding>();
    std::string answers;
    Subscription watched =
        QuixPluginsBinding::OnVideoWatchedAction().Subscribe([this](BonusType) { answers += "paid "; });
    Subscription failed =
        QuixPluginsBinding::OnVideoFailedEvent().Subscribe([this](BonusType) { answers += "failed "; });
};

} // namespace

TEST_F(VideoRequest, ATicketPaysOnceAndOnlyAfterTheStart)
{
    Wallet::SetTicketsAmount(1);
    binding.ShowVideo(Bonus);
    Start();
    binding.ShowVideo(Bonus);
    binding.ShowVideo(Bonus);
    // The first request comes before the start and leaves the ticket alone, the second spends it,
    // and the third finds none.
    EXPECT_EQ(answers, "failed paid failed ");
    EXPECT_EQ(Wallet::TicketsAmount(), 0);
}

TEST_F(VideoRequest, ASecondOneIsRefusedAndTheFirstEndsOnce)
{
    Start();
    // A start that does nothing leaves the first video pending, so the second request meets it.
    binding.startVideo = [](BonusType) { };
    EXPECT_TRUE(binding.ShowVideo(Bonus));
    Wallet::SetTicketsAmount(1);
    EXPECT_FALSE(binding.ShowVideo(Bonus));
    binding.VideoWatchingCanceled();
    binding.VideoWatchedWithSuccess();
    // The refusal adds no answer of its own, and the success after the cancelling is ignored.
    EXPECT_EQ(answers, "failed ");
    EXPECT_EQ(Wallet::TicketsAmount(), 1);
}
