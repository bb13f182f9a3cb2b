/*
 * Plays square video ads from the packaged content and checks the order of their events. Get takes
 * the next ad from the service and lets its events write into one list, to which the hide handler
 * passed by Show adds as well. The tests move the world's time on and compare that list, so the
 * lengths of the runs are chosen against films of 5 seconds.
 */
#include "CrossPromoRun.h"

#include "CrossPromo/EmbeddedSquare/VantorNativeAdVideoPlayer.h"
#include "Engine/Objects/SceneObject.h"
#include "Engine/Video/VideoPlayer.h"

#include <gmock/gmock.h>

using namespace Halvern::CrossPromo;
using namespace std::chrono_literals;
using testing::ElementsAre;

namespace {

// Films of 5 seconds for three games.
struct SquareAd : CrossPromoRun {
    // This must be set before Start, which writes the address into the configuration.
    SquareAd() { serverAddress = "packaged:CrossPromo"; }

    std::shared_ptr<EmbeddedSquare> Get()
    {
        const auto ad = Core::GetService<CrossPromoService>()->GetAd<EmbeddedSquare>();
        // The plain pointer keeps the subscription from holding the ad alive by itself.
        ad->Shown().Subscribe(subscriptions, [this, ad = ad.get()] {
            // The size counts the closing zero, 13 + 1 = 14, which also takes off the dot after
            // the prefix: "com.thornlake.tileorchard" becomes "tileorchard".
            events.push_back(ad->DisplayedAdInfo()->PromotedAppId().substr(sizeof("com.thornlake")));
        });
        ad->ShowFailed().Subscribe(subscriptions, [this] { events.emplace_back("failed"); });
        ad->Clicked().Subscribe(subscriptions, [this] { events.emplace_back("clicked"); });
        ad->Hidden().Subscribe(subscriptions, [this] { events.emplace_back("hidden"); });
        return ad;
    }
    void Show(EmbeddedSquare& ad)
    {
        ad.Show(&texture, &host, [this](EmbeddedSquare&) { events.emplace_back("handler"); });
    }

    Engine::Texture texture{16, 16, std::vector<std::uint8_t>(16 * 16 * 4)};
    Engine::SceneObject& host = Engine::SceneObject::Create("Host");
    std::vector<std::string> events;
    // Declared last and so destroyed first, before the list that the handlers write to.
    Engine::Subscriptions subscriptions;
};

} // namespace

TEST_F(SquareAd, ShowsOneFilmAfterAnother)
{
    Start();
    const auto ad = Get();
    Show(*ad);
    // Films begin at about 0, 5 and 10 seconds, so the third is playing when this ends.
    world.Run(11s);
    EXPECT_THAT(events, ElementsAre("lanternharbour", "tileorchard", "kiteseason"));
    ad->Hide();
    // The first three entries are the films. The handler runs before the event is raised.
    EXPECT_THAT(std::vector(events.begin() + 3, events.end()), ElementsAre("handler", "hidden"));
    world.RunFrames(1);
    EXPECT_FALSE(host.GetComponent<Engine::VideoPlayer>());
    EXPECT_ANY_THROW(ad->Hide());
    EXPECT_ANY_THROW(static_cast<IAd&>(*ad).Show());
}

TEST_F(SquareAd, DoesOnAClickWhatTheConfigurationSays)
{
    struct Case {
        const char* behaviour;
        std::vector<std::string> expected;
    };
    for (const auto& [behaviour, expected] :
        {Case{"0", {"lanternharbour", "clicked"}}, Case{"1", {"lanternharbour", "clicked", "tileorchard"}},
            Case{"2", {"lanternharbour", "clicked", "handler", "hidden"}}}) {
        // Each case starts the core anew, since the behaviour is read from the configuration: 0
        // stays, 1 goes on to the next film, 2 hides.
        Start(R"("embeddedSquareConfiguration":{"behaviourOnClick":)" + std::string(behaviour) + "},");
        events.clear();
        const auto ad = Get();
        Show(*ad);
        ad->Click();
        // Shorter than a film, so a second one can only come from the click.
        world.Run(1s);
        EXPECT_EQ(events, expected);
    }
}

