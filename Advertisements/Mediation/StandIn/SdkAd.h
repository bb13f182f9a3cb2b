#pragma once

#include "Advertisements/Mediation/StandIn/MediationSdk.h"
#include "Engine/Base/Ref.h"
#include "Engine/Base/Task.h"

#include <string>

namespace Engine {
class StandInScreen;
struct StandInAnswer;
struct StandInRequest;
} // namespace Engine

namespace Halvern::Advertisements::LevelPlay {

// One advertisement of the mediation's library: a test advertisement, which says so. An interstitial can be closed
// after a countdown; a rewarded one at any time, but it pays only after its countdown; a banner is a strip below the
// game.
class SdkAd final : public Engine::TaskOwner {
public:
    SdkAd(AdFormat format, std::string adUnitId);
    ~SdkAd();

    // Answers later with Loaded or LoadFailed. A second call while it loads fails at once, and changes nothing.
    void Load();
    bool IsReady() const { return isLoaded; }
    // Displayed or DisplayFailed follow; a banner that still loads waits for that.
    void Show(const std::string& placement = {});
    // Banners only.
    void Hide();
    void Destroy();

    Engine::Event<const AdInfo&> Loaded;
    Engine::Event<const AdError&> LoadFailed;
    Engine::Event<const AdInfo&> Displayed;
    Engine::Event<const AdInfo&, const AdError&> DisplayFailed;
    Engine::Event<const AdInfo&> Clicked;
    Engine::Event<const AdInfo&> Closed;
    Engine::Event<const AdInfo&> InfoChanged;
    Engine::Event<const AdInfo&, const AdReward&> Rewarded;
    // A network's banner may grow to a page, or lead out of the game. Test advertisements stay where they are.
    Engine::Event<const AdInfo&> Expanded;
    Engine::Event<const AdInfo&> Collapsed;
    Engine::Event<const AdInfo&> LeftApplication;

private:
    Engine::Task<> LoadLater();
    void Appear();
    void ShowScreen(double countdown);
    void CloseScreen();
    void OnAnswer(const Engine::StandInAnswer& answer);

    AdFormat format;
    AdInfo info;
    bool isLoading = false;
    bool isLoaded = false;
    bool isWanted = false; // A banner that is to be on the screen.
    double countdownEnd = 0;
    Engine::Ref<Engine::StandInScreen> screen;
};

} // namespace Halvern::Advertisements::LevelPlay
