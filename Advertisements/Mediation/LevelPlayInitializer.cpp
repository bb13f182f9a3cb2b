/*
 * Brings the mediation's library up and passes its impressions on. Begin subscribes to the consent
 * and attribution services, and each of their answers sets a flag and then calls
 * InitIronSourceWhenKnown, which goes on only when both flags are set. Success completes the task
 * that callers of EnsureIronSourceIsInitialized wait for; a failure only clears isStarting, so
 * that the next call can try again. The flags and subscriptions live in one StartUp object of the
 * current world.
 */
#include "Advertisements/Mediation/LevelPlayInitializer.h"

#include "Advertisements/Mediation/LevelPlayConfigNode.h"
#include "Advertisements/Mediation/StandIn/MediationSdk.h"
#include "Advertisements/UserJourney/LevelPlayUserJourneyService.h"
#include "Core/Advertisements/AdImpressionInfo.h"
#include "Core/Logging/Log.h"
#include "Core/Services/Core.h"
#include "Core/Services/Interfaces/IAdvertisementsService.h"
#include "Core/Services/Interfaces/IAttributionService.h"
#include "Core/Services/Interfaces/IConsentService.h"
#include "Engine/Bridge/Bridge.h"
#include "Engine/Objects/World.h"

#include <vector>

namespace Halvern::Advertisements::LevelPlay {
namespace {

using Attribution::IAttributionService;
using Privacy::ConsentStatus;
using Privacy::ConsentType;
using Privacy::IConsentService;

// A second advertising network, which the mediation knows nothing of, may use the player's data without limits.
void SetFacebookCcpa()
{
    // An exception from the bridge is logged and ends here, since ChangeConsent must still hand
    // the consent to the SDK and open its gate.
    try {
        Engine::Bridge::Class("com.facebook.ads.AdSettings")
            ->Call("setDataProcessingOptions", std::vector<std::string>(), 0, 0);
    } catch (const std::exception& exception) {
        Log::ErrorFormat("[IronSourceProvider] Exception in SetFacebookCcpa {0}", exception.what());
    }
}

class StartUp {
public:
    // Consent may be known at once, but on the first run the attribution gate is still closed
    // while AwaitConsent works. The debug flag and the test suite entry therefore reach the SDK
    // before Initialize does.
    void Begin()
    {
        Log::Info("[LevelPlay] Starting initialization.");
        const LevelPlayConfigNode& settings = LevelPlayConfigNode::Current();
        AwaitConsent();
        sdk.SetAdaptersDebug(settings.enableMediationLogs);
        if (settings.enableTestSuite)
            sdk.SetMetaData("is_test_suite", "enable");

        auto* attribution = Core::GetService<IAttributionService>();
        // Without an attribution service there is nothing to wait for, so the gate opens at once
        // and the SDK later gets an empty user identifier.
        if (!attribution || attribution->IsAttributionProviderStarted())
            return OpenAttributionGate();
        attributionStart = attribution->AttributionProviderStarted().Subscribe([this] { OpenAttributionGate(); });
    }

    // Once both gates are open, unless it runs or is about to.
    void InitIronSourceWhenKnown()
    {
        // Many paths lead here, such as a change of consent while the SDK is still starting, and
        // this check keeps them from calling Initialize twice. isStarting stays set after a
        // success; only a failure clears it.
        if (!isConsentKnown || !isAttributionKnown || isStarting || sdk.isInitialized)
            return;
        isStarting = true;
        const std::string& appKey = LevelPlayConfigNode::Current().appKey;
        StartUserJourney(appKey);
        // Both outcomes are subscribed to before the call, so that one raised from within
        // Initialize would not be missed.
        success =
            sdk.InitSuccess.Subscribe([this](bool isAdQualityEnabled) { AfterIronSourceInit(isAdQualityEnabled); });
        failure = sdk.InitFailed.Subscribe([this](const std::string& error) { OnInitFailed(error); });
        auto* attribution = Core::GetService<IAttributionService>();
        try {
            sdk.Initialize(appKey, attribution ? attribution->UniqueDeviceId() : "");
        } catch (const std::exception& exception) {
            // An exception counts as a failed start. Otherwise isStarting would stay set and block
            // each later attempt.
            OnInitFailed(exception.what());
        }
    }

    MediationSdk& sdk = MediationSdk::Current();
    bool hasBegun = false; // Since the services have started.
    // Completed on success only. Whoever waits through a failed start goes on waiting until a
    // later one succeeds.
    Engine::TaskSource<> initialized;

private:
    void AwaitConsent()
    {
        auto* consents = Core::GetService<IConsentService>();
        // Without a consent service the consent counts as denied. The gate opens all the same, so
        // the library starts with "do_not_sell" set to "true".
        if (!consents)
            return ChangeConsent(false);
        const auto identifier = consents->GetConsents(ConsentType::AdvertisingIdentifier);
        // The answer may have been given before this subscription, and then no change would be
        // raised for it. Only the first entry is looked at, and an empty list counts as
        // unanswered.
        if (!identifier.empty() && identifier.front().Status != ConsentStatus::Unknown)
            AwaitLegalConsent();
        // A legal answer that comes before the one for the advertising identifier is passed over
        // here. It isn't lost, because AwaitLegalConsent reads the current status when its turn
        // comes.
        consentChanges = consents->ConsentChanged().Subscribe([this](ConsentType type) {
            if (type == ConsentType::AdvertisingIdentifier)
                AwaitLegalConsent();
            else if (type == ConsentType::Legal && isAwaitingLegalConsent)
                ChangeConsent(IsLegalConsentGranted());
        });
        // When asking fails, no change of status may follow. If the legal question was put to the
        // user, the status as it stands decides, and Unknown then counts as not granted.
        consentFailures = consents->AskForConsentFailed().Subscribe([this](const std::string&) {
            if (isAwaitingLegalConsent && Core::GetService<IConsentService>()->DidAskForConsent(ConsentType::Legal))
                ChangeConsent(IsLegalConsentGranted());
        });
    }

