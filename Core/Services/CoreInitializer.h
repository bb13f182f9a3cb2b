#pragma once

#include "Core/Services/Core.h"
#include "Core/Services/ServiceChoice.h"
#include "Engine/Base/Ref.h"
#include "Engine/Objects/Routine.h"
#include "Engine/Objects/Scene.h"

#include <functional>
#include <memory>
#include <tuple>
#include <vector>

namespace Halvern {

// Everything that Core holds, and the start and stop of the services.
class CoreInitializer {
public:
    // Made at the first request. The services start by themselves with the next frame, unless told otherwise.
    static CoreInitializer& Made();
    // The same for whoever needs the services: they have started by the time this returns, or are about to.
    static CoreInitializer& Current();

    CoreInitializer();
    ~CoreInitializer();

    void Initialize(std::function<void(bool)> callback);
    enum class StopKind { Restart, ShutDown };
    void Deinitialize(StopKind kind, bool clearsInstances, std::function<void()> callback);

    template<class T>
    T* Find() const
    {
        return std::get<T*>(standardServices);
    }

    bool IsInitializing() const { return isInitializing || isStartWaiting || isFirstStartDue; }

    bool isInitialized = false;
    bool isDeinitializing = false;
    bool isShuttingDown = false;
    Engine::Event<> willInitialize;
    Engine::Event<> initializationSucceeded;
    Engine::Event<> initializationFailed;
    Engine::Event<> willDeinitialize;
    Engine::Event<> deinitialized;

    std::shared_ptr<Config> config;
    std::unique_ptr<IRemoteConfigHandler> remoteConfigHandler;
    std::vector<Service> services; // In the order of their start.
    Engine::Ref<Engine::Scene> scene;

private:
    void BeginFrame();
    void BeginFirstStart();
    void BeginStart();
    // Not when a start clears away what a failed one has left.
    bool IsStopping() const { return isStopWaiting || (isDeinitializing && !isInitializing); }
    void Run(Engine::Routine routine);

    enum class Attempt { First, WithoutPatch };
    Engine::Routine Start(Attempt attempt = Attempt::First);
    Engine::Routine StartRemoteConfig(Attempt attempt);
    bool CreateServices();
    void Create(Service& service);
    Engine::Routine StartService(Service* service);
    bool MayGoOnAfter(const Service& service) const;
    void EndStart(bool hasSucceeded);

    Engine::Routine Stop();
    Engine::Routine TellOfStop();
    Engine::Routine StopServices();
    void ClearServices();

    // What Core's functions give; none while there is no such service.
    std::tuple<IActivityService*, Advertisements::IAdvertsService*, Assets::IAssetsService*, Audio::IAudioService*,
        Data::IDataService*, Input::IInputService*, Localization::ILocalizationService*,
        Logging::ILoggerConfiguratorService*, Plugins::IPluginsService*, Vantor::IStagehandHostService*,
        States::IStateService*, Store::IStoreService*, UI::IUIService*>
        standardServices;

    std::vector<std::function<void(bool)>> startCallbacks;
    std::vector<std::function<void(bool)>> waitingCallbacks; // Of the next start.
    std::vector<std::function<void()>> stopCallbacks;
    bool isFirstStartDue = false;
    bool isInitializing = false;
    bool isTellingOutcome = false;
    bool isStartWaiting = false; // For the next frame, or for the end of the stop that was asked for before it.
    bool isStopWaiting = false;
    bool clearsStoppedServices = true;
    Engine::Subscription frameBeginning;
    Engine::Subscription windowSearch;
};

} // namespace Halvern
