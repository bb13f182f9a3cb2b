/*
 * Lets PatternSelector choose among scripted providers and checks both its choice and the reason
 * it gives to cross promotion as a tracking parameter. Select asks for a provider, runs frames
 * until the answer is there and keeps it in chosen. Finish then reports a result in the name of
 * that provider, which is what moves the pattern on, so it needs a Select that found one. Import
 * replaces the selector data between such steps.
 */
#include "AdUnitRun.h"

#include "Advertisements/Selectors/FirstReadySelector.h"
#include "Advertisements/Selectors/PatternSelector.h"
#include "Engine/Store/Preferences.h"

using testing::ElementsAre;

namespace Halvern::Advertisements::Selectors {
namespace {

class PatternSelection : public AdUnitRun {
protected:
    PatternSelection()
    {
        selector.PrepareAdUnit(Engine::TypeOf<IRewardedAdResult>());
        Select(); // Loads the defaults.
    }

    // "m", "c" or "b", whichever was chosen; "-" for none.
    std::string Select(bool immediate = false)
    {
        // Waits without a limit, so a selection that never completes would hang the test. A
        // provider that is not one of the fixture's three also reads as "-", which is why some
        // tests compare chosen itself.
        const auto selection = selector.SelectProvider(providers, "shop", immediate, {});
        while (!selection.IsDone())
            world.RunFrames(1);
        chosen = selection.Result();
        return chosen == &mediation ? "m" : chosen == &crossPromo ? "c" : chosen == &bidder ? "b" : "-";
    }
    void Finish(bool wasSuccess = true)
    {
        RewardedAdResult result("shop");
        result.SetWasSuccess(wasSuccess);
        // Taken by reference so that typeid yields the class of the object and not the interface.
        // The selector learns from it whose impression this was.
        const IAdUnitProviderBase& provider = *chosen;
        result.SetProviderType(Engine::DynamicTypeOf(typeid(provider)));
        selector.OnFinished(result);
    }
    void Import(const CrossPromo::SelectorData& data) { selector.Parameters()->ImportSelectorData(data); }

