#include "Core/Services/CoreInitializer.h"

#include "Core/Application/Application.h"
#include "Core/Configuration/ConfigTools.h"
#include "Core/Configuration/DiagnosticsConfig.h"
#include "Core/Exceptions/Exceptions.h"
#include "Core/Logging/Log.h"
#include "Core/Serialization/ReflectionUtility.h"
#include "Core/Services/Interfaces/IActivityService.h"
#include "Core/Services/Interfaces/IAdvertsService.h"
#include "Core/Services/Interfaces/IAssetsService.h"
#include "Core/Services/Interfaces/IAudioService.h"
#include "Core/Services/Interfaces/IDataService.h"
#include "Core/Services/Interfaces/IInputService.h"
#include "Core/Services/Interfaces/ILocalizationService.h"
#include "Core/Services/Interfaces/ILoggerConfiguratorService.h"
#include "Core/Services/Interfaces/IPluginsService.h"
#include "Core/Services/Interfaces/IRemoteConfigHandler.h"
#include "Core/Services/Interfaces/IStagehandHostService.h"
#include "Core/Services/Interfaces/IStateService.h"
#include "Core/Services/Interfaces/IStoreService.h"
#include "Core/Services/Interfaces/IUIService.h"
#include "Core/Services/ServiceMarks.h"
#include "Core/Services/ServicesFacadeConfigNode.h"
#include "Core/Text/ClassName.h"
#include "Engine/Application/Application.h"
#include "Engine/Objects/World.h"

#include <algorithm>
#include <ranges>
#include <stdexcept>
#include <strings.h>
#include <utility>

