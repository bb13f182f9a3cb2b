/*
 * Checks how banners take turns, hide, give way to fullscreen advertisements and survive a
 * provider that throws. Two strips stand in for the providers, and the tests turn their flags to
 * decide which can be shown. The controller changes banners after a refresh time, so tests run the
 * world for 26 seconds to see one turn and for 60 to see that none comes.
 */
#include "AdUnitRun.h"

#include "Advertisements/AdvertisementsService.h"
#include "Advertisements/BannerController.h"
#include "Advertisements/Selectors/FirstReadySelector.h"
#include "Core/Advertisements/AdvertisementsConfigNode.h"
#include "Core/Services/Interfaces/IStagehandHostService.h"

using testing::ElementsAre;

namespace Halvern::Advertisements {
namespace {

class Strip final : public StateEventBase<IAdUnitProvider<IBannerAdResult>>, public IHideableAdProvider {
public:
    void Initialize() override { }
    void Deinitialize() override { }
    void Prepare(const std::string& /*placement*/) override
    {
        // Prepare never makes a strip ready. It fails or stays open, and readiness comes from the
        // flag or from Load.
        SetState(isSlow ? AdState::Preparing : AdState::PrepareFailed);
    }
    void Load()
    {
        isReady = true;
        SetState(AdState::Ready);
    }
    void Show(const std::string& placement) override
    {
        // Throws before it changes anything, so the count and the visibility still tell what was
        // really shown.
        if (isTorn)
            throw 404; // Whatever its type.
        shows++;
        isVisible = true;
        result = std::make_shared<BannerAdResult>(placement);
        SetState(AdState::Showing);
    }
    void Hide() override
    {
        if (isTorn)
            throw 404;
        isVisible = false;
        SetState(AdState::Hidden);
    }
    bool IsReady() override { return isReady; }
    double ExpectedRevenue() override { return 0; }
    std::shared_ptr<IBannerAdResult> CurrentResult() override { return result; }

    bool isReady = true;
    bool isSlow = false;
    bool isTorn = false;
    bool isVisible = false;
    int shows = 0;
    std::shared_ptr<IBannerAdResult> result;
};

class Banners : public AdUnitRun {
protected:
    Banners() { Fill(controller); }

    // The controller owns the strips, and first and second merely point to them. Filling another
    // controller turns both pointers to its strips, so a test then no longer reaches those of the
    // fixture.
    void Fill(Advertisements::Banners::BannerController& controller)
    {
        std::vector<std::unique_ptr<IAdUnitProvider<IBannerAdResult>>> strips;
        strips.emplace_back(first = new Strip);
        strips.emplace_back(second = new Strip);
        controller.Initialize(std::move(strips), std::make_unique<Selectors::FirstReadySelector>());
    }

