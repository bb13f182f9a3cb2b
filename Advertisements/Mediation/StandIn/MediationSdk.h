#pragma once

#include "Engine/Base/Event.h"

#include <map>
#include <optional>
#include <random>
#include <string>

namespace Halvern::Advertisements::LevelPlay {

enum class AdFormat { Interstitial, Rewarded, Banner };

struct AdInfo {
    std::string adUnitId;
    std::string placementName;
    std::optional<double> revenue; // Of one impression, in US dollars.
};

struct AdError {
    int errorCode = 0;
    std::string errorMessage;
    std::string adUnitId;
};

struct AdReward {
    std::string name;
    int amount = 0;
};

// An advertisement that was seen.
struct ImpressionData {
    std::string adFormat;
    std::string adNetwork;
    std::string segmentName;
    std::optional<double> revenue;
    std::string placement;
    std::string instanceName; // Of the network's own ad unit.
};

// The library of the company that sells the game's advertising space. This one stands in for it on a desktop: it has
// test advertisements of its own (SdkAd), makes up what they bring, and asks nobody. Lives with the world; main thread
// only.
class MediationSdk {
public:
    static MediationSdk& Current();

    // These belong before the start; the consent may also change later.
    void SetMetaData(const std::string& key, const std::string& value) { metaData[key] = value; }
    void SetConsent(bool isGranted) { consent = isGranted; }
    void SetAdaptersDebug(bool isVerbose);
    // Groups the player for the choice of the next advertisements.
    void SetSegment(const std::string& name) { segment = name; }

    // Answers later, with one of the two events.
    void Initialize(const std::string& appKey, const std::string& userId);
    Engine::Event<bool> InitSuccess; // Does it watch the quality of the advertisements?
    Engine::Event<const std::string&> InitFailed;
    Engine::Event<const ImpressionData&> ImpressionDataReady;

    // The placement has had its share of this format.
    bool IsPlacementCapped(AdFormat format, const std::string& placement) const;
    // Screens of its own for those who set it up.
    void LaunchTestSuite();
    void ValidateIntegration();

    // What it was told, for tests and for the screen above.
    std::map<std::string, std::string> metaData;
    std::optional<bool> consent;
    std::string segment;
    std::string appKey;
    std::string userId;
    bool isInitialized = false;
    int starts = 0;
    int loads = 0;

    std::mt19937 random; // Its own one, so that advertisements change nothing in the game.
};

} // namespace Halvern::Advertisements::LevelPlay
