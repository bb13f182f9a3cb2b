#include "TesterGUI/Service/FirebaseRemoteEnableCheck.h"

#include "Core/Application/TimeTracker.h"
#include "Core/Logging/Log.h"
#include "Core/Services/Core.h"
#include "Core/Services/Interfaces/IFirebaseRemoteConfigService.h"
#include "Core/Text/TextUtility.h"

namespace Halvern::TesterGUI {
namespace {

constexpr const char* RemoteKey = "testergui_enabled";
constexpr const char* LogPrefix = "[TesterGUI:FirebaseRemoteEnableCheck]";
constexpr double TimeoutSeconds = 3.5;

RemoteFlagState Unspecified(const Utility::TimeTracker& tracker)
{
    Log::InfoFormat("{0} Returning Unspecified - key not present, failed to parse, or timeout happened (after {1}).",
        LogPrefix, tracker);
    return RemoteFlagState::Unspecified;
}

} // namespace

Engine::Task<RemoteFlagState> FirebaseRemoteEnableCheck::CheckIfRemoteDisabled()
{
    if (didCheck)
        co_return remoteValue;
    const Utility::TimeTracker tracker;
    auto* service = Core::GetService<Firebase::IFirebaseRemoteConfigService>();
    if (!service) {
        Log::InfoFormat("{0} Aborting check for '{1}' no Firebase Service was found", LogPrefix, RemoteKey);
        didCheck = true;
        co_return remoteValue;
    }

    const auto fetch = service->FetchRemoteConfigAsync();
    const Engine::Cancellation answered;
    co_await Engine::FirstOf(fetch, Engine::Delay(TimeoutSeconds, answered));
    if (!fetch.IsDone()) {
        Log::InfoFormat("{0} Timeout fetching remote configuration : '{1}' in fetched remote config (after {2}).",
            LogPrefix, RemoteKey, tracker);
        co_return Unspecified(tracker);
    }
    answered.Request();
    const auto values = fetch.Result();
    const auto found = values ? values->find(RemoteKey) : Firebase::RemoteValues::const_iterator();
    if (!values || found == values->end()) {
        Log::InfoFormat(
            "{0} Failed to find key : '{1}' in fetched remote config (after {2}).", LogPrefix, RemoteKey, tracker);
        co_return Unspecified(tracker);
    }
    didCheck = true;
    const auto isEnabled = Utility::TextUtility::ParseBool(found->second);
    if (!isEnabled) {
        Log::InfoFormat("{0} Failed parsing {1} to bool (after {2}).", LogPrefix, found->second, tracker);
        co_return Unspecified(tracker);
    }
    Log::InfoFormat("{0} Found key responsible for disabling Tester GUI : '{1}' value =  {2} (after {3}).", LogPrefix,
        RemoteKey, *isEnabled, tracker);
    remoteValue = *isEnabled ? RemoteFlagState::Enabled : RemoteFlagState::Disabled;
    co_return remoteValue;
}

} // namespace Halvern::TesterGUI
