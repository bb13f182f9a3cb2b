/*
 * Plays the life of a test advertisement on a timer: Load waits and raises Loaded or LoadFailed,
 * Show leads to Appear, which opens the screen and reports the impression, and OnAnswer turns the
 * player's answer into Clicked, Rewarded or Closed. The flags isLoading, isLoaded and isWanted
 * carry the state between these calls. The load counter and the random numbers belong to the
 * shared MediationSdk, so the loads of one advertisement affect the others.
 */
#include "Advertisements/Mediation/StandIn/SdkAd.h"

#include "Advertisements/Mediation/StandIn/MediationStandInConfig.h"
#include "Core/Configuration/Config.h"
#include "Core/Services/Core.h"
#include "Core/Text/LocalizedText.h"
#include "Engine/Base/Clock.h"
#include "Engine/StandIns/StandInScreen.h"

#include <algorithm>

namespace Halvern::Advertisements::LevelPlay {
namespace {

using Engine::StandInClosing;

const char* NameOf(AdFormat format)
{
    switch (format) {
    case AdFormat::Interstitial:
        return "interstitial";
    case AdFormat::Rewarded:
        return "rewarded";
    case AdFormat::Banner:
        return "banner";
    }
    return "";
}

const MediationStandInConfig& Settings()
{
    return *Core::Config().GetConfigNode<MediationStandInConfig>();
}

} // namespace

SdkAd::SdkAd(AdFormat format, std::string adUnitId)
    : format(format)
    , info{.adUnitId = std::move(adUnitId)}
{
}

SdkAd::~SdkAd()
{
    // The screen's callback holds a bare pointer to this object.
    CloseScreen();
}

void SdkAd::CloseScreen()
{
    if (screen)
        screen->Close();
    screen = nullptr;
}

void SdkAd::Load()
{
    // The flag stays set, so the first call goes on and gives its own answer.
    if (isLoading)
        return LoadFailed.Raise({.errorCode = 1, .errorMessage = "load already called", .adUnitId = info.adUnitId});
    isLoading = true;
    LoadLater();
}

Engine::Task<> SdkAd::LoadLater()
{
    co_await Engine::Delay(Settings().loadSeconds);
    isLoading = false;
    // The counter runs over the loads of all advertisements: with lostLoads at 2, the loads
    // numbered 0 and 1 end without an event and the third is answered. isLoading is already false
    // here, so a lost load can be repeated.
    if (MediationSdk::Current().loads++ < Settings().lostLoads)
        co_return;
    std::mt19937& random = MediationSdk::Current().random;
    const float luck = std::uniform_real_distribution<float>()(random);
    // A luck of 0.3 fails with a share of 0.5 and passes with 0.2.
    if (info.adUnitId.empty() || !MediationSdk::Current().isInitialized || luck < Settings().noFillShare) {
        LoadFailed.Raise({.errorCode = 2, .errorMessage = "no fill", .adUnitId = info.adUnitId});
        co_return;
    }
    isLoaded = true;
    info.revenue = std::uniform_real_distribution<double>(0.001, 0.02)(random);
    Loaded.Raise(info);
    // True for a banner from Show until Hide, so its later loads appear by themselves too.
    if (isWanted)
        Appear();
}

void SdkAd::Show(const std::string& placement)
{
    info.placementName = placement;
    InfoChanged.Raise(info);
    isWanted = format == AdFormat::Banner;
    if (isLoaded)
        Appear();
    else if (!isWanted)
        DisplayFailed.Raise(
            info, {.errorCode = 3, .errorMessage = "no advertisement is loaded", .adUnitId = info.adUnitId});
}

void SdkAd::Appear()
{
    // One load is good for one display.
    isLoaded = false;
    const double countdown = format == AdFormat::Rewarded ? Settings().rewardedSeconds : Settings().interstitialSeconds;
    countdownEnd = Engine::Clock::RealTime() + countdown;
    // A banner that was loaded again keeps its strip, but still counts as a new impression below.
    if (!screen)
        ShowScreen(countdown);
    Displayed.Raise(info);
    MediationSdk& sdk = MediationSdk::Current();
    sdk.ImpressionDataReady.Raise({.adFormat = NameOf(format),
        .adNetwork = "TestAds",
        .segmentName = sdk.segment,
        .revenue = info.revenue,
        .placement = info.placementName,
        .instanceName = info.adUnitId});
}

void SdkAd::ShowScreen(double countdown)
{
    Engine::StandInRequest request{.title = LocalizedText("ad.title"), .buttons = {LocalizedText("ad.click")}};
    switch (format) {
    case AdFormat::Interstitial:
        request.text = LocalizedText("ad.page");
        request.closing = StandInClosing::AfterCountdown;
        break;
    case AdFormat::Rewarded:
        request.text = LocalizedText("ad.video");
        request.closing = StandInClosing::Always;
        break;
    case AdFormat::Banner:
        request.place = Engine::StandInPlace::Bottom;
        request.closing = StandInClosing::Never;
        break;
    }
    if (format != AdFormat::Banner) {
        request.countdown = countdown;
        request.pausesGame = true;
    }
    screen = Engine::StandInScreen::Show(
        std::move(request), [this](const Engine::StandInAnswer& answer) { OnAnswer(answer); });
}

void SdkAd::OnAnswer(const Engine::StandInAnswer& answer)
{
    const double left = countdownEnd - Engine::Clock::RealTime();
    if (answer.button != Engine::StandInAnswer::Closed) {
        // A click 4 seconds into a countdown of 10 opens the page again with 6 left; after the end
        // it is 0, not a negative time.
        if (format != AdFormat::Banner)
            ShowScreen(std::max(left, 0.0));
        return Clicked.Raise(info);
    }
    // Cleared before the events, so that a handler which shows the next advertisement gets a new
    // screen.
    screen = nullptr;
    if (format == AdFormat::Rewarded && answer.hasCountdownEnded)
        Rewarded.Raise(info, {.name = "reward", .amount = 1});
    Closed.Raise(info);
}

void SdkAd::Hide()
{
    // Otherwise a banner that is still loading would appear after it was hidden.
    isWanted = false;
    CloseScreen();
}

void SdkAd::Destroy()
{
    Hide();
    isLoaded = false;
}

} // namespace Halvern::Advertisements::LevelPlay
