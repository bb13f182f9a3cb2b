#include "Core/Services/Core.h"

#include "Core/Application/Application.h"
#include "Core/Configuration/Config.h"
#include "Core/Services/CoreInitializer.h"
#include "Core/Services/Interfaces/IStateService.h"
#include "Core/Services/Interfaces/IUIService.h"
#include "Core/Text/ClassName.h"
#include "Engine/Base/PlainLog.h"
#include "Engine/Objects/World.h"

#include <utility>

using namespace Halvern;

namespace {

struct FirstSceneHook {
    Engine::Subscription loaded =
        Engine::Scenes::Loaded().Subscribe([](Engine::Scene&) { CoreInitializer::Current(); });
};

CoreInitializer& Current()
{
    return CoreInitializer::Current();
}

// For those who only ask how things stand, or want to be told.
CoreInitializer& Unstarted()
{
    return CoreInitializer::Made();
}

} // namespace

void Core::StartWithFirstScene()
{
    Vantor::Application::CacheRuntimeValues();
    Engine::World::Current().Room<FirstSceneHook>();
}

void Core::Initialize(std::function<void(bool)> callback)
{
    Unstarted().Initialize(std::move(callback));
}

void Core::Deinitialize(std::function<void()> callback)
{
    Current().Deinitialize(CoreInitializer::StopKind::Restart, true, std::move(callback));
}

void Core::ShutDown(bool clearServiceInstances, std::function<void()> callback)
{
    Current().Deinitialize(CoreInitializer::StopKind::ShutDown, clearServiceInstances, std::move(callback));
}

void Core::RequestBack()
{
    UI::IWindow* window = UI() ? UI()->GetCurrentFocusedWindow() : nullptr;
    if (window && window->IsHiding()) {
        // Half way to another screen, the request is for the one that comes.
        UI::IWindow* next = UI()->GetTopHistoryWindow();
        if (next && next->HierarchyPower() >= window->HierarchyPower())
            window = next;
    }
    if (auto* handler = dynamic_cast<UI::IBackRequestHandler*>(window))
        handler->ProcessBackRequest();
    else if (States())
        States()->ProcessBackRequest();
    else if (window)
        window->Hide();
}

Engine::Scene& Core::Scene()
{
    Engine::Ref<Engine::Scene>& scene = Current().scene;
    if (!scene || !scene->IsLoaded())
        scene = Engine::Scenes::Create("Core");
    return *scene;
}

void Core::LogException(const std::type_info& service)
{
    Engine::PlainLog::CurrentException(FullClassName(service));
}

void Core::FindService(const std::function<bool(ICoreService&)>& isWanted)
{
    for (const Service& service : Current().services) {
        if (service.instance && isWanted(*service.instance))
            return;
    }
}

// clang-format off
bool Core::IsInitialized() { return Unstarted().isInitialized; }
bool Core::IsInitializing() { return Unstarted().IsInitializing(); }
bool Core::IsDeinitializing() { return Unstarted().isDeinitializing; }
bool Core::IsShuttingDown() { return Unstarted().isShuttingDown; }

Engine::Event<>& Core::WillInitialize() { return Unstarted().willInitialize; }
Engine::Event<>& Core::InitializationSucceeded() { return Unstarted().initializationSucceeded; }
Engine::Event<>& Core::InitializationFailed() { return Unstarted().initializationFailed; }
Engine::Event<>& Core::WillDeinitialize() { return Unstarted().willDeinitialize; }
Engine::Event<>& Core::Deinitialized() { return Unstarted().deinitialized; }

Config& Core::Config() { return *Current().config; }
IRemoteConfigHandler* Core::RemoteConfigHandler() { return Current().remoteConfigHandler.get(); }

IActivityService* Core::Activity() { return Current().Find<IActivityService>(); }
Advertisements::IAdvertsService* Core::Adverts() { return Current().Find<Advertisements::IAdvertsService>(); }
Assets::IAssetsService* Core::Assets() { return Current().Find<Assets::IAssetsService>(); }
Audio::IAudioService* Core::Audio() { return Current().Find<Audio::IAudioService>(); }
Data::IDataService* Core::Data() { return Current().Find<Data::IDataService>(); }
Input::IInputService* Core::Input() { return Current().Find<Input::IInputService>(); }
Localization::ILocalizationService* Core::Localization() { return Current().Find<Localization::ILocalizationService>(); }
Logging::ILoggerConfiguratorService* Core::LoggerConfigurator() { return Current().Find<Logging::ILoggerConfiguratorService>(); }
Plugins::IPluginsService* Core::Plugins() { return Current().Find<Plugins::IPluginsService>(); }
Vantor::IStagehandHostService* Core::StagehandHost() { return Current().Find<Vantor::IStagehandHostService>(); }
States::IStateService* Core::States() { return Current().Find<States::IStateService>(); }
Store::IStoreService* Core::Store() { return Current().Find<Store::IStoreService>(); }
UI::IUIService* Core::UI() { return Current().Find<UI::IUIService>(); }