    Advertisements::Banners::BannerController controller;
    Strip* first = nullptr;
    Strip* second = nullptr;
};

TEST_F(Banners, TakeTurnsUntilTheyAreHidden)
{
    int finished = 0;
    const auto counting = controller.Finished().Subscribe([&](IBannerAdResult&) { finished++; });
    controller.Prepare("top");
    controller.Show("top");
    EXPECT_TRUE(first->isVisible);
    // A banner has no end of its own. Its turn counts as finished as soon as it stands, though the
    // strip has reported nothing but Showing.
    EXPECT_EQ(finished, 1);
    // Leaves the second strip as the only one that can take the next turn.
    first->isReady = false;
    world.Run(26s);
    EXPECT_FALSE(first->isVisible);
    EXPECT_TRUE(second->isVisible);
    EXPECT_EQ(finished, 2);
    EXPECT_TRUE(controller.IsShowing());

    controller.Hide();
    EXPECT_FALSE(second->isVisible);
    world.Run(60s);
    // Hiding also stops the turns, so a minute later there is still just the one show.
    EXPECT_EQ(second->shows, 1);
}

TEST_F(Banners, StayWithoutARefreshTime)
{
    // The fixture's controller has been filled already, so a new one is made after the setting has
    // changed.
    AdvertisementsConfigNode::Current().bannerRefreshTimeMs = 0;
    Advertisements::Banners::BannerController steady;
    Fill(steady);
    first->isReady = second->isReady = false;
    steady.Show();
    world.Run(2s);
    EXPECT_EQ(first->shows, 0);
    first->isReady = true;
    world.Run(60s);
    // The first show still comes once a strip is ready. After that no turn follows, however long
    // it stays.
    EXPECT_EQ(first->shows, 1);
    EXPECT_TRUE(first->isVisible);
}

TEST_F(Banners, LeaveWithTheFocusIfWanted)
{
    AdvertisementsConfigNode::Current().destroyBannersOnFocusLost = true;
    Advertisements::Banners::BannerController follower;
    Fill(follower);
    auto& focus = Core::GetService<Vantor::IStagehandHostService>()->ApplicationFocus();
    follower.Show();
    // In the first round the banner goes and comes with the focus. In the second it was hidden on
    // request, and the returning focus must not bring it back.
    for (const bool isWanted : {true, false}) {
        if (!isWanted)
            follower.Hide();
        focus.Raise(false);
        EXPECT_FALSE(first->isVisible);
        focus.Raise(true);
        EXPECT_EQ(first->isVisible, isWanted);
    }
}

TEST_F(Banners, StayAwayWhenTheyAreHiddenWhileTheyLoad)
{
    const Events::FullscreenAdShownEvent shown;
    const Events::FullscreenAdHiddenEvent hidden;
    first->isReady = second->isReady = false;
    first->isSlow = second->isSlow = true;
    std::string told;
    controller.Show([&](IBannerAdResult& result) { told += result.ErrorDescription() + "."; });
    // The show is still waiting for a strip, so hiding answers it right away with "Hidden", to
    // which the callback adds a dot.
    controller.Hide();
    EXPECT_EQ(told, "Hidden.");
    controller.Show([&](IBannerAdResult& result) { told += result.ErrorDescription() + "."; });
    controller.OnAdEvent(shown);
    // Ready at last, but the screen is covered, so the strip has to wait for the event that
    // uncovers it.
    first->Load();
    world.RunFrames(2);
    EXPECT_FALSE(first->isVisible);
    controller.OnAdEvent(hidden);
    EXPECT_TRUE(first->isVisible);
    // The second show succeeded without an error to tell, so it adds just the dot.
    EXPECT_EQ(told, "Hidden..");
}

TEST_F(Banners, TellOfATurnThatNobodyCouldTake)
{
    std::vector<bool> successes;
    const auto noting =
        controller.Finished().Subscribe([&](IBannerAdResult& result) { successes.push_back(result.WasSuccess()); });
    controller.Show();
    // Changed after that turn has been told. If the turn without a taker passed this old result
    // on, the second entry would be true.
    first->result->SetWasSuccess(true);
    first->isReady = second->isReady = false;
    world.Run(26s);
    EXPECT_THAT(successes, ElementsAre(false, false));
}

TEST_F(Banners, AnswerForATurnThatThrowsAndGoOn)
{
    first->isTorn = true;
    int answers = 0;
    // A success would add 100, so a count of 1 means one answer, and that a failure.
    controller.Show([&](const IBannerAdResult& result) { answers += result.WasSuccess() ? 100 : 1; });
    EXPECT_EQ(answers, 1);
    world.ExpectProblem("Exception while performing ShowInternal in SwapTimer: An exception");
    first->isTorn = false;
    world.Run(26s);
    EXPECT_TRUE(first->isVisible);
    // The next turn works again, but it isn't what the caller asked for, so he isn't answered
    // twice.
    EXPECT_EQ(answers, 1);

    // The first strip now throws in Hide. The second, made visible by hand, must be hidden all the
    // same.
    first->isTorn = second->isVisible = true;
    controller.Hide();
    EXPECT_FALSE(second->isVisible);
}

TEST_F(Banners, MakeWayForAdvertisementsThatCoverTheScreen)
{
    const Events::FullscreenAdShownEvent shown;
    const Events::FullscreenAdHiddenEvent hidden;
    controller.Show();
    controller.OnAdEvent(shown);
    EXPECT_FALSE(first->isVisible);
    controller.OnAdEvent(hidden);
    EXPECT_TRUE(first->isVisible);
    controller.OnAdEvent(hidden); // Of one that never came.
    // One show at the start and one after the cover. The event without a cover adds none.
    EXPECT_EQ(first->shows, 2);

    // What is asked for meanwhile comes afterwards.
    controller.Hide();
    // Hidden on request, so the end of a cover must not bring the banner back.
    controller.OnAdEvent(hidden);
    EXPECT_FALSE(first->isVisible);
    controller.OnAdEvent(shown);
    // Asked for under a cover, the banner is remembered and appears once the cover has gone.
    controller.Show();
    EXPECT_FALSE(first->isVisible);
    controller.OnAdEvent(hidden);
    EXPECT_TRUE(first->isVisible);
}

} // namespace
} // namespace Halvern::Advertisements
