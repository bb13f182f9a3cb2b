/*
 * Checks how a queue item becomes a waterfall entry: which files form its contents for an ad unit
 * and screen, and which store's target and click links it takes. The fixture starts the cross
 * promotion without preparing queues, so the tests call the conversion directly on items they
 * build themselves.
 */
#include "CrossPromoRun.h"

#include "CrossPromo/WaterfallSource/QueueItemConversion.h"
#include "Engine/Display/Display.h"

using namespace Halvern::CrossPromo;

namespace {

struct CrossPromoConversion : CrossPromoRun {
    CrossPromoConversion() { Start(R"("prepareQueuesOnInit":false,)", R"("bannerHtmlContainer":"box",)"); }
    // Drops the simulated screen so that it does not carry over into later tests.
    ~CrossPromoConversion() override { Engine::Display::SimulateScreen({}); }

    // "page+video" for each content; files are given as "name:format", and a name with an S is a split page, with an M
    // one of more games.
    std::string Contents(AdUnit adUnit, const std::vector<std::string>& files)
    {
        QueueItem item{.productName = "Kites"};
        // Without a click target the conversion gives no entry at all, and the choice of files
        // could not be seen.
        item.clickTargets.googlePlay = CrossPromoAndroidTarget{.bundleId = "com.kites"};
        for (const std::string& file : files) {
            // The part before the colon also serves as the address of the file, so the result
            // shows which file was picked.
            const std::string name = file.substr(0, file.find(':'));
            item.assets.push_back({.url = name,
                .adUnitFormat = file.substr(name.size() + 1),
                .isSplitScreen = name.find('S') != std::string::npos,
                .isMoreGames = name.find('M') != std::string::npos});
        }
        std::string text;
        const auto entry = ConvertToWaterfallEntry(item, adUnit, "42", "default");
        // A missing entry and an entry without contents both end as an empty text.
        for (const Content& content : entry ? entry->contents : std::vector<Content>())
            text += (content.HtmlAsset ? content.HtmlAsset->RemoteUri : "") + "+"
                + (content.VideoAsset ? content.VideoAsset->RemoteUri : "") + " ";
        return text;
    }
};

} // namespace

TEST_F(CrossPromoConversion, PicksTheFilesForTheAdUnitAndTheScreen)
{
    const std::string page = ":htmlInterstitialFormat";
    const std::string video = ":videoInterstitialFormat";
    struct Case {
        AdUnit adUnit;
        bool isLandscape;
        std::vector<std::string> files;
        std::string contents;
    };
    // In the first row the first page is paired with the video and the second page is dropped.
    // Split and more-games pages stand alone for interstitials, while a rewarded split page is
    // used with the video and once more without it. On a wide screen the "Landscape" format wins
    // if there is one, separately for page and video. Banners and icons use the configured
    // container "box" as their page; an embedded square has no page and needs a file with an
    // address.
    for (const auto& [adUnit, isLandscape, files, contents] : {
             Case{AdUnit::Interstitial, false, {"p" + page, "P" + page, "v" + video}, "p+v "},
             {AdUnit::Interstitial, false, {"S" + page, "M" + page}, "S+ M+ "},
             {AdUnit::Interstitial, true, {"p" + page, "l" + page + "Landscape", "v" + video, "w" + video}, "l+v "},
             {AdUnit::Interstitial, true, {"p" + page, "v" + video, "w" + video + "Landscape"}, "p+w "},
             {AdUnit::Rewarded, false, {"M:htmlRewardedFormat"}, ""},
             {AdUnit::Rewarded, true, {"S:htmlRewardedFormat", "v:videoRewardedFormat"}, "S+v S+ "},
             {AdUnit::Banner, true, {"s:sdBannerFormat", "h:hdBannerFormat", "i:hdBannerFormat"}, "box+h box+i "},
             {AdUnit::InteractiveIcon, true, {"s:smallInteractiveIconsFormat", "g:gifInteractiveIconFormat"}, "box+g "},
             {AdUnit::EmbeddedSquare, true, {"e:hdEmbeddedFormat", "h:hdBannerFormat"}, "+e "},
             {AdUnit::EmbeddedSquare, true, {"h:hdBannerFormat"}, ""},
             {AdUnit::EmbeddedSquare, true, {":hdEmbeddedFormat"}, ""},
         }) {
        // Must be set before the conversion, which picks formats by the shape of the screen.
        Engine::Display::SimulateScreen(
            Engine::ScreenInfo{.width = isLandscape ? 960 : 540, .height = isLandscape ? 540 : 960});
        EXPECT_EQ(Contents(adUnit, files), contents) << files.front();
    }
    world.ExpectProblem("does not have video content");
    world.ExpectProblem("malformed data");
}

TEST_F(CrossPromoConversion, ChoosesTheStoreOfThePlatform)
{
    QueueItem item{.assets = {{.url = "e", .adUnitFormat = "hdEmbeddedFormat"}}};
    // Captures the item by reference, so each call converts it with the targets and analytics set
    // by then.
    const auto convert = [&] { return ConvertToWaterfallEntry(item, AdUnit::EmbeddedSquare, "42", "default"); };
    EXPECT_FALSE(convert());
    world.ExpectProblem("missing a click target");

    item.clickTargets.googlePlay = CrossPromoAndroidTarget{.bundleId = "com.google"};
    item.clickTargets.amazonStore = CrossPromoAndroidTarget{.bundleId = "com.amazon", .utmSource = "town"};
    item.analytics = CrossPromoAnalytics{.onClick = {{"A", "GET", false}, {"B", "GET", true}, {"C", "GET", true}}};
    // The default source shows that Google Play was chosen: the Amazon target would have given
    // "town".
    EXPECT_EQ(convert()->utmSource, "thornlake_crosspromo");
    // Only the entry with false is a plain click address. The first one with true becomes the
    // direct link, and the second, "C", is in neither.
    EXPECT_EQ(convert()->clickUrls, std::vector<std::string>{"A"});
    EXPECT_EQ(convert()->directClickLink, "B");

    struct Case {
        int store;
        const char* bundleId;
        const char* vendorBundleId;
    };
    // Store 2 ends with the same target as store 0, given that the item has only these two.
    for (const auto& [store, bundleId, vendorBundleId] : {Case{0, "com.google", "com.android.vending"},
             {1, "com.amazon", "com.amazon.venezia"}, {2, "com.google", "com.android.vending"}}) {
        // Starting again replaces the settings, so each round converts the same item for another
        // emulated store.
        Start(R"("prepareQueuesOnInit":false,)",
            fmt::format(R"("emulateTargetStore":true,"emulatedTargetStore":{},)", store));
        EXPECT_EQ(convert()->internalId, bundleId);
        EXPECT_EQ(convert()->vendorBundleId, vendorBundleId);
    }
}
