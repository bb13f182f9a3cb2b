#include "Core/Text/LocalizedText.h"
#include "CrossPromo/StandIns/CreativePage.h"
#include "CrossPromo/WebViews/WebView.h"
#include "Engine/Base/Clock.h"
#include "Engine/Base/MainThread.h"
#include "Engine/StandIns/StandInScreen.h"
#include "Engine/Types/Types.h"

#include <algorithm>

// In place of the plug-in that shows the pages of ads: what lies in them appears on a stand-in's screen, and its
// buttons send the events that a page would send.
namespace Halvern::CrossPromo {
namespace {

using Engine::StandInAnswer;
using Engine::StandInScreen;
using Engine::Bridge::Argument;
using Engine::Bridge::Arguments;
using Engine::Bridge::ToText;
using Engine::Bridge::Value;

constexpr double InterstitialSeconds = 5; // Until it may be closed.
constexpr double RewardedSeconds = 10;    // Until it pays.

struct WebViewStandIn : Engine::Bridge::Object {
protected:
    WebViewStandIn(std::string name, std::map<std::string, Method> methods)
        : Object(std::move(name), WithListener(std::move(methods)))
    {
    }

    // A frame later: the listener may come after the call that shows the ad.
    void Tell(const std::string& adId, const std::string& eventId, const std::string& data)
    {
        Engine::MainThread::Post([known = std::weak_ptr(listener), adId, eventId, data] {
            if (const auto current = known.lock(); current && *current)
                (*current)->Call("OnAdEventReceived", adId, eventId, data);
        });
    }

private:
    // Adds the setter for the listener to the methods of the derived class. It replaces what the
    // holder contains, not the holder, so events already posted reach the newest listener.
    std::map<std::string, Method> WithListener(std::map<std::string, Method> methods)
    {
        methods["SetAdEventListener"] = [this](Arguments arguments) {
            *listener = ToObject(Argument(arguments, 0));
            return Value();
        };
        return methods;
    }

    // Gone with the plug-in.
    std::shared_ptr<std::shared_ptr<Object>> listener = std::make_shared<std::shared_ptr<Object>>();
};

// A page over the whole game.
struct FullscreenStandIn : WebViewStandIn {
protected:
    FullscreenStandIn(std::string name, const std::string& showMethod, Engine::StandInClosing closing, double countdown)
        : WebViewStandIn(std::move(name),
              {{showMethod,
                  [this](Arguments arguments) {
                      Show(ToText(Argument(arguments, 0)), ToText(Argument(arguments, 1)),
                          ToText(Argument(arguments, 2)));
                      return Value();
                  }}})
        , closing(closing)
        , countdown(countdown)
    {
    }

    virtual void OnShown() { }
    // Gets the index of the pressed button, in the order that Buttons returned.
    virtual std::string ClickData(int /*button*/) const { return "click"; }
    virtual std::vector<std::string> Buttons() const { return {LocalizedText("menu.play")}; }

    std::string adId;
    CreativePage page;

private:
    // The page must be read before ShowScreen, which takes title, file and, for more games, the
    // buttons from it. The end of the countdown is fixed here, not in ShowScreen, which runs again
    // after each click.
    void Show(const std::string& newAdId, const std::string& path, const std::string& contents)
    {
        adId = newAdId;
        page = ReadCreativePage(path, contents);
        countdownEnd = Engine::Clock::RealTime() + countdown;
        ShowScreen();
        Tell(adId, "shown", "true");
        OnShown();
    }
    void ShowScreen()
    {
        // With 10 seconds and a click after 4, the new screen counts on from 6; after 12 it gets 0
        // rather than -2.
        StandInScreen::Show({.title = page.title,
                                .text = LocalizedText("ad.other_game"),
                                .file = page.asset,
                                .buttons = Buttons(),
                                .closing = closing,
                                .countdown = std::max(countdownEnd - Engine::Clock::RealTime(), 0.0),
                                .pausesGame = true},
            [this](const StandInAnswer& answer) {
                // A rewarded ad closed after 4 of its 10 seconds sends "false"; once the countdown
                // has ended, it sends "true".
                if (answer.button == StandInAnswer::Closed)
                    return Tell(adId, "hidden", answer.hasCountdownEnded ? "true" : "false");
                ShowScreen(); // The page stays below what the click opens.
                Tell(adId, "click", ClickData(answer.button));
            });
    }