namespace Halvern {
namespace {

CoreInitializer* current = nullptr;

bool IsStartSwitchedOff(const PropertyTree& config)
{
    const auto value = config.GetProperty("servicesFacade/initializeCoreAutomatically");
    return value && !value->IsNull() && strcasecmp(value->Value().c_str(), "true") != 0;
}

// Only the game itself can say that it starts the services by hand: without them no patch could ever be taken back.
bool StartsAutomatically(const Config& config)
{
    return !IsStartSwitchedOff(config)
        || (ConfigTools::HasStoredPatch() && !IsStartSwitchedOff(*ConfigTools::LoadBuiltIn()));
}

// Runs a step into a service. False, after an error is logged, when it throws.
template<class Step>
bool Try(const char* doing, Step step)
{
    try {
        step();
        return true;
    } catch (...) {
        Log::ErrorFormat("Exception while {0} services:\n{1}", doing, Exceptions::Current());
        return false;
    }
}

// It may be the patch that keeps the game from starting. False when there was none, or it will not go.
bool DropStoredPatch()
{
    if (!ConfigTools::HasStoredPatch())
        return false;
    Log::Warning("The services start anew without the stored configuration patch.");
    ConfigTools::DeleteLastConfigPatch();
    ConfigTools::ResetConfigCache();
    return !ConfigTools::HasStoredPatch();
}

// A service behind such an interface is not seen as one.
void WarnOfUnknownInterfaces()
{
    for (const Engine::Type* type : Utility::ReflectionUtility::GetAllTypes()) {
        for (const auto& base : type->Bases()) {
            if (base.type->FullName().empty())
                Log::WarningFormat(
                    "'{0}' derives from '{1}', which is not described. If it is a service, it never starts.", *type,
                    FullClassName(base.type->CppType()));
        }
    }
}

// Runs a step that answers through a callback, and waits for the first answer.
Engine::Routine WaitForAnswer(std::function<void(std::function<void()>)> step)
{
    const auto hasAnswered = std::make_shared<bool>(false);
    step([hasAnswered] { *hasAnswered = true; });
    if (!*hasAnswered)
        co_await Engine::Until{[hasAnswered] { return *hasAnswered; }};
}

// The same as the services stop: from a step that throws nothing is awaited.
Engine::Routine WaitForStop(std::function<void(std::function<void()>)> step)
{
    return WaitForAnswer([step = std::move(step)](const std::function<void()>& callback) {
        if (!Try("deinitializing", [&] { step(callback); }))
            callback();
    });
}

} // namespace

CoreInitializer& CoreInitializer::Made()
{
    if (current)
        return *current;
    if (Engine::Application::Exists() && Vantor::Application::PersistentDataPath().empty())
        Vantor::Application::CacheRuntimeValues();
    CoreInitializer& made = Engine::World::Current().Room<CoreInitializer>();
    made.isFirstStartDue =
        !Try("configuring", [&] { made.config = ConfigTools::LoadConfig(); }) || StartsAutomatically(*made.config);
    return made;
}

CoreInitializer& CoreInitializer::Current()
{
    Made().BeginFirstStart();
    return *current;
}

CoreInitializer::CoreInitializer()
    : config(std::make_shared<Config>())
    , frameBeginning(Engine::World::Current().Beginning.Subscribe([this] { BeginFrame(); }))
    // The first to hear of the start, so that all others may show the windows.
    , windowSearch(initializationSucceeded.Subscribe([this] {
        if (auto* windows = Find<UI::IUIService>())
            windows->LookForNewWindows();
    }))
{
    current = this;
}

CoreInitializer::~CoreInitializer()
{
    ClearServices();
    ConfigTools::ResetConfigCache();
    DiagnosticsConfig::Unfollow();
    current = nullptr;
}

void CoreInitializer::Initialize(std::function<void(bool)> callback)
{
    isFirstStartDue = false;
    if (isStartWaiting || ((isInitialized || isInitializing) && !IsStopping()))
        return;
    isStartWaiting = true;
    if (callback)
        waitingCallbacks.push_back(std::move(callback));
    // Otherwise the old services may be calling this, or whoever learns that a start has failed.
    if (services.empty() && !IsStopping() && !isTellingOutcome)
        BeginStart();
}

void CoreInitializer::Deinitialize(StopKind kind, bool clearsInstances, std::function<void()> callback)
{
    if (callback)
        stopCallbacks.push_back(std::move(callback));
    isShuttingDown |= kind == StopKind::ShutDown; // The program waits for this, whichever stop it joins.
    isStartWaiting = false;
    if (IsStopping())
        return;
    isStopWaiting = true;
    clearsStoppedServices = clearsInstances;
}

void CoreInitializer::BeginFrame()
{
    BeginFirstStart();
    if (isInitializing || isDeinitializing)
        return;
    if (isStopWaiting)
        Run(Stop());
    else if (isStartWaiting)
        BeginStart();
}

void CoreInitializer::BeginFirstStart()
{
    if (isFirstStartDue)
        Initialize({});
}

void CoreInitializer::BeginStart()
{
    isStartWaiting = false;
    isInitializing = true;
    startCallbacks = std::exchange(waitingCallbacks, {});
    Run(Start());
}

void CoreInitializer::Run(Engine::Routine routine)
{
    Engine::World::Current().RunningRoutines().Start(std::move(routine), nullptr);
}

Engine::Routine CoreInitializer::Start(Attempt attempt)
{
    if (!services.empty()) // A failed start has left them.
        co_await TellOfStop();
    co_await StopServices();
    ClearServices();
    if (std::exchange(isDeinitializing, false))
        deinitialized.Raise();
    willInitialize.Raise();
    bool hasSucceeded = false;
    try {
        config = ConfigTools::LoadConfig();
        co_await StartRemoteConfig(attempt);
        hasSucceeded = CreateServices();
        for (std::size_t i = 0; i < services.size() && hasSucceeded; i++) {
            co_await StartService(&services[i]);
            hasSucceeded = MayGoOnAfter(services[i]);
        }
        if (auto* plugins = Find<Plugins::IPluginsService>(); plugins && !ConfigTools::IsConfigFileUnchanged())
            Try("initializing", [plugins] { plugins->Tracking().LogEvent("core_config_hash_mismatch"); });
    } catch (...) {
        hasSucceeded = false;
        Log::ErrorFormat("Core initialization failed.\n{0}", Exceptions::Current());
    }
    if (!hasSucceeded && DropStoredPatch() && attempt == Attempt::First)
        co_await Start(Attempt::WithoutPatch);
    else
        EndStart(hasSucceeded);
}

Engine::Routine CoreInitializer::StartRemoteConfig(Attempt attempt)
{
    const auto settings = config->GetConfigNode<ServicesFacadeConfigNode>();
    try {
        remoteConfigHandler =
            Utility::ReflectionUtility::CreateInstance<IRemoteConfigHandler>(settings->remoteConfigHandlerTypeName);
        if (!remoteConfigHandler)
            co_return;
        const bool isAwaited = settings->waitForRemoteConfig && remoteConfigHandler->IsAwaitable();
        if (isAwaited && attempt == Attempt::WithoutPatch)
            remoteConfigHandler.reset(); // It would bring the same patch again, before the services are up.
        else if (isAwaited)
            co_await WaitForAnswer(
                [this](std::function<void()> callback) { remoteConfigHandler->Initialize(callback); });
        else
            remoteConfigHandler->Initialize({});
    } catch (...) {
        if (ConfigTools::HasStoredPatch()) // It goes first: if it is to blame, no other could ever come.
            throw;
        Log::ErrorFormat("The services start without the remote configuration.\n{0}", Exceptions::Current());
        remoteConfigHandler.reset();
    }
}

bool CoreInitializer::CreateServices()
{
    DiagnosticsConfig::Follow(config->GetPropertyTree("diagnostics").get());
    WarnOfUnknownInterfaces();
    const auto types = Utility::ReflectionUtility::GetInheritingTypes<ICoreService>(true);
    auto chosen = ChooseServices(types, *config);
    if (!chosen)
        return false;
    // A patch may exchange a service, but not lose one.
    const bool isPatched = ConfigTools::HasStoredPatch();
    if (const auto builtIn = isPatched ? ChooseServices(types, *ConfigTools::LoadBuiltIn()) : std::nullopt;
        builtIn && builtIn->size() > chosen->size())
        return false;
    services = std::move(*chosen);
    for (Service& service : services)
        Try("creating", [&] { Create(service); });
    return !isPatched
        || std::ranges::all_of(services, [](const Service& service) { return service.instance != nullptr; });
}

void CoreInitializer::Create(Service& service)
{
    if (!service.type->Is(*service.identifyingType))
        return Exceptions::Throw(
            std::logic_error(Format("'{0}' is not an implementation of '{1}'. Invalid 'Services Facade Config'.",
                service, *service.identifyingType)));
    service.instance = Utility::ReflectionUtility::CreateInstance<ICoreService>(service.type);
    const auto bind = [&service]<class T>(T*& standardService) {
        if (service.identifyingType == &Engine::TypeOf<T>())
            standardService = dynamic_cast<T*>(service.instance.get());
    };
    std::apply([&bind](auto*&... all) { (bind(all), ...); }, standardServices);
}

Engine::Routine CoreInitializer::StartService(Service* service)
{
    if (!service->instance)
        co_return;
    auto* asynchronous = dynamic_cast<IAsyncCoreService*>(service->instance.get());
    Log::InfoFormat("Will initialize service {0}: {1}", asynchronous ? "asynchronously" : "synchronously",
        service->identifyingType->ShortName());
    bool isAwaited = asynchronous;
    Engine::Subscriptions answers;
    if (asynchronous) {
        asynchronous->InitializationSucceeded().Subscribe(answers, [&isAwaited] { isAwaited = false; });
        asynchronous->InitializationFailed().Subscribe(answers, [&isAwaited] { isAwaited = false; });
    }
    if (Try("initializing", [service] { service->instance->StartService(); }) && isAwaited)
        co_await Engine::Until{[&isAwaited] { return !isAwaited; }};
}

bool CoreInitializer::MayGoOnAfter(const Service& service) const
{
    Log::InfoFormat("Initialize service of type '{0}'", service);
    if (service.IsRunning() || !service.HasMark<FailCoreInitializationOnServiceInitializationFail>())
        return true;
    const auto& ignored = config->GetConfigNode<ServicesFacadeConfigNode>()->ignoredInitializationFailureTypes;
    if (std::find(ignored.begin(), ignored.end(), service.ToString()) != ignored.end())
        return true;
    Log::ErrorFormat("Core initialization failed. Service that failed to initialize is '{0}'", service);
    return false;
}

void CoreInitializer::EndStart(bool hasSucceeded)
{
    Log::InfoFormat("'{0}' initialization finished with {1}.", "Core", hasSucceeded ? "success" : "failure");
    isInitializing = false;
    isInitialized = hasSucceeded;
    isTellingOutcome = true;
    if (auto* states = Find<States::IStateService>(); states && hasSucceeded)
        Try("initializing", [states] { states->StartUp(); });
    (hasSucceeded ? initializationSucceeded : initializationFailed).Raise();
    for (const auto& callback : std::exchange(startCallbacks, {}))
        Try("initializing", [&] { callback(hasSucceeded); });
    isTellingOutcome = false;
}

Engine::Routine CoreInitializer::Stop()
{
    isStopWaiting = false;
    co_await TellOfStop();
    if (services.empty())
        Log::Warning("Cannot start deinitialization process until Core is initialized.");
    else
        Log::InfoFormat("Deinitializing Core class of type '{0}'", "Core");
    co_await StopServices();
    if (clearsStoppedServices)
        ClearServices();
    ConfigTools::ResetConfigCache();

    isInitialized = isDeinitializing = false;
    const bool isProgramEnding = std::exchange(isShuttingDown, false);
    const auto callbacks = std::exchange(stopCallbacks, {});
    deinitialized.Raise();
    for (const auto& callback : callbacks)
        Try("deinitializing", callback);
    if (isStartWaiting && !isStopWaiting && !isProgramEnding)
        BeginStart();
    else if (!isStopWaiting)
        for (const auto& callback : std::exchange(waitingCallbacks, {})) // Of a start that was taken back.
            Try("deinitializing", [&] { callback(false); });
}

Engine::Routine CoreInitializer::TellOfStop()
{
    isDeinitializing = true;
    willDeinitialize.Raise();
    if (isShuttingDown)
        co_return;
    if (auto* states = Find<States::IStateService>())
        co_await WaitForStop([states](std::function<void()> callback) { states->ShutDown(callback); });
    if (scene) {
        for (Engine::SceneObject* object : std::vector(scene->Roots()))
            Engine::Destroy(object);
    }
}

Engine::Routine CoreInitializer::StopServices()
{
    for (const Service& service : services | std::views::reverse) {
        Log::InfoFormat("Deinitialize service of type '{0}'", service);
        if (!service.IsRunning())
            continue;
        if (Try("deinitializing", [&service] { service.instance->StopService(); }) && service.IsRunning())
            co_await Engine::Until{[&service] { return !service.IsRunning(); }};
    }
    if (remoteConfigHandler) {
        co_await WaitForStop([this](std::function<void()> callback) { remoteConfigHandler->Deinitialize(callback); });
        remoteConfigHandler.reset();
    }
}

void CoreInitializer::ClearServices()
{
    standardServices = {};
    while (!services.empty())
        services.pop_back();
}

} // namespace Halvern
