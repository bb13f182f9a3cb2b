/*
 * Forwards crash report calls to a Java class over the engine's bridge and switches collection on
 * or off as the player's consent changes. Initialize subscribes to the consent service and applies
 * the status that already stands; FollowConsent turns that status into a call to
 * SetCrashlyticsCollectionEnabled. The public methods keep no state here and go through the Call
 * helper, apart from the LogException overload that takes an exception.
 */
#include "Platform/CrashReports/AndroidFirebaseCrashlyticsService.h"

#include "Core/Logging/Log.h"
#include "Core/Services/Core.h"
#include "Core/Services/Interfaces/IFirebaseService.h"
#include "Core/Services/ServiceMarks.h"
#include "Engine/Bridge/Bridge.h"
#include "Engine/Types/Types.h"

namespace Halvern {
namespace Firebase {

using Privacy::ConsentStatus;
using Privacy::ConsentType;

// Arguments keep their C++ types on the way to the bridge, which lets the SetCustomKey overloads
// share one Java method name.
template<class... Args>
static void Call(const char* method, const Args&... arguments)
{
    using namespace Engine::Bridge;
    // The class is looked up inside the lambda, so that a failing lookup falls under Try as well.
    Try([&] { Class(AndroidFirebaseCrashlyticsService::FirebaseCrashlyticsJavaClass)->Call(method, arguments...); });
}

void AndroidFirebaseCrashlyticsService::Initialize()
{
    Core::Try<Privacy::IConsentService>([this](auto& consents) {
        consentChanges = consents.ConsentChanged().Subscribe([this, &consents](ConsentType type) {
            // The type is tested as a set of bits, so a change that covers Legal together with
            // other types counts too.
            if ((type & ConsentType::Legal) != ConsentType::None)
                FollowConsent(consents);
        });
        FollowConsent(consents);
    });
}

void AndroidFirebaseCrashlyticsService::Deinitialize()
{
    // The handler holds this service and a reference to the consent service, so it must not stay
    // subscribed beyond this point.
    consentChanges = {};
}

void AndroidFirebaseCrashlyticsService::FollowConsent(const Privacy::IConsentService& consents)
{
    const ConsentStatus status = consents.GetConsentStatus(UsercentricsID);
    // Unknown and Unavailable lead to no call, which leaves the plug-in's setting as it was.
    // Granted sends true, Denied sends false.
    if (status == ConsentStatus::Granted || status == ConsentStatus::Denied)
        SetCrashlyticsCollectionEnabled(status == ConsentStatus::Granted);
}

void AndroidFirebaseCrashlyticsService::SetCustomKey(const std::string& key, const std::string& value)
{
    Call("setCustomKey", key, value);
}

void AndroidFirebaseCrashlyticsService::SetCustomKey(const std::string& key, int value)
{
    Call("setCustomKey", key, value);
}

void AndroidFirebaseCrashlyticsService::SetCustomKey(const std::string& key, float value)
{
    Call("setCustomKey", key, value);
}

void AndroidFirebaseCrashlyticsService::SetCustomKey(const std::string& key, bool value)
{
    Call("setCustomKey", key, value);
}

void AndroidFirebaseCrashlyticsService::LogMessage(const std::string& message)
{
    Call("logMessage", message);
}

void AndroidFirebaseCrashlyticsService::SetUserId(const std::string& identifier)
{
    Call("setUserId", identifier);
}

// Writes to the log and sends nothing; the overload that takes a text is the one that reaches the
// plug-in.
void AndroidFirebaseCrashlyticsService::LogException(const std::exception& exception)
{
    Log::InfoFormat(
        "AndroidFirebaseCrashlyticsService LogException Exception '{0}' not sent. Method obsolete", exception.what());
}

void AndroidFirebaseCrashlyticsService::LogException(const std::string& exceptionMessage)
{
    Call("reportException", exceptionMessage);
}

void AndroidFirebaseCrashlyticsService::SetCrashlyticsCollectionEnabled(bool enabled)
{
    Call("setCrashlyticsCollectionEnabled", enabled);
}

} // namespace Firebase

void DescribeAndroidFirebaseCrashlyticsService(Engine::Types& types)
{
    using namespace Firebase;
    types.Add<AndroidFirebaseCrashlyticsService>("Halvern.Firebase.AndroidFirebaseCrashlyticsService")
        .Base<IFirebaseCrashlyticsService>()
        .With(RequiredServices<IFirebaseService>());
}

} // namespace Halvern
