/*
 * Reports the player's patch to analytics and logs what was reported. DiffInfo looks up the patch
 * in force on each call, AnalyticsHandler turns it into user properties and an event, and
 * AnalyticsWrapper passes those to Firebase. TrackEventsBehaviour waits for the core, reports an
 * experiment, listens for an update of the patch and then starts its handler.
 */
#include "RemoteConfig/Diff/DiffAnalytics.h"

#include "Core/Configuration/Config.h"
#include "Core/Logging/Log.h"
#include "Core/Services/Core.h"
#include "Core/Services/Interfaces/IFirebaseService.h"
#include "RemoteConfig/Diff/RemoteDiffConfigNode.h"

namespace Halvern::WebConfigurator::Analytics {
namespace {

std::shared_ptr<Configuration::RemoteDiffConfigNode> DiffInfo()
{
    return Core::Config().GetConfigNode<Configuration::RemoteDiffConfigNode>();
}

std::string Shown(const EventValue& value)
{
    return std::visit(
        []<class T>(const T& content) {
            if constexpr (std::is_same_v<T, std::monostate>)
                return std::string();
            else
                return Format("{0}", content);
        },
        value);
}

} // namespace

void AnalyticsWrapper::SetUserProperty(const std::string& name, const std::string& value)
{
    // The result only chooses the wording of the log; a missing service is no error here.
    const bool isSet =
        Core::Try<Firebase::IFirebaseService>([&](auto& firebase) { firebase.SetUserPropertyString(name, value); });
    Log::InfoFormat("Analytics Wrapper {0} user property '{1}':'{2}'",
        isSet ? "setting" : "failed to set (Firebase not installed)", name, value);
}

void AnalyticsWrapper::TrackEvent(const std::string& eventName, const EventParameters& parameters)
{
    const bool isLogged =
        Core::Try<Firebase::IFirebaseService>([&](auto& firebase) { firebase.LogEvent(eventName, parameters); });
    // Passed as a function, so the parameters are put into text only if the log calls it.
    Log::Info([&] {
        std::string text = Format("Analytics Wrapper {0} '{1}' with '{2}' parameter(s)",
            isLogged ? "logged event" : "failed to log event (Firebase not installed)", eventName, parameters.size());
        for (const auto& [key, value] : parameters)
            text += Format("\n'{0}':'{1}'", key, Shown(value));
        return text;
    });
}

void AnalyticsHandler::SetUpConfigDiffAnalytics()
{
    const auto diff = DiffInfo();
    if (diff->diffUuid.empty())
        return Log::Warning("Could not set analytics. Diff Uuid in retrieved diff is null or empty. Make sure config "
                            "and schema are uploaded for current version of the application");
    // A patch without an experiment is a group's. Both properties are set each time, so that the
    // one not in use does not keep the uuid of an earlier patch.
    const bool isGroupDiff = diff->experimentUuid.empty();
    AnalyticsWrapper::SetUserProperty("groupDiffUuid", isGroupDiff ? diff->diffUuid : "");
    AnalyticsWrapper::SetUserProperty("diffUuid", isGroupDiff ? "" : diff->diffUuid);
    if (isGroupDiff)
        AnalyticsWrapper::TrackEvent("groupDiff", {{"uuid", diff->diffUuid}});
}

TrackEventsBehaviour::TrackEventsBehaviour()
{
    Log::Info("TrackEventsBehaviour");
    // The core may be ready before this object is made; the subscription alone would then miss it.
    if (Core::IsInitialized())
        TrackEvent();
    coreInitialized = Core::InitializationSucceeded().Subscribe([this] { TrackEvent(); });
}

void TrackEventsBehaviour::TrackEvent()
{
    Log::Info("AnalyticsBehaviour TrackEvent");
    const auto diff = DiffInfo();
    if (!diff->diffUuid.empty())
        TrackExperiment();
    // Subscribed before the handler starts, so that an update that follows is heard.
    updatedExternally = diff->UpdatedExternally.Subscribe([this] {
        updatedExternally.End();
        TrackExperiment();
    });
    handler.Initialize({});
}

Engine::Task<> TrackEventsBehaviour::TrackExperiment()
{
    constexpr double delay = 0.1;
    co_await Engine::Delay(delay);
    // Read after the delay, since the patch may have changed meanwhile. One without an experiment
    // is not reported here.
    const auto diff = DiffInfo();
    if (diff->experimentUuid.empty())
        co_return;
    AnalyticsWrapper::SetUserProperty("diffUuid", diff->diffUuid);
    Log::InfoFormat("AnalyticsBehaviour SetUserProperty diffUuid: {0}", diff->diffUuid);
}

} // namespace Halvern::WebConfigurator::Analytics