    Engine::StandInClosing closing;
    double countdown;
    double countdownEnd = 0; // Real time.
};

struct WebViewInterstitialStandIn final : FullscreenStandIn {
    WebViewInterstitialStandIn()
        : FullscreenStandIn("com.thornlake.crosspromotion.WebViewInterstitial", "ShowInterstitial",
              Engine::StandInClosing::AfterCountdown, InterstitialSeconds)
    {
    }
};

struct WebViewRewardedStandIn final : FullscreenStandIn {
    WebViewRewardedStandIn()
        : FullscreenStandIn("com.thornlake.crosspromotion.WebViewRewarded", "ShowRewarded",
              Engine::StandInClosing::Always, RewardedSeconds)
    {
    }
};

struct WebViewMoreGamesStandIn final : FullscreenStandIn {
    WebViewMoreGamesStandIn()
        : FullscreenStandIn(
              "com.thornlake.crosspromotion.WebViewMoreGames", "ShowMoreGames", Engine::StandInClosing::Always, 0)
    {
    }

private:
    void OnShown() override
    {
        // Names the listed games in page order; with none, the event still goes out with an empty
        // list.
        MoreGamesImpressionCallbackData seen{.type = "impression"};
        for (const ListedGame& game : page.games)
            seen.platformIds.push_back(game.id);
        Tell(adId, "impression", Json::SerializeToString(seen));
    }
    std::string ClickData(int button) const override
    {
        // The button's index is also that of the game, because Buttons gives one name per game in
        // the same order. Leaving one out there would send the wrong id here.
        return Json::SerializeToString(
            MoreGamesClickCallbackData{.type = "click", .platformId = page.games.at(button).id});
    }
    std::vector<std::string> Buttons() const override
    {
        std::vector<std::string> names;
        for (const ListedGame& game : page.games)
            names.push_back(game.name);
        return names;
    }
};

// A strip below the game, one at a time.
struct WebViewBannerStandIn final : WebViewStandIn {
    WebViewBannerStandIn()
        : WebViewStandIn("com.thornlake.crosspromotion.WebViewBanner",
              {{"Initialize", [](Arguments) { return Value(); }},
                  {"ShowBanner",
                      [this](Arguments arguments) {
                          Show(ToText(Argument(arguments, 0)), ToText(Argument(arguments, 1)),
                              ToText(Argument(arguments, 2)));
                          return Value();
                      }},
                  {"HideBanner",
                      [this](Arguments) {
                          // The id is kept, so the ad still counts as loaded until UnloadBanner or
                          // another ad.
                          CloseStrip();
                          Tell(adId, "hidden", "");
                          return Value();
                      }},
                  {"UnloadBanner", [this](Arguments) {
                       CloseStrip();
                       // The id is emptied in the same step, so a second call sends nothing.
                       if (!adId.empty())
                           Tell(std::exchange(adId, ""), "unloaded", "");
                       return Value();
                   }}})
    {
    }

private:
    void Show(const std::string& newAdId, const std::string& path, const std::string& contents)
    {
        // If ad A is on screen when B comes, A gets "override" and "unloaded", then B gets
        // "shown". If A was hidden before, its strip is gone and only "unloaded" is sent for it.
        // The same ad again gets neither, just a new strip.
        if (!adId.empty() && adId != newAdId) {
            if (strip)
                Tell(adId, "override", "");
            Tell(adId, "unloaded", "");
        }
        CloseStrip();
        // Only after the events above, which still need the old id.
        adId = newAdId;
        strip = StandInScreen::Show({.file = ReadCreativePage(path, contents).asset,
                                        .buttons = {LocalizedText("menu.play")},
                                        .place = Engine::StandInPlace::Bottom,
                                        .closing = Engine::StandInClosing::Never},
            [this](const StandInAnswer&) { Tell(adId, "click", "click"); });
        Tell(adId, "shown", "true");
    }
    void CloseStrip()
    {
        if (strip)
            strip->Close();
        strip = nullptr;
    }

    std::string adId; // Of the banner that is loaded.
    Engine::Ref<StandInScreen> strip;
};

} // namespace

void DescribeWebViewStandIns(Engine::Types& types)
{
    // Each name below is the same as the one that the constructor passes on; change both together.
    const std::string space = "com.thornlake.crosspromotion.";
    using Engine::Bridge::Object;
    types.Add<WebViewBannerStandIn>(space + "WebViewBanner").Base<Object>();
    types.Add<WebViewInterstitialStandIn>(space + "WebViewInterstitial").Base<Object>();
    types.Add<WebViewRewardedStandIn>(space + "WebViewRewarded").Base<Object>();
    types.Add<WebViewMoreGamesStandIn>(space + "WebViewMoreGames").Base<Object>();
}

} // namespace Halvern::CrossPromo
