/*
 * Runs the saved data of the game: it builds one controller for each configured container, keeps
 * the properties that live in them and passes saves, deletions and moves on to the save
 * controller. Starting goes from the configuration through the internal container, which holds the
 * chosen profile, to the others, and the events of each controller are raised again under its
 * container key. Requests to save or delete pass guards first, which answer the callback
 * themselves when they refuse. Stopping asks for the last saves, cuts the event links and only
 * then shuts the controllers down.
 */
#include "Data/DataService.h"

#include "Core/Configuration/Config.h"
#include "Core/Logging/Log.h"
#include "Core/Serialization/ReflectionUtility.h"
#include "Core/Services/Core.h"
#include "Core/Services/Interfaces/ILoggerConfiguratorService.h"
#include "Core/Services/Interfaces/IStagehandHostService.h"
#include "Core/Services/ServiceMarks.h"
#include "Data/Saving/CombinedResult.h"
#include "Data/Sequentially.h"

#include <algorithm>
#include <set>

namespace Halvern::Data {
namespace {

constexpr const char* ServiceName = "DataService";

// Without those that would overwrite the data of another one.
std::vector<DataContainerConfiguration> WithoutDoubles(std::vector<DataContainerConfiguration> containers)
{
    std::set<std::string> keys;
    std::set<std::string> identifiers;
    // The first of two clashing containers stays. The lambda holds both sets by reference, because
    // the algorithm may copy the predicate and each copy must see the same entries.
    std::erase_if(containers, [&](const DataContainerConfiguration& container) {
        // A key is looked up first and stored only on acceptance, so a refused container reserves
        // nothing. With key and identifier pairs A/x, A/y, B/y, the second fails on its key before
        // y is inserted, and the third is therefore kept.
        if (!keys.contains(container.key) && identifiers.insert(container.uniqueDataIdentifier).second) {
            keys.insert(container.key);
            return false;
        }
        Log::ErrorFormat("Data Container '{0}' is left out: another one has its key or its data identifier '{1}'.",
            container.key, container.uniqueDataIdentifier);
        return true;
    });
    return containers;
}

} // namespace

// Reports success without waiting for the containers. How each of them fares is told by the
// container events, so a container that fails does not make the service fail.
void DataService::Initialize(std::function<void(bool)> callback)
{
    configuration = Core::Config().GetConfigNode<DataConfigNode>();
    configuration->UpdatedExternally.Subscribe(subscriptions, [this] { UpdateSavingModes(); });
    // Has to come before the containers start, so that the old names are known by the time they
    // load their data.
    RegisterFormerTypeNames();
    properties.PropertyCreated.Subscribe(
        subscriptions, [this](const PropertyData& record) { events.PropertyCreated.Raise(record.key); });
    // One removal raises two events, first PropertyRemoved and then PropertyDeleted, so a listener
    // to both hears of it twice.
    properties.PropertyRemoved.Subscribe(subscriptions, [this](const PropertyData& record) {
        events.PropertyRemoved.Raise(record.key);
        events.PropertyDeleted.Raise(record.key);
    });
    profiles = configuration->profiles;
    // Gives the conflict controller and the containers at least one profile to work with when none
    // is configured.
    if (profiles.empty())
        profiles = {{"DefaultProfile", ""}};
    // The key is passed as a function because the choice of profile is read only after the
    // internal container has started, further down.
    dataConflictController.Initialize(profiles, [this] { return CurrentProfileKey(); });

    const auto containers = WithoutDoubles(configuration->GetAllDataContainers());
    // Works on the filtered list, and before the first StartContainer, since each controller is
    // handed these properties.
    properties.Initialize(containers);
    // The internal one first: it knows the profile of the others.
    auto container = containers.begin();
    // Relies on GetAllDataContainers listing the internal container first. As the first entry it
    // cannot be dropped as a double, so the iterator points at it here.
    if (!InternalContainerKey().empty()) {
        StartContainer(*container++, "");
        ReadCurrentProfileIdentifier();
    }
    // Continues after the internal container, or from the beginning when there is none. If the
    // stored profile is no longer configured, its identifier is not used.
    for (; container != containers.end(); ++container)
        StartContainer(*container, CurrentProfile() ? currentProfileIdentifier : "");
    dataSaveController.Initialize(InternalContainerKey(), configuration->saveRequestBatcherTypeName);
    automaticSaveController.Initialize();
    callback(true);
}

void DataService::RegisterFormerTypeNames() const
{
    using Utility::ReflectionUtility;
    // The listed type name may itself be a former one, since it is resolved first and the new
    // alias is tied to the current name. If B is already known as a former name of C, an entry
    // that gives A as a former name of B makes A an alias of C. Entries that build on each other
    // must therefore stand in that order.
    for (const FormerTypeNameDefinition& definition : configuration->formerTypeNameDefinitions) {
        if (const Engine::Type* type = ReflectionUtility::GetTypeIncludingFormerNames(definition.typeName))
            ReflectionUtility::AddFormerTypeName(type->QualifiedName(), definition.formerTypeName);
        else
            Log::WarningFormat("Data Service unable to load type '{0}' from former type name definition. Check '{1}'.",
                definition.typeName, "DataConfigNode");
    }
}

void DataService::StartContainer(const DataContainerConfiguration& container, const std::string& profileIdentifier)
{
    // Held by unique_ptr, so the reference taken below and the pointers handed out elsewhere stay
    // valid when the vector grows.
    controllers.push_back(
        std::make_unique<DataContainerController>(container, profileIdentifier, profiles, properties));
    DataContainerController& controller = *controllers.back();
    // The subscriptions outlive this call, so the key is copied, while the target event is a
    // member of the service and can be held by reference.
    const auto relay = [&](Engine::Event<>& from, DataEvents::KeyEvent& to) {
        from.Subscribe(subscriptions, [&to, key = container.key] { to.Raise(key); });
    };
    relay(controller.InitializationSucceeded, events.ContainerInitializationSucceeded);
    relay(controller.InitializationFailed, events.ContainerInitializationFailed);
    relay(controller.DataFormatError, events.DataFormatError);
    // The place is read after the push, so it counts from one: the first container started gets 1,
    // the second 2.
    controller.ContainerCreated.Subscribe(
        subscriptions, [this, container, place = controllers.size()](DataContainer& created) {
            dataConflictController.Watch(container, place, created);
        });
    // Comes last so that no event of the start is missed by the subscriptions above. A container
    // without this flag waits for InitializeDataContainer.
    if (container.initializeAutomatically) {
        events.WillInitializeContainer.Raise(container.key);
        controller.Initialize({});
    }
}

// Takes over only the saving mode from an updated configuration. Containers that have no
// controller are passed over, so one that is newly listed does not start here.
void DataService::UpdateSavingModes()
{
    for (const DataContainerConfiguration& container : configuration->GetAllDataContainers()) {
        if (DataContainerController* controller = FindController(controllers, container.key))
            controller->SetSavingMode(container.savingMode);
    }
}

void DataService::Deinitialize(std::function<void()> callback)
{
    if (savesWhenStopping)
        automaticSaveController.SaveNow();
    // Goes through the IsRunning guard like a call from outside, so it needs the service to count
    // as initialized still.
    if (configuration->saveAllDataOnDeinitialization)
        SaveAll({}, SaveUrgency::Normal);
    // From here on, property and container events no longer reach the listeners of the service,
    // nor do configuration updates change the saving modes. The last saves have been requested
    // above, before FinishSaves.
    subscriptions.Clear();
    dataConflictController.Deinitialize();
    automaticSaveController.Deinitialize();
    dataSaveController.FinishSaves();
    // Every controller is told to deinitialize before the first one is given up.
    for (const auto& controller : controllers)
        controller->Deinitialize();
    // A store may still answer, but nobody can wait for it: it may also stay silent.
    for (const auto& controller : controllers)
        controller->GiveUp();
    callback();
}

// On false the callback has already been answered, so the caller must simply return; answering
// again would call it twice. Callers move their callback only after a true result, which leaves it
// intact for the refusal.
bool DataService::IsRunning(const std::string& warning, const DataCallback& callback) const
{
    if (IsInitialized())
        return true;
    Log::Warning(warning);
    // This code is used for every refused request, including deletions and CanSave.
    Answer(callback, DataOperationResult::Failure(DataErrorCodes::CannotSaveData));
    return false;
}

bool DataService::MayRemoveData(const DataCallback& callback) const
{
    // Saves do not ask this guard; it holds back only removals and clears.
    if (!isLeavingProfile)
        return true;
    const std::string refusal = Format(
        "'{0}' still holds the data of the former profile. Remove some when Core has started anew.", ServiceName);
    Log::Warning(refusal);
    Answer(callback, DataOperationResult::Failure(DataErrorCodes::InvalidOperation, refusal));
    return false;
}

std::shared_ptr<ISmartProperty> DataService::GetProperty(const std::string& key,
    std::shared_ptr<ISmartProperty> initial, const std::string& containerKey, const std::string& tag)
{
    // An empty container key stands for the default container.
    return properties.GetProperty(
        key, std::move(initial), containerKey.empty() ? DefaultContainerKey() : containerKey, tag);
}

std::shared_ptr<ISmartProperty> DataService::GetTemporaryProperty(
    const std::string& key, std::shared_ptr<ISmartProperty> initial)
{
    return properties.GetTemporaryProperty(key, std::move(initial));
}

std::map<std::string, std::shared_ptr<ISmartProperty>> DataService::GetProperties(const std::string& containerKey) const
{
    // The map is a snapshot, but it shares the property objects with the service, so a change to
    // one of them is a change to the live property.
    std::map<std::string, std::shared_ptr<ISmartProperty>> found;
    for (const auto& record : properties.InContainer(containerKey))
        found[record->key] = record->property;
    return found;
}

const Engine::Type* DataService::GetPropertyValueType(const std::string& key) const
{
    const auto record = properties.Find(key);
    // An unknown key gives null, so callers must check before they use the type.
    return record ? &record->property->ValueType() : nullptr;
}

// Checks all keys before it touches any property, then deletes container by container, because
// each container is saved on its own.
void DataService::DeleteProperties(const std::vector<std::string>& keys, DataCallback callback, SaveUrgency urgency)
{
    const std::string what = keys.size() == 1 ? "property '" + keys.front() + "'" : "properties";
    if (!IsRunning(Format("Cannot delete {0} until '{1}' is initialized.", what, ServiceName), callback)
        || !MayRemoveData(callback))
        return;
    std::vector<std::shared_ptr<PropertyData>> records;
    std::vector<std::string> containerKeys; // In order of first appearance; an empty one for temporary properties.
    for (const std::string& key : keys) {
        const auto record = properties.Find(key);
        // A key that is listed twice is refused like an unknown one. For the keys a, a the second
        // finds its record already collected, and the call fails with nothing deleted.
        if (!record || std::ranges::find(records, record) != records.end()) {
            Log::Warning(keys.size() == 1
                    ? "Unable to remove property '" + key + "'.Property does not exist."
                    : "Unable to remove all properties. Trying to remove properties that do not exist.");
            return Answer(callback, DataOperationResult::Failure(DataErrorCodes::PropertyNotFound));
        }
        records.push_back(record);
        const std::string& containerKey = record->CurrentDataContainerKey();
        // With a and c in container X and b in Y, the keys a, b, c give the list X, Y, so X is
        // saved once for both of its properties.
        if (std::ranges::find(containerKeys, containerKey) == containerKeys.end())
            containerKeys.push_back(containerKey);
    }
    RunSequentially<std::string>(
        containerKeys,
        [this, records, urgency](const std::string& containerKey, const DataCallback& next) {
            // Picks the records of this container out of a copy, because the full list is needed
            // again for the next one.
            auto own = records;
            std::erase_if(own, [&](const auto& record) { return record->CurrentDataContainerKey() != containerKey; });
            DeletePropertiesOf(containerKey, own, urgency, next);
        },
        callback);
}

// Deletes in two phases: the records are marked, the container is saved, and the outcome of that
// save decides in EndDelete whether the deletion stands.
void DataService::DeletePropertiesOf(const std::string& containerKey,
    const std::vector<std::shared_ptr<PropertyData>>& records, SaveUrgency urgency, const DataCallback& callback)
{
    std::ranges::for_each(records, [](const auto& record) { Properties::BeginDelete(*record); });
    // Captures by value, since the save may answer after this method has returned.
    const auto end = [this, containerKey, records, callback](const DataOperationResult& result) {
        for (const auto& record : records)
            properties.EndDelete(record, result.isSuccess);
        if (!result.isSuccess)
            dataSaveController.SaveContainer(containerKey, SaveUrgency::Immediate, {}); // With them again.
        // The caller gets the result of the first save; how the repair save ends is not reported
        // to it.
        Answer(callback, result);
    };
    // Temporary properties have no container to save, so their deletion is completed at once.
    if (containerKey.empty())
        end({});
    else
        dataSaveController.SaveContainer(containerKey, urgency, end);
}

void DataService::MoveProperties(
    const std::string& sourceContainerKey, const std::string& targetContainerKey, DataCallback callback)
{
    if (DataContainerController* source = FindController(controllers, sourceContainerKey))
        source->FinishSaves(); // Later, they would take back what has arrived elsewhere.
    if (!properties.MoveProperties(sourceContainerKey, targetContainerKey)) {
        Log::ErrorFormat("Unknown Data Container '{0}'", targetContainerKey);
        return Answer(callback, DataOperationResult::Failure(DataErrorCodes::ContainerNotFound));
    }
    // Only the target is saved here. The source is not, so its stored data may still contain what
    // has moved, which Clear takes into account.
    dataSaveController.SaveContainer(targetContainerKey, SaveUrgency::Normal, std::move(callback));
}

void DataService::SaveAll(DataCallback callback, SaveUrgency urgency)
{
    if (IsRunning(Format("Cannot save all data until '{0}' is initialized.", ServiceName), callback))
        dataSaveController.SaveAll(urgency, std::move(callback));
}

void DataService::Save(const std::string& containerKey, DataCallback callback, SaveUrgency urgency)
{
    if (IsRunning(Format("Cannot save data container '{0}' until '{1}' is initialized.", containerKey, ServiceName),
            callback))
        dataSaveController.SaveContainer(containerKey, urgency, std::move(callback));
}

void DataService::SaveProperty(const std::string& key, DataCallback callback, SaveUrgency urgency)
{
    if (IsRunning(Format("Cannot save property '{0}' until '{1}' is initialized.", key, ServiceName), callback))
        dataSaveController.SaveProperty(key, urgency, std::move(callback));
}

void DataService::CanSave(const std::string& containerKey, DataCallback callback)
{
    if (!IsRunning(
            Format("Cannot save data of data container '{0}' until all data containers are initialized", containerKey),
            callback))
        return;
    if (DataContainerController* controller = FindController(controllers, containerKey))
        controller->CanSave(std::move(callback));
    else
        Answer(callback, DataOperationResult::Failure(DataErrorCodes::ContainerNotFound));
}

IDataProvider* DataService::GetDataProvider(const std::string& dataContainerKey) const
{
    const DataContainerController* controller = FindController(controllers, dataContainerKey);
    // The container may be missing although its controller exists, hence the second check. The
    // caller gets a plain pointer and does not own the provider.
    return controller && controller->Container() ? &controller->Container()->Provider() : nullptr;
}

void DataService::ChangeDataContainerConfiguration(
    const std::string& containerKey, const DataContainerConfigurationChange& change)
{
    Log::InfoFormat("Save Request Batcher change configuration of '{0}'", containerKey);
    // Applies the batching duration to the running controller only; the stored configuration is
    // left as it is.
    if (DataContainerController* controller = FindController(controllers, containerKey))
        controller->SetSaveBatchingDuration(change.saveBatchingDuration);
    else
        Log::ErrorFormat("Unknown Data Container '{0}'", containerKey);
}

bool DataService::HasContainer(const std::string& containerKey) const
{
    // Asks the properties, not the controllers: they receive the whole list before the first
    // controller is created.
    return properties.FindContainer(containerKey) != nullptr;
}

bool DataService::IsContainerInitialized(const std::string& containerKey) const
{
    const DataContainerController* controller = FindController(controllers, containerKey);
    return controller && controller->IsInitialized();
}

bool DataService::IsContainerInitializing(const std::string& containerKey) const
{
    const DataContainerController* controller = FindController(controllers, containerKey);
    return controller && controller->IsInitializing();
}

bool DataService::IsContainerAvailable(const std::string& containerKey) const
{
    const DataContainerController* controller = FindController(controllers, containerKey);
    return controller && !controller->IsFallbackProvider();
}

bool DataService::IsDataFormatCorrect(const std::string& containerKey) const
{
    const DataContainerController* controller = FindController(controllers, containerKey);
    // An unknown container counts as correct, unlike in the queries above, where it gives false. A
    // true result is therefore no proof that the container exists.
    return !controller || !controller->IsDataCorrupted();
}

void DataService::InitializeDataContainer(const std::string& containerKey, DataCallback callback)
{
    DataContainerController* controller = FindController(controllers, containerKey);
    // Serves both as the flag for a refusal and as its text in the log and the result. An unknown
    // container is handled separately below, with its own error code.
    std::string refusal;
    if (!IsInitialized())
        refusal = "Cannot initialize data container '" + containerKey + "'. Data module is not yet initialized.";
    else if (controller && controller->IsInitializing())
        refusal = "Cannot initialize data container '" + containerKey + "' while it's being initialized.";
    if (!refusal.empty()) {
        Log::Warning(refusal);
        return Answer(callback, DataOperationResult::Failure(DataErrorCodes::InitializationFailed, refusal));
    }
    if (!controller) {
        Log::WarningFormat("Cannot initialize data container '{0}'. Container with this key not found.", containerKey);
        return Answer(callback, DataOperationResult::Failure(DataErrorCodes::ContainerNotFound));
    }
    events.WillInitializeContainer.Raise(containerKey);
    controller->Initialize(std::move(callback));
}

void DataService::DeinitializeDataContainer(const std::string& containerKey, DataCallback callback)
{
    DataContainerController* controller = FindController(controllers, containerKey);
    // The order of the checks matters: the controller is used only after the branch for a missing
    // one. Here an unknown container answers InvalidOperation, where InitializeDataContainer
    // answers ContainerNotFound.
    std::string refusal;
    if (!IsInitialized())
        refusal = "Cannot deinitialize data container '" + containerKey + "'. Data module is not initialized.";
    else if (!controller)
        refusal = "Cannot deinitialize data container '" + containerKey + "'. Container with this key not found.";
    else if (controller->IsInitializing())
        refusal = "Cannot deinitialize data container '" + containerKey + "' while it's being initialized.";
    if (!refusal.empty()) {
        Log::Warning(refusal);
        return Answer(callback, DataOperationResult::Failure(DataErrorCodes::InvalidOperation, refusal));
    }
    controller->Deinitialize();
    Answer(callback);
}

// Clears one container, or all of them without a key. Both refusals come before anything is
// changed.
void DataService::Clear(const std::optional<std::string>& containerKey, DataCallback callback)
{
    if (!MayRemoveData(callback))
        return;
    if (!configuration->allowClear) {
        const std::string refusal =
            Format("'{0}' clearing properties is disabled in '{1}'. Check remote config to change this.", ServiceName,
                "DataConfigNode");
        Log::Warning(refusal);
        return Answer(callback, DataOperationResult::Failure(DataErrorCodes::InvalidOperation, refusal));
    }
    if (containerKey) {
        if (DataContainerController* controller = FindController(controllers, *containerKey)) {
            // Deletes at once if no property was moved to or from the container. Corrupted data
            // skips the save as well, even after a move.
            if (controller->IsDataCorrupted() || !properties.WasPropertyMovedToOrFromContainer(*containerKey))
                return controller->DeleteAllProperties(std::move(callback));
            // What has left it may be stored nowhere else yet, and what has come to it still stands elsewhere.
            return dataSaveController.SaveContainer(
                *containerKey, SaveUrgency::Immediate, [controller, callback](const DataOperationResult& result) {
                    // If the save fails, nothing is deleted and the caller gets the error of the
                    // save.
                    if (result.isSuccess)
                        controller->DeleteAllProperties(callback);
                    else
                        Answer(callback, result);
                });
        }
        const std::string refusal =
            Format("'{0}' clear failed. Data Container '{1}' not found.", ServiceName, *containerKey);
        Log::Warning(refusal);
        return Answer(callback, DataOperationResult::Failure(DataErrorCodes::ContainerNotFound, refusal));
    }
    if (controllers.empty())
        return Answer(callback, DataOperationResult::Failure(DataErrorCodes::ContainerNotFound));
    // Expects one answer per controller: with three containers, three calls of Add. The callbacks
    // share ownership, so the object lives until the last of them is gone.
    const auto all = std::make_shared<CombinedResult>(
        static_cast<int>(controllers.size()), "Failed to delete properties containers:\n", std::move(callback));
    // No save comes first here, because the containers on both sides of a move are cleared.
    for (const auto& controller : controllers)
        controller->DeleteAllProperties([all, key = controller->Key()](const DataOperationResult& result) {
            if (!result.isSuccess)
                Log::ErrorFormat("Failed to delete properties in '{0}'", key);
            all->Add(
                result, "Container '" + key + "' failed to delete properties with error " + result.errorDetails + "\n");
        });
}

void DataService::ClearAndReinitialize(const std::optional<std::string>& containerKey, DataCallback callback)
{
    // The restart follows in any case, even when Clear has refused. The lambda does not capture
    // the service, which is itself shut down by the restart, and the caller gets the result of the
    // clear, not that of the new start.
    Clear(containerKey, [callback](const DataOperationResult& result) {
        Core::Deinitialize();
        Core::Initialize([callback, result](bool) { Answer(callback, result); });
    });
}

void DescribeDataService(Engine::Types& types)
{
    // The former name lets references to the old type name still find this service. The logger
    // configurator is named only for the order of starting, while the host service is declared as
    // required.
    types.Add<DataService>("Halvern.Data.DataService")
        .Base<IDataService>()
        .FormerlyKnownAs("Halvern.Data.Data")
        .With(RequiredServices<Vantor::IStagehandHostService>())
        .With(InitializeAfterServices<Logging::ILoggerConfiguratorService>());
}

} // namespace Halvern::Data