    ScriptedProvider mediation;
    ScriptedCrossPromo crossPromo;
    ScriptedBidder bidder;
    // Cross promotion stands first, so a choice of mediation cannot come from the mere order of
    // the list.
    AdProviders providers{&crossPromo, &mediation};
    PatternSelector selector;
    IAdUnitProviderBase* chosen = nullptr;
};

TEST_F(PatternSelection, StepsThroughThePatternWithEachImpression)
{
    CrossPromo::SelectorData data = CreateDefaultSelector();
    data.defaultPattern = "Mmc";
    Import(data);
    std::string served;
    // Each round selects twice, first ending in failure and then in success. Only success takes a
    // step: "Mmc" gives "mm", "mm", "cc" and then "mm" again from mediation. The capital letter
    // counts like the small one.
    for (int i = 0; i < 4; i++) {
        served += Select();
        Finish(false);
        served += Select();
        Finish();
    }
    EXPECT_EQ(served, "mmmmccmm");
    EXPECT_EQ(crossPromo.tracking, "af_sub3=pattern-fill");
    // The pattern asks for a bidder that is not in the list, so mediation takes the turn.
    data.defaultPattern = "b";
    Import(data);
    EXPECT_EQ(Select(), "m");
}

TEST_F(PatternSelection, FallsBackToWhatIsReady)
{
    // Neither ready nor able to load. As mediation has had no impression yet, the reason is
    // "pre-fill".
    mediation.isReady = mediation.canLoad = false;
    EXPECT_EQ(Select(), "c");
    EXPECT_EQ(crossPromo.tracking, "af_sub3=pre-fill");

    // One successful impression from mediation is enough to turn the reason for the next gap into
    // "no-fill".
    mediation.isReady = true;
    Select();
    Finish();
    mediation.isReady = false;
    EXPECT_EQ(Select(), "c");
    EXPECT_EQ(crossPromo.tracking, "af_sub3=no-fill");
    crossPromo.isOffline = true;
    EXPECT_EQ(Select(), "c");
    EXPECT_EQ(crossPromo.tracking, "af_sub3=offline-fill");

    // With bidding, and when there is no time to load anything.
    providers.push_back(&bidder);
    // A ready bidder goes before cross promotion when mediation has nothing.
    EXPECT_EQ(Select(), "b");
    crossPromo.isReady = bidder.isReady = false;
    const std::size_t prepared = mediation.prepared.size();
    // An immediate choice must not start a load. Cross promotion is returned although it is not
    // ready, and mediation gets no further request.
    EXPECT_EQ(Select(true), "c");
    EXPECT_FALSE(crossPromo.isReady);
    EXPECT_EQ(mediation.prepared.size(), prepared);

    // The provider is still marked offline here, yet the lack of any other provider is the reason
    // that wins.
    providers = {&crossPromo};
    EXPECT_EQ(Select(), "c");
    EXPECT_EQ(crossPromo.tracking, "af_sub3=misconfiguration-fill");
    providers.clear();
    EXPECT_EQ(Select(), "-");
}

TEST_F(PatternSelection, GoesPastProvidersThatThrow)
{
    struct Broken final : ScriptedProvider {
        bool IsReady() override { throw std::runtime_error("not ready"); }
    } broken;
    struct Bidder final : ScriptedProvider, IBiddingProvider {
        void SetBidFloor(double, const std::string&) override { throw std::runtime_error("no floor"); }
        double ExpectedRevenue() override { throw std::runtime_error("no revenue"); }
    } dear;
    // Both throwing providers stand before the sound one. The first is passed over, while the
    // second is taken as long as its price does not matter.
    providers = {&broken, &dear, &crossPromo};
    Select();
    EXPECT_EQ(chosen, &dear);
    CrossPromo::SelectorData data = CreateDefaultSelector();
    // Now the expected revenue counts, and a provider that throws when asked for it loses its
    // turn.
    data.ecpmOn = true;
    Import(data);
    EXPECT_EQ(Select(), "c");
    // This selector goes by readiness in list order, so the price that cannot be told does not
    // hinder it.
    EXPECT_EQ(FirstReadySelector().SelectProvider(providers, "shop", false, {}).Result(), &dear);
    world.TakeProblems();
}

TEST_F(PatternSelection, TakesAProviderThatCannotBeToldWhy)
{
    mediation.isReady = mediation.canLoad = false;
    // Setting the tracking parameter throws, which is logged but must not cost the provider its
    // selection.
    crossPromo.isTorn = true;
    EXPECT_EQ(Select(), "c");
    EXPECT_TRUE(world.HasLogged("Exception occured when trying to set tracking param : pre-fill An exception"));
}

TEST_F(PatternSelection, KnowsNoReasonsButItsOwn)
{
    // The type can be made from numbers that name no reason, and these need an answer too.
    for (const int reason : {-1, 0, 9}) {
        EXPECT_STREQ(GetTrackingString(SelectionReason{reason}), "unknown");
        EXPECT_STREQ(GetFirebaseEventName(SelectionReason{reason}), "cp_unknown");
        EXPECT_FALSE(IsFallbackFill(SelectionReason{reason}));
    }
}

TEST_F(PatternSelection, TakesWhatBringsEnough)
{
    CrossPromo::SelectorData data = CreateDefaultSelector();
    data.ecpmOn = true;
    data.ecpmThreshold = 8; // For a thousand.
    data.openRtbBidFloor = 2;
    Import(data);
    providers.push_back(&bidder);
    // The threshold is for a thousand impressions, the revenue for one: 0.008 makes exactly 8 and
    // is enough, 0.0079 makes 7.9 and is not.
    mediation.expectedRevenue = 0.008;
    bidder.expectedRevenue = 0.1;
    EXPECT_EQ(Select(), "m");
    // The floor reaches the bidder as configured, without division by a thousand, and even when
    // mediation is chosen.
    EXPECT_EQ(bidder.floor, "2.000000USD");
    mediation.expectedRevenue = 0.0079;
    EXPECT_EQ(Select(), "b");
    // With both below the threshold, cross promotion fills in.
    bidder.expectedRevenue = 0;
    EXPECT_EQ(Select(), "c");
    EXPECT_EQ(crossPromo.tracking, "af_sub3=ecpm-fill");
}

TEST_F(PatternSelection, ServesSeveralRequestsSideBySide)
{
    // Mediation neither is ready nor answers, so the first request stays open while the second
    // completes at once with its own list. The requests must therefore share no state about what
    // they wait for.
    mediation.isReady = mediation.answersPrepare = false;
    const auto slow = selector.SelectProvider(providers, "shop", false, {});
    const auto quick = selector.SelectProvider({&bidder}, "shop", false, {});
    ASSERT_TRUE(quick.IsDone());
    EXPECT_EQ(quick.Result(), &bidder);
    EXPECT_FALSE(slow.IsDone());
    // Well beyond the 45 seconds that stand in for a missing timeout.
    world.Run(100s);
    ASSERT_TRUE(slow.IsDone());
    EXPECT_EQ(slow.Result(), &crossPromo);
}

TEST_F(PatternSelection, WarnsOfAProviderWhosePlaceIsTaken)
{
    OtherProvider second;
    providers.push_back(&second);
    // The fixture's selector has already chosen once, so a new one is used. Two selections give a
    // single warning, not one each.
    PatternSelector fresh;
    fresh.PrepareAdUnit(Engine::TypeOf<IRewardedAdResult>());
    for (int i = 0; i < 2; i++)
        EXPECT_EQ(fresh.SelectProvider(providers, "shop", false, {}).Result(), &mediation);
    EXPECT_THAT(world.TakeProblems(), ElementsAre(testing::HasSubstr("OtherProvider gets no turn")));
}

TEST_F(PatternSelection, GivesMediationTimeWhateverTheServerLeavesOut)
{
    CrossPromo::SelectorData data = CreateDefaultSelector();
    // Zero and negative timeouts both become 45 seconds, else mediation would get no time to load.
    for (const int timeout : {0, -1}) {
        data.timeoutMs = timeout;
        Import(data);
        EXPECT_EQ(selector.Parameters()->Data().timeoutMs, 45000);
    }
}

TEST_F(PatternSelection, KeepsThePlaceInThePatternOfPayers)
{
    CrossPromo::SelectorData data = CreateDefaultSelector();
    const char* key = "PatternSelector_PayerPatternIndex_Rewarded";
    // Beyond the end of a pattern with three places. Importing pulls the index back to the last
    // place, 2, and stores the corrected number.
    Engine::Preferences::SetInt(key, 5);
    Import(data);
    PatternEntryPlayer& player = *selector.Parameters()->PayerPatternPlayer();
    EXPECT_EQ(player.Index(), 2); // "cmm" ends there.
    EXPECT_EQ(Engine::Preferences::GetInt(key), 2);
    // At the last place a step leads nowhere. Only Reset goes back to 0, from where a step gives
    // 1.
    player.AdvanceStep();
    EXPECT_EQ(player.Index(), 2);
    player.Reset();
    player.AdvanceStep();
    EXPECT_EQ(Engine::Preferences::GetInt(key), 1);
    // Without persistence the stored 1 is ignored and the pattern begins at 0. The player is
    // fetched again, as the import may have replaced it.
    data.persistData = false;
    Import(data);
    EXPECT_EQ(selector.Parameters()->PayerPatternPlayer()->Index(), 0);
}

} // namespace
} // namespace Halvern::Advertisements::Selectors
