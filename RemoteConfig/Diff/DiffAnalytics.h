#pragma once

#include "Core/Services/Interfaces/EventParameters.h"
#include "Engine/Base/Event.h"
#include "Engine/Base/Task.h"
#include "RemoteConfig/Diff/WebConfiguratorRemoteConfigHandler.h"

#include <string>

// Tells analytics which patch a player has, so that experiments can be compared.
namespace Halvern::WebConfigurator::Analytics {

// The analytics service, if there is one; says in the log what it was told.
class AnalyticsWrapper {
public:
    static void SetUserProperty(const std::string& name, const std::string& value);
    static void TrackEvent(const std::string& eventName, const EventParameters& parameters);
};

class AnalyticsHandler {
public:
    // Of the patch in force.
    static void SetUpConfigDiffAnalytics();
};

// Repeats the experiment after each patch that changes it, and starts a download. For a game that wants this, to be
// kept while it runs.
class TrackEventsBehaviour : public Engine::TaskOwner {
public:
    TrackEventsBehaviour();

private:
    void TrackEvent();
    Engine::Task<> TrackExperiment();

    WebConfiguratorRemoteConfigHandler handler;
    Engine::Subscription coreInitialized;
    Engine::Subscription updatedExternally;
};

} // namespace Halvern::WebConfigurator::Analytics