TEST_F(SquareAd, LoopsOrHidesWhenNoOtherFilmFollows)
{
    Start();
    const auto looping = Get();
    looping->AutoDisplayNextCreation = false;
    Show(*looping);
    // Long enough for two ends of the film, yet Shown is raised just once.
    world.Run(12s);
    EXPECT_THAT(events, ElementsAre("lanternharbour"));
    EXPECT_TRUE(host.GetComponent<Engine::VideoPlayer>()->IsPlaying());

    events.clear();
    const auto once = Get();
    once->AutoDisplayNextCreation = once->LoopCreationInManualMode = false;
    Show(*once);
    world.Run(6s);
    EXPECT_THAT(events, ElementsAre("tileorchard", "handler", "hidden"));
}

TEST_F(SquareAd, PassesOverWhatIsNoFilm)
{
    // Back to the test's own server, whose file holds the text "kites" and is no film.
    serverAddress = server.Address("");
    ServeQueue(Item("kites"));
    Service& service = Start();
    RunUntil([&] { return service.IsAdAvailable<EmbeddedSquare>(); });
    Show(*Get());
    EXPECT_THAT(events, ElementsAre("handler", "hidden", "failed"));
    EXPECT_FALSE(service.IsAdAvailable<EmbeddedSquare>());
    world.ExpectProblem("is no video that can be played");
}

// As a panel does that hides whatever it has, whoever began.
TEST_F(SquareAd, MayBeHiddenByItsHandlerToo)
{
    Start();
    const auto ad = Get();
    // Here Hide is called again while the ad is being hidden, which must not throw, unlike a
    // second call after it has ended.
    ad->Show(&texture, &host, [](EmbeddedSquare& hidden) { hidden.Hide(); });
    ad->Hide();
    EXPECT_EQ(events.back(), "hidden");
}

TEST_F(SquareAd, NeedsAPlaceToPlay)
{
    Start();
    const auto ad = Get();
    const auto problem = [&](Engine::Texture* target, Engine::SceneObject* place, EmbeddedSquare::HideHandler handler) {
        try {
            ad->Show(target, place, std::move(handler));
        } catch (const std::invalid_argument& exception) {
            return std::string(exception.what());
        }
        return std::string();
    };
    // Each call supplies one more argument than the last, so the message names the next one that
    // is missing: handler, host, texture.
    EXPECT_THAT(problem(nullptr, nullptr, {}), testing::HasSubstr("hideElementDisplayingAdHandler"));
    EXPECT_THAT(problem(nullptr, nullptr, [](EmbeddedSquare&) { }), testing::HasSubstr("host"));
    EXPECT_THAT(problem(nullptr, &host, [](EmbeddedSquare&) { }), testing::HasSubstr("targetTexture"));
    EXPECT_TRUE(events.empty());
}

TEST_F(SquareAd, FillsAPictureOfAScreen)
{
    Start();
    auto& picture = host.AddComponent<Engine::Picture>();
    picture.SetEnabled(false);
    // The host sleeps while the fields are filled, so the player becomes active with its picture
    // and resolution set.
    host.SetActive(false);
    auto& player = host.AddComponent<Samples::VantorNativeAdVideoPlayer>();
    player.rawImage = picture;
    player.renderTextureResolution = 32;
    host.SetActive(true);
    world.RunFrames(10);
    EXPECT_TRUE(picture.IsEnabled());
    // With four bytes to a pixel, index 3 is the opacity of the first.
    EXPECT_EQ(picture.texture->Pixels().at(3), 255);
    Engine::PointerEvent tap;
    player.OnPointerClick(tap);
    Engine::DestroyNow(&host);
}
