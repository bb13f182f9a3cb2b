/*
 * Builds one configuration patch from two sources and applies it again when either of them brings
 * news. Start, which waits until the core is initialized, listens before it asks. Each usable
 * answer is first written to storage, the web one by WebConfiguratorService and the Firebase one
 * by StoreFirebaseDiff, and MergedDiff reads both back, so the order of the answers does not
 * matter and a failed request falls back on the stored text. Two flags record who has finished,
 * and the callbacks are held until both are set.
 */
#include "RemoteConfig/Diff/WebConfiguratorAndFirebaseRemoteConfigHandler.h"

#include "Core/Configuration/ConfigTools.h"
#include "Core/Logging/Log.h"
#include "Core/Serialization/Json.h"
#include "Core/Services/Core.h"
#include "Engine/Objects/World.h"
#include "Engine/Store/Preferences.h"
#include "Engine/Types/Types.h"
#include "RemoteConfig/Diff/WebConfiguratorService.h"

namespace Halvern {
namespace WebConfigurator {

using Engine::Preferences;
using Firebase::RemoteValues;

namespace {

constexpr const char* FirebaseDiffCacheKey = "firebaseConfigDiffHandlerCache";

// None, after an error is logged, for a text that is none.
std::shared_ptr<PropertyTree> Parse(const std::string& diff)
{
    try {
        return Json::GetPropertyTreeFromJson(diff);
    } catch (const InvalidJsonFormatException& exception) {
        Log::ErrorFormat("A configuration diff is broken and is left out: {0}", exception.what());
        return nullptr;
    }
}

// Firebase's entries win where both name the same one: web {"a":1,"b":2} with firebase {"b":3}
// gives {"a":1,"b":3}. The result is empty when neither has a text, and also when both texts are
// broken.
std::string MergedDiff()
{
    const std::string web = WebConfiguratorService::GetLastDownloadedConfigDiff().value_or("");
    const std::string firebase = Preferences::GetText(FirebaseDiffCacheKey);
    if (firebase.empty() || firebase == web)
        return web;
    if (web.empty())
        return firebase;
    const auto merged = Parse(web);
    const auto changes = Parse(firebase);
    // One broken text does not spoil the other, which is then used whole.
    if (!merged || !changes)
        return merged ? web : changes ? firebase : "";
    merged->Update(*changes);
    return Json::GetJsonFromPropertyTree(*merged);
}

} // namespace

void WebConfiguratorAndFirebaseRemoteConfigHandler::Initialize(std::function<void()> configDownloadedCallback)
{
    if (configDownloadedCallback)
        initializationCallbacks.push_back(std::move(configDownloadedCallback));
    // Only the first call goes on to Start. A later one just adds its callback, which runs right
    // away if both sides have finished by then.
    if (std::exchange(wasInitialized, true)) {
        Log::Info("Web Configurator and Firebase Remote Config Handler config already initializing");
        return CompleteWhenBothHaveFinished();
    }
    Log::Info("Web Configurator and Firebase Remote Config Handler starting initialization");
    if (Core::IsInitialized())
        Start();
    else
        Core::InitializationSucceeded().Subscribe(subscriptions, [this] { Start(); });
}

void WebConfiguratorAndFirebaseRemoteConfigHandler::Deinitialize(std::function<void()> callback)
{
    subscriptions.Clear();
    if (callback)
        callback();
}

void WebConfiguratorAndFirebaseRemoteConfigHandler::Start()
{
    auto* remoteConfig = Core::GetService<Firebase::IFirebaseRemoteConfigService>();
    if (remoteConfig) {
        firebaseDiffKey = remoteConfig->GetCoreDiffKey();
        remoteConfig->RemoteConfigUpdated().Subscribe(
            subscriptions, [this](const RemoteValues& values, const std::vector<std::string>&) {
                // Stored first, since OnFirebaseConfigFinished reads the diff back from the
                // preferences.
                StoreFirebaseDiff(values);
                OnFirebaseConfigFinished();
            });
    } else {
        Log::Warning("Web Configurator and Firebase remote handler could not find Firebase remote config service. It "
                     "is recommended to either install Firebase or use another remote config handler.");
    }

    auto& web = *Core::GetService<WebConfiguratorService>();
    // The service writes its file before it raises this event, so MergedDiff finds the new web
    // text. This covers a successful download; OnWebConfigFinished applies the patch after a
    // failed one.
    web.ConfigDiffDownloaded.Subscribe(
        subscriptions, [&web](const std::string&) { web.ApplyConfigDiff(MergedDiff()); });
    web.DownloadConfigDiff([self = Engine::Ref(this)](bool success, const std::string&) {
        if (self)
            self->OnWebConfigFinished(success);
    });
    const auto finish = [self = Engine::Ref(this)] {
        if (self)
            self->OnFirebaseConfigFinished();
    };
    const bool isAsked = Core::Try<Firebase::IFirebaseRemoteConfigService>([&](auto& service) {
        service.FetchRemoteConfig(
            [self = Engine::Ref(this), finish](const RemoteValues& values) {
                if (self)
                    self->StoreFirebaseDiff(values);
                finish();
            },
            finish);
    });
    // The service is there but was not asked, so neither callback of the fetch will come;
    // finishing here keeps the web side from waiting for them.
    if (remoteConfig && !isAsked)
        finish();
}

void WebConfiguratorAndFirebaseRemoteConfigHandler::OnWebConfigFinished(bool success)
{
    if (!success)
        Core::GetService<WebConfiguratorService>()->ApplyConfigDiff(MergedDiff());
    webConfigDownloadedFinished = true;
    CompleteWhenBothHaveFinished();
}

void WebConfiguratorAndFirebaseRemoteConfigHandler::OnFirebaseConfigFinished()
{
    // Goes straight to ConfigTools, so ConfigDiffApplied is not raised from here and
    // HasAppliedConfigDiff stays as it was.
    if (const std::string merged = MergedDiff(); !merged.empty())
        ConfigTools::ApplyPatch(merged, true);
    firebaseConfigDownloadedFinished = true;
    CompleteWhenBothHaveFinished();
}

void WebConfiguratorAndFirebaseRemoteConfigHandler::StoreFirebaseDiff(const RemoteValues& values) const
{
    const auto found = values.find(firebaseDiffKey);
    const std::string diff = found == values.end() ? "" : found->second;
    // A missing key counts as an empty diff, and an empty diff is stored too: it takes back the
    // patch of an earlier run.
    if (diff.empty() || ConfigTools::IsPatch(diff))
        Preferences::SetText(FirebaseDiffCacheKey, diff);
    else
        Log::Error("The configuration diff among the remote values is broken. The last one stays in force.");
}

void WebConfiguratorAndFirebaseRemoteConfigHandler::CompleteWhenBothHaveFinished()
{
    if (!webConfigDownloadedFinished || !firebaseConfigDownloadedFinished)
        return;
    // The list is emptied before the first call, so a callback runs once, and one that calls
    // Initialize again does not change the list being walked.
    for (const auto& callback : std::exchange(initializationCallbacks, {}))
        Engine::World::Guard(nullptr, "a callback of the remote configuration", callback);
}

} // namespace WebConfigurator

void DescribeWebConfiguratorAndFirebaseRemoteConfigHandler(Engine::Types& types)
{
    types
        .Add<WebConfigurator::WebConfiguratorAndFirebaseRemoteConfigHandler>(
            "Halvern.WebConfigurator.WebConfiguratorAndFirebaseRemoteConfigHandler")
        .Base<IRemoteConfigHandler>();
}

} // namespace Halvern
