/*
 * Checks which selector class the configuration yields for rewarded advertisements, and how the
 * simple selectors choose. A configured name has to pass the lock and then be found as a selector
 * type. Where either fails, PatternSelector takes its place and a problem is logged.
 */
#include "AdUnitRun.h"

#include "Advertisements/Selectors/FirstReadySelector.h"
#include "Advertisements/Selectors/PatternSelectorConfigNode.h"
#include "Core/Advertisements/AdvertisementsConfigNode.h"

namespace Halvern::Advertisements {
namespace {

class SelectorChoice : public AdUnitRun {
protected:
    std::string SelectorOf(const std::string& selectorType, const std::string& settings)
    {
        // The settings are put in front of "adUnitConfigs", so they must be empty or end with a
        // comma. Doubled braces are the literal ones of the JSON.
        Configure(Format(R"(, "AdvertisementsConfigNode": {{ {1} "adUnitConfigs": [
            {{ "adUnitResultType": "IRewardedAdResult", "selectorType": "{0}" }} ] }})",
            selectorType, settings));
        return AdvertisementsConfigNode::Current()
            .GetSelectorTypeForAdUnit(Engine::TypeOf<IRewardedAdResult>())
            ->ShortName();
    }
};

TEST_F(SelectorChoice, IsLockedToThePattern)
{
    world.ExpectProblem("Selector for IRewardedAdResult is locked to PatternSelector.");
    // With no settings given, the lock holds by default, even against a selector that exists.
    EXPECT_EQ(SelectorOf("Halvern.Advertisements.Selectors.CrossPromoLastSelector`1", ""), "PatternSelector");
}

TEST_F(SelectorChoice, IsFreeWithoutTheLockAndKnowsFormerNames)
{
    // The name lacks the namespace and the suffix of today's class, and still has to lead to it.
    EXPECT_EQ(SelectorOf("Halvern.Advertisements.CrossPromoLast`1", R"("enableSelectorLocking": false,)"),
        "CrossPromoLastSelector");
}

TEST_F(SelectorChoice, FallsBackFromAnUnknownClass)
{
    world.ExpectProblem("Could not find selector type Nobody, returning default");
    EXPECT_EQ(SelectorOf("Nobody", R"("enableSelectorLocking": false,)"), "PatternSelector");
}

TEST_F(SelectorChoice, TakesWhatIsASelectorAndNothingElse)
{
    struct Case {
        const char* wanted;
        const char* chosen;
    };
    // The first element names its type, from which that of the whole list is deduced. Besides one
    // valid selector there are an empty name, the interface itself, a class that selects nothing
    // and a malformed name.
    for (const auto [wanted, chosen] :
        {Case{"Halvern.Advertisements.Selectors.FirstReadySelector`1", "FirstReadySelector"}, {"", "PatternSelector"},
            {"Halvern.Advertisements.ISelector", "PatternSelector"},
            {"Halvern.Advertisements.AdvertisementsService", "PatternSelector"}, {"]]", "PatternSelector"}}) {
        SCOPED_TRACE(wanted);
        AdvertisementsConfigNode node;
        node.enableSelectorLocking = false;
        node.adUnitConfigs = {{.adUnitResultType = "IRewardedAdResult", .selectorType = wanted}};
        // The node is filled by hand and not read from a configuration, so Validate is called here
        // before the type is asked for.
        node.Validate();
        EXPECT_EQ(node.GetSelectorTypeForAdUnit(Engine::TypeOf<IRewardedAdResult>())->ShortName(), chosen);
        // Only the valid name passes silently. The comparison goes through std::string because two
        // plain pointers would compare addresses.
        EXPECT_EQ(world.TakeProblems().empty(), chosen == std::string("FirstReadySelector"));
    }
}

TEST_F(SelectorChoice, CanHaveItsPatternFromTheConfiguration)
{
    Configure(R"(, "PatternSelectorConfigNode": {"selectorConfigManual": {"defaultPattern": "cm"}})");
    EXPECT_EQ(Core::Config().GetConfigNode<Selectors::PatternSelectorConfigNode>()->selectorConfigManual.defaultPattern,
        "cm");
}

TEST_F(SelectorChoice, SimpleSelectorsKeepTheirOrder)
{
    using namespace Selectors;
    ScriptedProvider slow;
    ScriptedProvider mediation;
    ScriptedCrossPromo crossPromo;
    // Never answers a request to load, so a selector has to go on without it.
    slow.answersPrepare = false;
    const auto select = [&]<class Selector>(Selector selector) {
        // An earlier selection may have left them loaded, which would spare the next one the
        // loading that is tested here.
        mediation.isReady = crossPromo.isReady = false;
        const auto selection = selector.SelectProvider({&slow, &mediation, &crossPromo}, "shop", false, {});
        while (!selection.IsDone())
            world.RunFrames(1);
        return selection.Result();
    };
    EXPECT_EQ(select(FirstReadySelector()), &mediation);
    EXPECT_EQ(select(CrossPromoFirstSelector()), &crossPromo);
    EXPECT_EQ(select(CrossPromoLastSelector()), &crossPromo); // The first other one took too long.
    // Nothing can load now and the slow one stays silent, so the selection must still end, with
    // null.
    mediation.canLoad = crossPromo.canLoad = false;
    EXPECT_EQ(select(CrossPromoFirstSelector()), nullptr);
}

} // namespace
} // namespace Halvern::Advertisements
