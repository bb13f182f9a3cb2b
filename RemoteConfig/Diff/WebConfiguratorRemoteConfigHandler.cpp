/*
 * Downloads the patch through WebConfiguratorService and applies it, on behalf of all handlers
 * that ask meanwhile. They share their state through the world: the first Initialize claims it,
 * waits for the core if need be and starts the download, while others only leave their callback.
 * FinishInitialization releases the claim and calls everyone back, after a failure as well as
 * after a success.
 */
#include "RemoteConfig/Diff/WebConfiguratorRemoteConfigHandler.h"

#include "Core/Logging/Log.h"
#include "Core/Services/Core.h"
#include "Engine/Objects/World.h"
#include "Engine/Types/Types.h"
#include "RemoteConfig/Diff/WebConfiguratorService.h"

namespace Halvern {
namespace WebConfigurator {

namespace {

struct Loading {
    Engine::Ref<WebConfiguratorRemoteConfigHandler> handler; // The one at work.
    bool isLoaded = false;
    std::vector<std::function<void()>> callbacks;
};

// Kept by the world and not by a handler, so handlers see each other's download and callbacks.
Loading& TheLoading()
{
    return Engine::World::Current().Room<Loading>();
}

} // namespace

bool WebConfiguratorRemoteConfigHandler::IsLoadingRemoteConfig()
{
    return bool(TheLoading().handler);
}

bool WebConfiguratorRemoteConfigHandler::IsRemoteConfigLoaded()
{
    return TheLoading().isLoaded;
}

void WebConfiguratorRemoteConfigHandler::Initialize(std::function<void()> configDownloadedCallback)
{
    // Queued before the check below, so that a handler that finds another at work is still called
    // back.
    if (configDownloadedCallback)
        TheLoading().callbacks.push_back(std::move(configDownloadedCallback));
    if (IsLoadingRemoteConfig())
        return Log::Info("Web Configurator Remote Config Handler config download already in progress");
    Log::Info("Web Configurator Remote Config Handler starting config download");
    TheLoading().handler = this;
    if (Core::IsInitialized())
        return StartConfigDownloadOnCoreInitialization();
    coreInitialized = Core::InitializationSucceeded().Subscribe([this] { StartConfigDownloadOnCoreInitialization(); });
}

void WebConfiguratorRemoteConfigHandler::Deinitialize(std::function<void()> callback)
{
    coreInitialized.End();
    if (callback)
        callback();
}

void WebConfiguratorRemoteConfigHandler::StartConfigDownloadOnCoreInitialization()
{
    // Ended so that a second initialization of the core does not start another download from here.
    coreInitialized.End();
    Core::GetService<WebConfiguratorService>()->DownloadConfigDiff(
        [self = Engine::Ref(this)](bool success, const std::string& configDiff) {
            if (self)
                self->OnConfigDiffDownloaded(success, configDiff);
        });
}

void WebConfiguratorRemoteConfigHandler::OnConfigDiffDownloaded(bool success, const std::string& configDiff)
{
    Log::InfoFormat("Web Configurator Remote Config Handler diff download result isSuccess = '{0}'", success);
    if (success) {
        Core::GetService<WebConfiguratorService>()->ApplyConfigDiff(configDiff);
        // Set on success only, and not taken back by a later failure.
        TheLoading().isLoaded = true;
    }
    FinishInitialization();
}

void WebConfiguratorRemoteConfigHandler::FinishInitialization()
{
    // Released before the callbacks run: one that calls Initialize then starts a new download
    // instead of waiting for this finished one. The exchange keeps its callback out of the list
    // being walked.
    TheLoading().handler = nullptr;
    for (const auto& callback : std::exchange(TheLoading().callbacks, {}))
        Engine::World::Guard(nullptr, "a callback of the remote configuration", callback);
}

} // namespace WebConfigurator

void DescribeWebConfiguratorRemoteConfigHandler(Engine::Types& types)
{
    types
        .Add<WebConfigurator::WebConfiguratorRemoteConfigHandler>(
            "Halvern.WebConfigurator.WebConfiguratorRemoteConfigHandler")
        .Base<IRemoteConfigHandler>();
}

} // namespace Halvern
