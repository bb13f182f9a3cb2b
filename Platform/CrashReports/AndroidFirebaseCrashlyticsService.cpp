#include "Platform/CrashReports/AndroidFirebaseCrashlyticsService.h"

#include "Core/Logging/Log.h"
#include "Core/Services/Core.h"
#include "Core/Services/Interfaces/IConsentService.h"
#include "Core/Services/Interfaces/IFirebaseService.h"
#include "Core/Services/ServiceMarks.h"
#include "Engine/Types/Types.h"

namespace Halvern {
namespace Firebase {

using Privacy::ConsentStatus;
using Privacy::ConsentType;

void AndroidFirebaseCrashlyticsService::Initialize()
{
    javaClass = Engine::Bridge::Class(FirebaseCrashlyticsJavaClass);
    FollowConsent();
    if (auto* consents = Core::GetService<Privacy::IConsentService>()) {
        consentChanges = consents->ConsentChanged().Subscribe([this](ConsentType type) {
            if ((type & ConsentType::Legal) != ConsentType::None)
                FollowConsent();
        });
    }
}

void AndroidFirebaseCrashlyticsService::Deinitialize()
{
    consentChanges = {};
    javaClass.reset();
}

void AndroidFirebaseCrashlyticsService::FollowConsent()
{
    const auto* consents = Core::GetService<Privacy::IConsentService>();
    const ConsentStatus status = consents ? consents->GetConsentStatus(UsercentricsID) : ConsentStatus::Unknown;
    if (status == ConsentStatus::Granted || status == ConsentStatus::Denied)
        SetCrashlyticsCollectionEnabled(status == ConsentStatus::Granted);
}

void AndroidFirebaseCrashlyticsService::SetCustomKey(const std::string& key, const std::string& value)
{
    javaClass->Call("setCustomKey", key, value);
}

void AndroidFirebaseCrashlyticsService::SetCustomKey(const std::string& key, int value)
{
    javaClass->Call("setCustomKey", key, value);
}

void AndroidFirebaseCrashlyticsService::SetCustomKey(const std::string& key, float value)
{
    javaClass->Call("setCustomKey", key, value);
}

void AndroidFirebaseCrashlyticsService::SetCustomKey(const std::string& key, bool value)
{
    javaClass->Call("setCustomKey", key, value);
}

void AndroidFirebaseCrashlyticsService::LogMessage(const std::string& message)
{
    javaClass->Call("logMessage", message);
}

void AndroidFirebaseCrashlyticsService::SetUserId(const std::string& identifier)
{
    javaClass->Call("setUserId", identifier);
}

void AndroidFirebaseCrashlyticsService::LogException(const std::exception& exception)
{
    Log::InfoFormat(
        "AndroidFirebaseCrashlyticsService LogException Exception '{0}' not sent. Method obsolete", exception.what());
}

void AndroidFirebaseCrashlyticsService::LogException(const std::string& exceptionMessage)
{
    javaClass->Call("reportException", exceptionMessage);
}

void AndroidFirebaseCrashlyticsService::SetCrashlyticsCollectionEnabled(bool enabled)
{
    javaClass->Call("setCrashlyticsCollectionEnabled", enabled);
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