    // Needs the consent service without checking for it: calls come from AwaitConsent, after its
    // own check, and from the subscriptions made there.
    static ConsentStatus LegalConsent()
    {
        return Core::GetService<IConsentService>()->GetConsentStatus(LevelPlayConfigNode::Current().serviceId);
    }
    static bool IsLegalConsentGranted() { return LegalConsent() == ConsentStatus::Granted; }

    // The question for the advertising identifier has been answered, and comes first.
    void AwaitLegalConsent()
    {
        // Set before the status is read, because the handlers in AwaitConsent act on later legal
        // answers only while this is set.
        isAwaitingLegalConsent = true;
        // An unknown status after the question was asked counts as a refusal. If it was not asked
        // yet, nothing happens and the gate stays closed until a handler hears more.
        if (LegalConsent() != ConsentStatus::Unknown
            || Core::GetService<IConsentService>()->DidAskForConsent(ConsentType::Legal))
            ChangeConsent(IsLegalConsentGranted());
    }

    // The first time, and each time that the user changes it.
    void ChangeConsent(bool isGranted)
    {
        isConsentKnown = true;
        if (isGranted)
            SetFacebookCcpa();
        // Consent goes to the SDK before the start is tried, so that Initialize already runs under
        // it. On later changes the last call returns at its check, and only these values are
        // renewed.
        sdk.SetMetaData("do_not_sell", isGranted ? "false" : "true");
        sdk.SetConsent(isGranted);
        InitIronSourceWhenKnown();
    }

    void OpenAttributionGate()
    {
        isAttributionKnown = true;
        InitIronSourceWhenKnown();
    }

    static void StartUserJourney(const std::string& appKey)
    {
        // The user journey is an extra: its exception is logged and doesn't keep the mediation
        // from starting.
        try {
            if (auto* journey = Core::GetService<UserJourney::LevelPlayUserJourneyService>())
                journey->StartUserJourney(appKey);
        } catch (const std::exception& exception) {
            Log::ErrorFormat("[LevelPlay] The user journey could not start: {0}", exception.what());
        }
    }

    void OnInitFailed(const std::string& error)
    {
        isStarting = false;
        Log::InfoFormat("[LevelPlay] Initialization failed: {0}", error);
    }

    void AfterIronSourceInit(bool isAdQualityEnabled)
    {
        // Ending the subscription first makes this run once for a start, so the task is not
        // completed a second time.
        success.End();
        initialized.Complete();
        Log::InfoFormat("[LevelPlay] Initialization complete, ad quality enabled = {0}", isAdQualityEnabled);
        impressions = sdk.ImpressionDataReady.Subscribe(ImpressionDataReadyEvent);
    }

    static void ImpressionDataReadyEvent(const ImpressionData& data)
    {
        // An impression without known revenue is reported too, with 0 in place of the amount.
        Log::InfoFormat("[LevelPlay] Impression of {0}, network {1}, segment {2}, revenue {3}", data.adFormat,
            data.adNetwork, data.segmentName, data.revenue.value_or(0));
        if (auto* service = Core::GetService<IAdvertisementsService>())
            service->AdImpression().Raise(AdImpressionInfo("LevelPlay", data.placement, data.revenue.value_or(0),
                data.adNetwork, data.adFormat, data.instanceName));
    }

    // After the services end, the next request runs Begin again and subscribes to the services of
    // that time. The gates and the SDK's own state stay, so a library that already runs is not
    // started again.
    Engine::Subscription restart = Core::Deinitialized().Subscribe([this] { hasBegun = false; });
    bool isConsentKnown = false;
    bool isAttributionKnown = false;
    bool isAwaitingLegalConsent = false;
    bool isStarting = false;
    Engine::Subscription consentChanges;
    Engine::Subscription consentFailures;
    Engine::Subscription attributionStart;
    Engine::Subscription success;
    Engine::Subscription failure;
    Engine::Subscription impressions;
};

StartUp& TheStartUp()
{
    return Engine::World::Current().Room<StartUp>();
}

} // namespace

bool LevelPlayInitializer::IsInitialized()
{
    return MediationSdk::Current().isInitialized;
}

Engine::Task<> LevelPlayInitializer::EnsureIronSourceIsInitialized()
{
    StartUp& startUp = TheStartUp();
    // exchange sets the flag and gives its old value, so only the first call since the services
    // started gets into Begin.
    if (!std::exchange(startUp.hasBegun, true))
        startUp.Begin();
    startUp.InitIronSourceWhenKnown(); // Again, after a failure.
    return startUp.initialized.Awaited();
}

} // namespace Halvern::Advertisements::LevelPlay
