/*
 * Enters the service interfaces into the type registry, each with the configuration path of its
 * implementing class and, for most, a default class name. Everything starts in DescribeServices:
 * it describes the two base interfaces and the configuration node, then passes each service
 * through AddStandard or AddEssential. The second builds on the first and adds a mark about failed
 * starts. Implementations appear as text alone, so a renamed class still compiles here and its
 * name must be changed by hand.
 */
#include "Core/Serialization/JsonAnnotations.h"
#include "Core/Services/Core.h"
#include "Core/Services/Interfaces/IActivityService.h"
#include "Core/Services/Interfaces/IAdvertsService.h"
#include "Core/Services/Interfaces/IAssetsService.h"
#include "Core/Services/Interfaces/IAudioService.h"
#include "Core/Services/Interfaces/IDataService.h"
#include "Core/Services/Interfaces/IDateTimeProviderService.h"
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
#include "Engine/Types/Types.h"

#include <string>
#include <type_traits>
#include <utility>

namespace Halvern {
namespace {

// Returns the unfinished description so that a caller can chain more onto it. T must be a complete
// type, because is_base_of looks at its bases; a forward declaration of the interface would not
// do.
template<class T>
auto AddStandard(Engine::Types& types, const std::string& key, std::string name, std::string defaultType = {})
{
    using Base = std::conditional_t<std::is_base_of_v<IAsyncCoreService, T>, IAsyncCoreService, ICoreService>;
    // Just the nearer base is recorded: IActivityService derives from IAsyncCoreService and gets
    // that one, while an interface without it in its ancestry gets ICoreService. The key is
    // appended to a fixed path, so "dataServiceType" becomes
    // "servicesFacade/servicesConfig/dataServiceType".
    return types.Add<T>(std::move(name))
        .template Base<Base>()
        .Interface()
        .With(ServiceTypeKey("servicesFacade/servicesConfig/" + key, std::move(defaultType)));
}

// One without which the game cannot run.
template<class T>
void AddEssential(Engine::Types& types, const std::string& key, std::string name, std::string defaultType = {})
{
    // This mark is all that sets an essential service apart from a standard one.
    AddStandard<T>(types, key, std::move(name), std::move(defaultType))
        .With(FailCoreInitializationOnServiceInitializationFail());
}

} // namespace

// The order of these lines is the order of services that do not depend on each other.
void DescribeServices(Engine::Types& types)
{
    types.Add<ICoreService>("Halvern.ICoreService").Interface();
    // Links the asynchronous services to ICoreService, since AddStandard does not name that base
    // for them.
    types.Add<IAsyncCoreService>("Halvern.IAsyncCoreService").Base<ICoreService>().Interface();
    // Unlike the other names here, this one has no "Halvern." prefix, so a lookup by text needs
    // plain "Core".
    types.Add<Core>("Core").Operation("RequestBack", &Core::RequestBack);
    // Has no service base and no ServiceTypeKey, so it is not described as one of the configured
    // services.
    types.Add<IRemoteConfigHandler>("Halvern.IRemoteConfigHandler").Interface();
    // The field text "servicesConfig" is also the middle segment of the path in AddStandard;
    // change both together. Of these fields, remoteConfigHandlerTypeName alone carries
    // JsonDisableRemoteChanges.
    types.Add<ServicesFacadeConfigNode>("Halvern.ServicesFacadeConfigNode")
        .Base<ConfigNode>()
        .With(GuardedPart(ServicesFacadeConfigNode::ConfigKey))
        .Field("initializeCoreAutomatically", &ServicesFacadeConfigNode::initializeCoreAutomatically)
        .Field("remoteConfigHandlerTypeName", &ServicesFacadeConfigNode::remoteConfigHandlerTypeName,
            JsonDisableRemoteChanges())
        .Field("waitForRemoteConfig", &ServicesFacadeConfigNode::waitForRemoteConfig)
        .Field("loadRemoteConfigOnInitializationInEditor",
            &ServicesFacadeConfigNode::loadRemoteConfigOnInitializationInEditor)
        .Field("ignoredInitializationFailureTypes", &ServicesFacadeConfigNode::ignoredInitializationFailureTypes)
        .Field("servicesConfig", &ServicesFacadeConfigNode::servicesConfig);

    AddEssential<Data::IDataService>(types, "dataServiceType", "Halvern.Data.IDataService", "Halvern.Data.DataService");
    AddEssential<Vantor::IStagehandHostService>(types, "stagehandHostServiceType",
        "Halvern.Vantor.IStagehandHostService", "Halvern.Vantor.StagehandHostService");
    // This key and "uiModuleType" end in "ModuleType", the others in "ServiceType". Keys are
    // configuration text, so making them uniform would miss existing entries.
    AddEssential<IActivityService>(types, "activityModuleType", "Halvern.IActivityService", "Halvern.ActivityService");
    AddEssential<States::IStateService>(
        types, "stateServiceType", "Halvern.States.IStateService", "Halvern.States.StateService");
    AddEssential<Input::IInputService>(
        types, "inputServiceType", "Halvern.Input.IInputService", "Halvern.Input.InputService");
    AddEssential<Assets::IAssetsService>(
        types, "assetsServiceType", "Halvern.Assets.IAssetsService", "Halvern.Assets.AssetsService");
    AddEssential<Advertisements::IAdvertsService>(
        types, "advertsServiceType", "Halvern.Advertisements.IAdvertsService", "Halvern.Advertisements.AdvertsService");
    AddEssential<Audio::IAudioService>(
        types, "audioServiceType", "Halvern.Audio.IAudioService", "Halvern.Audio.AudioService");
    AddEssential<Localization::ILocalizationService>(types, "localizationServiceType",
        "Halvern.Localization.ILocalizationService", "Halvern.Localization.LocalizationService");
    // Standard, so it has a default class but no mark for a failed start.
    AddStandard<Plugins::IPluginsService>(
        types, "pluginsServiceType", "Halvern.Plugins.IPluginsService", "Halvern.TestPlugins.TestPluginsService");
    // Essential, yet no default class is named for it.
    AddEssential<Store::IStoreService>(types, "storeServiceType", "Halvern.Store.IStoreService");
    AddEssential<UI::IUIService>(types, "uiModuleType", "Halvern.UI.IUIService", "Halvern.UI.UIService");
    AddEssential<Logging::ILoggerConfiguratorService>(types, "loggerConfiguratorServiceType",
        "Halvern.Logging.ILoggerConfiguratorService", "Halvern.FilteredLoggerConfigurator.LoggerConfiguratorService");
    // The one service here with neither a default class nor the essential mark.
    AddStandard<IDateTimeProviderService>(types, "dateTimeServiceType", "Halvern.IDateTimeProviderService");
}

} // namespace Halvern
