/*
 * Plays the part of the mediation's library with test advertisements. Initialize keeps the key and
 * user, waits as long as the settings say and then raises InitFailed or InitSuccess. Consent,
 * segment and metadata are kept as given, and LaunchTestSuite shows them on a screen. The settings
 * for delays and failures are checked and described at the end.
 */
#include "Advertisements/Mediation/StandIn/MediationSdk.h"

#include "Advertisements/Mediation/StandIn/MediationStandInConfig.h"
#include "Core/Configuration/Config.h"
#include "Core/Logging/Log.h"
#include "Core/Services/Core.h"
#include "Engine/Base/Task.h"
#include "Engine/Objects/World.h"
#include "Engine/StandIns/StandInScreen.h"
#include "Engine/Types/Types.h"

#include <algorithm>

namespace Halvern::Advertisements {
namespace LevelPlay {

MediationSdk& MediationSdk::Current()
{
    return Engine::World::Current().Room<MediationSdk>();
}

void MediationSdk::SetAdaptersDebug(bool isVerbose)
{
    metaData["adapters_debug"] = isVerbose ? "true" : "false";
}

void MediationSdk::Initialize(const std::string& newAppKey, const std::string& newUserId)
{
    appKey = newAppKey;
    userId = newUserId;
    const auto settings = Core::Config().GetConfigNode<MediationStandInConfig>();
    // Seeded at each start, so the same seed gives the same run of random numbers again.
    random.seed(static_cast<unsigned>(settings->seed));
    // failedStarts is copied into the callback, so a change of the setting during the wait doesn't
    // affect this attempt.
    Engine::Delay(settings->startSeconds).Then([this, failedStarts = settings->failedStarts] {
        // The counter goes on over repeated starts. With failedStarts at 2 the counts 0 and 1
        // fail, and the third start succeeds.
        if (starts++ < failedStarts)
            return InitFailed.Raise("The stand-in is set to fail.");
        // Set before the event is raised, so that handlers of InitSuccess already see the library
        // as running.
        isInitialized = true;
        InitSuccess.Raise(true);
    });
}

bool MediationSdk::IsPlacementCapped(AdFormat /*format*/, const std::string& /*placement*/) const
{
    return false; // Test advertisements cost nobody anything.
}

void MediationSdk::LaunchTestSuite()
{
    // Consent has three states: no value means that SetConsent has not been heard yet, which is
    // not the same as a refusal.
    std::string text = Format("App key: {0}\nUser: {1}\nConsent: {2}\nSegment: {3}", appKey, userId,
        consent ? (*consent ? "granted" : "denied") : "unknown", segment);
    for (const auto& [key, value] : metaData)
        text += Format("\n{0}: {1}", key, value);
    Engine::StandInScreen::Show({.title = "Mediation test suite", .text = text, .buttons = {"Close"}});
}

void MediationSdk::ValidateIntegration()
{
    // As an SDK does, past the framework.
    Engine::PlainLog::Info(
        Format("[MediationSdk] Started: {0}. Consent known: {1}. Networks: test advertisements only.", isInitialized,
            consent.has_value()));
}

bool MediationStandInConfig::Validate()
{
    constexpr float longest = 60; // They cover the game meanwhile.
    // Pointers let the loop write the limited values back into the node: -5 becomes 0 and 90
    // becomes 60. The other settings are not limited here.
    for (float* seconds : {&startSeconds, &loadSeconds, &interstitialSeconds, &rewardedSeconds})
        *seconds = std::clamp(*seconds, 0.0f, longest);
    return true;
}

} // namespace LevelPlay

void DescribeMediationStandIn(Engine::Types& types)
{
    using LevelPlay::AdFormat;
    using LevelPlay::MediationStandInConfig;
    // The values are registered by name, so a format added to the enumeration needs an entry here
    // as well.
    types.AddEnumeration<AdFormat>("Halvern.Advertisements.LevelPlay.AdFormat",
        {{"Interstitial", AdFormat::Interstitial}, {"Rewarded", AdFormat::Rewarded}, {"Banner", AdFormat::Banner}});
    types.Add<MediationStandInConfig>("Halvern.Advertisements.LevelPlay.MediationStandInConfig")
        .Base<ConfigNode>()
        .Field("startSeconds", &MediationStandInConfig::startSeconds)
        .Field("failedStarts", &MediationStandInConfig::failedStarts)
        .Field("loadSeconds", &MediationStandInConfig::loadSeconds)
        .Field("lostLoads", &MediationStandInConfig::lostLoads)
        .Field("noFillShare", &MediationStandInConfig::noFillShare)
        .Field("seed", &MediationStandInConfig::seed)
        .Field("interstitialSeconds", &MediationStandInConfig::interstitialSeconds)
        .Field("rewardedSeconds", &MediationStandInConfig::rewardedSeconds);
}

} // namespace Halvern::Advertisements
