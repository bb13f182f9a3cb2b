/*
 * Passes analytics calls to the Java plug-in through the bridge and keeps the plug-in informed of
 * the user's consent. Initialize asks for the app instance id and then waits, if necessary, until
 * the core is ready. From then on the consents are read once and again after each legal change,
 * and go to the plug-in through SetConsent and a user property. Deinitialize ends both
 * subscriptions, whose callbacks use this object directly.
 */
#include "RemoteConfig/Analytics/AndroidFirebase.h"

#include "Core/Host/ThreadUtility.h"
#include "Core/Logging/Log.h"
#include "Core/Services/Core.h"
#include "Core/Services/Interfaces/IConsentService.h"
#include "Engine/Bridge/Bridge.h"
#include "Engine/Store/Preferences.h"
#include "Engine/Types/Types.h"

namespace Halvern {
namespace Firebase {

using Engine::Preferences;
using Privacy::ConsentStatus;
using Privacy::ConsentType;
namespace Bridge = Engine::Bridge;

namespace {

// Looks the class up anew for each call and makes the call inside Bridge::Try, so callers need no
// handling of their own for the call itself.
template<class... Args>
void CallAnalytics(const char* method, const Args&... arguments)
{
    Bridge::Try([&] { Bridge::Class(AndroidFirebase::FirebaseAnalyticsJavaClass)->Call(method, arguments...); });
}

// Picks the put method from the type held in each parameter. 32-bit integers and floats are
// widened for the bridge, while putInt and putFloat still name the narrower type, so an int32 of 5
// travels as an int64 but is stored with putInt.
std::shared_ptr<Bridge::Object> MakeBundle(const EventParameters& parameters)
{
    auto bundle = Bridge::ToObject(Bridge::Class("android.os.Bundle")->Call("<init>"));
    for (const auto& [key, value] : parameters) {
        const auto put = [&](const char* method, const Bridge::Value& content) { bundle->Call(method, key, content); };
        std::visit(
            [&]<class T>(const T& content) {
                if constexpr (std::is_same_v<T, bool>)
                    put("putBoolean", content);
                else if constexpr (std::is_same_v<T, std::int32_t>)
                    put("putInt", std::int64_t(content));
                else if constexpr (std::is_same_v<T, std::int64_t>)
                    put("putLong", content);
                else if constexpr (std::is_same_v<T, float>)
                    put("putFloat", double(content));
                else if constexpr (std::is_same_v<T, double>)
                    put("putDouble", content);
                else
                    put("putString", content);
            },
            value);
    }
    return bundle;
}

} // namespace

void AndroidFirebase::Initialize()
{
    if (isInitialized)
        return;
    // The id is copied out of the arguments and handed to the main thread, where the reference is
    // tested before use, because this object may be gone by then.
    const auto onAppInstanceIdReceived = [self = Engine::Ref(this)](Bridge::Arguments arguments) {
        Utility::ThreadUtility::ExecuteOnMainThread([self, id = Bridge::ToText(Bridge::Argument(arguments, 0))] {
            if (self)
                self->SetAppInstanceId(id);
        });
        return Bridge::Value();
    };
    Bridge::Try([&] {
        const auto analytics = Bridge::ToObject(Bridge::Class(FirebaseAnalyticsJavaClass)->Call("getInstance"));
        // The listener is set before the id is requested, so that the answer has somewhere to go.
        analytics->Call("setVantorProxyListener",
            std::make_shared<Bridge::Object>(VantorProxyListener,
                std::map<std::string, Bridge::Object::Method>{{"AppInstanceIdReceived", onAppInstanceIdReceived}}));
        analytics->Call("getAppInstanceId");
    });

    // The consent service is looked up in FollowConsents, so that has to wait until the core has
    // finished its initialization.
    if (Core::IsInitialized())
        FollowConsents();
    else
        coreInitialized = Core::InitializationSucceeded().Subscribe([this] { FollowConsents(); });
    isInitialized = true;
}

void AndroidFirebase::Deinitialize()
{
    coreInitialized.End();
    consentChanged.End();
    isInitialized = false;
}

// Reads the current state before subscribing, because the subscription reports later changes and
// not what is already decided. Without a consent service there is nothing to follow.
void AndroidFirebase::FollowConsents()
{
    coreInitialized.End();
    UpdateConsents();
    if (auto* consents = Core::GetService<Privacy::IConsentService>()) {
        consentChanged = consents->ConsentChanged().Subscribe([this](ConsentType changed) {
            // Changes that touch none of the legal kinds are passed over, which spares the plug-in
            // needless calls.
            if ((changed & ConsentType::Legal) != ConsentType::None)
                UpdateConsents();
        });
    }
}

void AndroidFirebase::UpdateConsents()
{
    // Unknown leaves the last consent in place, since nothing has been decided. Denied and
    // Unavailable both count as no consent.
    if (const ConsentStatus status = ConsentStatusOf(UsercentricsID); status != ConsentStatus::Unknown)
        SetConsent(status == ConsentStatus::Granted);

    switch (const ConsentStatus status = ConsentStatusOf(GoogleAnalyticsUsercentricsID)) {
    case ConsentStatus::Granted:
    case ConsentStatus::Denied: {
        const bool isGranted = status == ConsentStatus::Granted;
        CallAnalytics("setUserProperty", "allow_personalized_ads", isGranted ? "true" : "false");
        Log::InfoFormat("Google Analytics for Firebase consent status {0}.", isGranted ? "granted" : "denied");
        break;
    }
    // Unlike above, an unavailable status is not turned into a refusal here: the property keeps
    // its last value and a warning is logged.
    case ConsentStatus::Unavailable:
        Log::Warning("Google Analytics for Firebase consent status is unavailable.");
        break;
    case ConsentStatus::Unknown:
        break;
    }
}

ConsentStatus AndroidFirebase::ConsentStatusOf(const char* serviceId)
{
    return Core::Ask<Privacy::IConsentService>(
        [&](const auto& consents) { return consents.GetConsentStatus(serviceId); });
}

void AndroidFirebase::LogEvent(const std::string& eventName, const EventParameters& parameters)
{
    const ConsentStatus status = ConsentStatusOf(UsercentricsID);
    if (status != ConsentStatus::Granted && Core::GetService<Privacy::IConsentService>())
        Log::WarningFormat("Firebase Consent Status is '{0}'. Won't log Firebase events.", status);
    if (parameters.empty())
        CallAnalytics("logEvent", eventName);
    else
        Bridge::Try([&] { CallAnalytics("logEvent", eventName, MakeBundle(parameters)); });
}

void AndroidFirebase::LogEventOnce(const std::string& eventName)
{
    // The mark is kept in the preferences, so it outlasts the session: an event named level_1 is
    // marked under event_level_1_tracked. Renaming an event lets it be sent once more.
    const std::string key = "event_" + eventName + "_tracked";
    if (Preferences::GetInt(key) != 0)
        return;
    Preferences::SetInt(key, 1);
    LogEvent(eventName, {});
}

void AndroidFirebase::SetConsent(bool value)
{
    // exchange stores the new value and returns the old one, so the event is raised on a real
    // change and handlers already see the new value in HasConsent. The plug-in is told in any
    // case, because its own setting may not match the initial false here.
    if (std::exchange(hasConsent, value) != value)
        hasConsentChanged.Raise(value);
    CallAnalytics("setConsent", value);
}

void AndroidFirebase::SetUserId(const std::string& userId)
{
    CallAnalytics("setUserId", userId);
}

void AndroidFirebase::SetUserPropertyString(const std::string& name, const std::optional<std::string>& propertyString)
{
    // An absent text goes over as an empty Value, which is different from an empty string.
    CallAnalytics("setUserProperty", name, propertyString ? Bridge::Value(*propertyString) : Bridge::Value());
}

void AndroidFirebase::SetSessionTimeoutDuration(std::int64_t seconds)
{
    // The plug-in is given milliseconds: 1800 seconds become 1800000.
    constexpr std::int64_t milliseconds = 1000;
    CallAnalytics("setSessionTimeoutDuration", seconds * milliseconds);
}

} // namespace Firebase

void DescribeAndroidFirebase(Engine::Types& types)
{
    types.Add<Firebase::AndroidFirebase>("Halvern.Firebase.AndroidFirebase").Base<Firebase::IFirebase>();
}

} // namespace Halvern
