#pragma once

#include "Core/Services/ICoreService.h"
#include "Engine/Base/Event.h"

#include <functional>
#include <type_traits>
#include <typeinfo>

namespace Engine {
class Scene;
}

namespace Halvern {
class Config;
class IActivityService;
class IRemoteConfigHandler;
namespace Advertisements {
class IAdvertsService;
}
namespace Assets {
class IAssetsService;
}
namespace Audio {
class IAudioService;
}
namespace Data {
class IDataService;
}
namespace Input {
class IInputService;
}
namespace Localization {
class ILocalizationService;
}
namespace Logging {
class ILoggerConfiguratorService;
}
namespace Plugins {
class IPluginsService;
}
namespace States {
class IStateService;
}
namespace Store {
class IStoreService;
}
namespace UI {
class IUIService;
}
namespace Vantor {
class IStagehandHostService;
}
} // namespace Halvern

// Where everyone finds the framework's services. They start one after another when somebody first asks for one, or for
// the configuration, unless that says otherwise. All of it belongs to the world and goes with it.
//
// Who needs them to run begins when they do, at once or later:
//
//     Listen(Core::InitializationSucceeded(), [this] { Begin(); });
//     if (Core::IsInitialized())
//         Begin();
//
// Include the header of a service's interface (Core/Services/Interfaces) to use it. Main thread only.
class Core {
public:
    // Before the first scene is loaded: the services start right after that, if nobody has asked for one by then.
    static void StartWithFirstScene();

    // Does nothing, without a callback, while the services run or start. Otherwise the callback is told the outcome,
    // after the event. What a failed start has left running is stopped first, from the next frame on. After a
    // Deinitialize it restarts the services; another one takes that back, and the callback gets false.
    static void Initialize(std::function<void(bool)> callback = {});
    // Stops the services in the reverse of their order, from the start of the next frame, when none of their functions
    // runs; after a start that is under way. The events come even when nothing ran. A second stop joins the first.
    static void Deinitialize(std::function<void()> callback = {});
    // The same at the end of the program: the objects in Scene() stay. Without clearing, the stopped services can still
    // be reached until the next start.
    static void ShutDown(bool clearServiceInstances = true, std::function<void()> callback = {});

    // Neither these nor the events start the services within the call; the next frame does, if nothing else has.
    static bool IsInitialized();
    static bool IsInitializing();
    static bool IsDeinitializing();
    static bool IsShuttingDown();

    static Engine::Event<>& WillInitialize();
    static Engine::Event<>& InitializationSucceeded();
    static Engine::Event<>& InitializationFailed();
    static Engine::Event<>& WillDeinitialize();
    static Engine::Event<>& Deinitialized();

    // The back key: to the focused window if it wants it, otherwise that window hides.
    static void RequestBack();

    static Halvern::Config& Config();
    // For objects that end with the services.
    static Engine::Scene& Scene();

    // None while there is no such service.
    static Halvern::IActivityService* Activity();
    static Halvern::Advertisements::IAdvertsService* Adverts();
    static Halvern::Assets::IAssetsService* Assets();
    static Halvern::Audio::IAudioService* Audio();
    static Halvern::Data::IDataService* Data();
    static Halvern::Input::IInputService* Input();
    static Halvern::Localization::ILocalizationService* Localization();
    static Halvern::Logging::ILoggerConfiguratorService* LoggerConfigurator();
    static Halvern::Plugins::IPluginsService* Plugins();
    static Halvern::IRemoteConfigHandler* RemoteConfigHandler();
    static Halvern::Vantor::IStagehandHostService* StagehandHost();
    static Halvern::States::IStateService* States();
    static Halvern::Store::IStoreService* Store();
    static Halvern::UI::IUIService* UI();

    // Any other: the first, in the order of their start, that is a T.
    template<class T>
    static T* GetService()
    {
        T* found = nullptr;
        FindService(
            [&found](Halvern::ICoreService& service) { return (found = dynamic_cast<T*>(&service)) != nullptr; });
        return found;
    }

    // For calls into such a service that the caller can do without, as an event for analytics is. What leaves them is
    // logged with the service's name, and gives false; so does a missing service.
    template<class T, class Calls>
    static bool Try(Calls calls)
    {
        T* service = GetService<T>();
        if (!service)
            return false;
        try {
            calls(*service);
            return true;
        } catch (...) {
            LogException(typeid(T));
            return false;
        }
    }
    // The same for a question: without an answer it gives an empty value, such as 0 or none.
    template<class T, class Question>
    static auto Ask(Question question)
    {
        std::invoke_result_t<Question, T&> answer{};
        Try<T>([&](T& service) { answer = std::invoke(question, service); });
        return answer;
    }

private:
    static void LogException(const std::type_info& service);
    static void FindService(const std::function<bool(Halvern::ICoreService&)>& isWanted);
};
