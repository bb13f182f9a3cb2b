#include "Data/Containers/DataContainerController.h"

#include "Core/Exceptions/Exceptions.h"
#include "Core/Logging/Log.h"
#include "Core/Serialization/ReflectionUtility.h"
#include "Data/Containers/ISmartPropertyConverter.h"

#include <algorithm>
#include <utility>

namespace Halvern::Data {
namespace {

// Set for as long as it lives, however that ends.
class ScopedFlag {
public:
    explicit ScopedFlag(bool& flag)
        : flag(flag)
    {
        flag = true;
    }
    ScopedFlag(const ScopedFlag&) = delete;
    ScopedFlag& operator=(const ScopedFlag&) = delete;
    ~ScopedFlag() { flag = false; }

private:
    bool& flag;
};

DataOperationResult CannotBeMade(const std::string& containerKey)
{
    return DataOperationResult::Failure(DataErrorCodes::InitializationFailed,
        "Data Container '" + containerKey + "' cannot be made as it is configured.");
}

std::string ListValues(const PropertyGroups& groups)
{
    std::string lines;
    for (const auto& [tag, stored] : groups) {
        for (const auto& [key, record] : stored)
            lines += Format("\n'{0}' : '{1}'", key, *record.property);
    }
    return lines;
}

} // namespace

DataContainerController::DataContainerController(DataContainerConfiguration configuration,
    std::string profileIdentifier, std::vector<Profile> allProfiles, Properties& properties)
    : configuration(std::move(configuration))
    , profileIdentifier(std::move(profileIdentifier))
    , allProfiles(std::move(allProfiles))
    , properties(properties)
{
}

bool DataContainerController::HasProfiles() const
{
    const DataContainerDefinition* definition = configuration.CurrentDataContainerDefinition();
    return definition && definition->enableProfileSupport;
}

bool DataContainerController::EnsureContainer()
{
    if (!container) {
        CreateContainer();
        if (container)
            ContainerCreated.Raise(*container);
    }
    return container != nullptr;
}

void DataContainerController::CreateContainer()
{
    const DataContainerDefinition* definition = configuration.CurrentDataContainerDefinition();
    if (!definition || definition->formatterTypeName.empty())
        return Log::Error(
            "Invalid formatter type. Check Data Config's Data Storing Config and Storing Config History of "
            "each provider.");
    container = DataContainer::Create(*definition, configuration.uniqueDataIdentifier, profileIdentifier);
    if (!container || container->IsAvailable())
        return;
    Log::ErrorFormat("Data provider '{0}' is unavailable. Data dataContainerKey '{1}' will use default data "
                     "dataContainerKey",
        definition->providerTypeName, Key());
    isFallbackProvider = true;
    container =
        DataContainer::Create({.providerTypeName = "Halvern.Data.KeystashDataProvider",
                                  .formatterTypeName = "Halvern.Data.StringContainerToDictionaryProviderFormatter"},
            configuration.uniqueDataIdentifier, profileIdentifier);
}

void DataContainerController::Initialize(DataCallback callback)
{
    if (isInitializing || IsInitialized())
        return Answer(callback,
            DataOperationResult::Failure(DataErrorCodes::CannotSaveData,
                "Data Container is already initialized or initialization is in progress."));
    Log::InfoFormat("Initialize Data Container Controller for Data Container '{0}'", Key());
    isInitializing = true;
    isLoaded = false;
    const auto end = [this, callback](const DataOperationResult& result) {
        Log::InfoFormat(
            "Data container controller '{0}' initialization {1}", Key(), result.isSuccess ? "succeeded" : "failed");
        (result.isSuccess ? InitializationSucceeded : InitializationFailed).Raise();
        Answer(callback, result);
    };
    if (!EnsureContainer()) {
        isInitializing = false;
        return end(CannotBeMade(Key()));
    }
    const auto load = [this, end](const DataOperationResult& initialization) {
        isInitializing = false;
        Load(initialization, end);
    };
    container->Ask(answers.Expect(load), &IDataProvider::Initialize, false);
}

void DataContainerController::Load(const DataOperationResult& initialization, const DataCallback& callback)
{
    const auto watch = [this, initialization, callback](const DataOperationResult& result) {
        if (!result.isSuccess)
            return callback(result);
        providerUpdates.Clear();
        container->Provider().DataUpdated.Subscribe(providerUpdates, [this] { Reload(nullptr); });
        container->Provider().PropertyDataUpdated.Subscribe(
            providerUpdates, [this](const std::string& key) { Reload(&key); });
        callback(initialization);
    };
    const auto end = [this, initialization, watch](const DataOperationResult& loading) {
        isLoaded = true;
        const DataOperationResult& result = loading.isSuccess ? initialization : loading;
        auto* hook = dynamic_cast<IDataContainerControllerPropertiesLoadedCallback*>(&container->Provider());
        if (hook && result.isSuccess)
            container->Ask(answers.Expect(watch),
                [&](IDataProvider&, const DataCallback& next) { hook->OnPropertiesLoaded(*this, next); });
        else
            watch(result);
    };
    std::optional<LoadedData> data = container->LoadAll();
    if (!data)
        return end(FailToLoad()); // Neither a save nor older data may replace what nobody has seen.
    if (!data->damages.empty() || data->groups.empty())
        return LoadPrevious(configuration.dataContainerDefinitionHistory.size(), std::move(*data), end);
    SetProperties(data->groups);
    end({});
}

// Looks for data that was stored as an older definition has it, the newest of them first.
void DataContainerController::LoadPrevious(std::size_t definitionsLeft, LoadedData current, DataCallback callback)
{
    if (definitionsLeft < 2) {
        if (current.damages.empty())
            return callback({});
        SetProperties(current.groups); // The stored texts that are whole.
        container->ReportDamages(current.damages);
        return callback(FailToLoad());
    }
    definitionsLeft--;
    const std::shared_ptr<DataContainer> previous =
        DataContainer::Create(configuration.dataContainerDefinitionHistory[definitionsLeft - 1],
            configuration.uniqueDataIdentifier, profileIdentifier);
    if (!previous || HoldsAnotherProfile(*previous))
        return LoadPrevious(definitionsLeft, std::move(current), std::move(callback));
    const auto load = [this, previous, definitionsLeft, current, callback](const DataOperationResult& result) {
        const auto data = result.isSuccess ? previous->LoadAll() : std::nullopt;
        if (!data || data->groups.empty() || !data->damages.empty())
            return LoadPrevious(definitionsLeft, current, callback);
        TakeOver(previous, data->groups);
        SetProperties(data->groups);
        callback({});
    };
    previous->Initialize(answers.Expect(load));
}

// Keys that knew no profiles are those of the default profile by now.
bool DataContainerController::HoldsAnotherProfile(const DataContainer& previous) const
{
    return HasProfiles() && std::ranges::any_of(allProfiles, [&](const Profile& profile) {
        return profile.uniqueIdentifier != profileIdentifier
            && previous.UsesKeysOf(*container, profile.uniqueIdentifier);
    });
}

void DataContainerController::TakeOver(std::shared_ptr<DataContainer> previous, const PropertyGroups& groups)
{
    container->Save(groups, DataContainer::Scope::Everything, DataContainer::Thread::Calling,
        answers.Expect([this, previous](const DataOperationResult& result) {
            // Otherwise a profile that was cleared, or a new one, would get the old data again.
            if (result.isSuccess && !previous->UsesKeysOf(*container, container->Provider().ProfileIdentifier()))
                previous->Ask({}, &IDataProvider::DeleteProfileData, previous->Provider().ProfileIdentifier());
        }));
}

void DataContainerController::MarkCorrupted(const std::string& reason)
{
    isDataCorrupted = true;
    properties.SetStored(Key(), {}, Properties::Others::Gone); // Nobody can take back what has left it.
    Log::Error(reason + " It will not be saved until it is cleared, on the testers' page \"Saved Data\".");
    DataFormatError.Raise();
}

DataOperationResult DataContainerController::FailToLoad()
{
    const std::string reason = "Unable to load data from container '" + Key() + "'. Marking container as corrupted.";
    MarkCorrupted(reason);
    return DataOperationResult::Failure(DataErrorCodes::InitializationFailed, reason);
}

void DataContainerController::SetProperties(const PropertyGroups& groups, const std::string* onlyKey)
{
    const ScopedFlag flag(isSettingProperties);
    if (!onlyKey)
        Log::Info([&] { return "SetProperties in container '" + Key() + "':" + ListValues(groups); });
    for (const auto& [tag, stored] : groups) {
        for (const auto& [key, property] : stored) {
            if (onlyKey && key != *onlyKey)
                continue;
            if (onlyKey)
                Log::InfoFormat("Set Property data '{0}' in Data Container '{1}'", key, Key());
            const auto record = std::make_shared<PropertyData>();
            static_cast<StoredProperty&>(*record) = property;
            record->key = key;
            record->loadingTag = tag;
            record->loadingDataContainerKey = Key();
            if (const DataContainerConfiguration* configured = properties.FindContainerOfProperty(key)) {
                if (configured->key != Key()) {
                    Log::InfoFormat(
                        "Changing dataContainerKey for Property '{0}' from '{1}' to '{2}' based on change in "
                        "config.",
                        key, Key(), configured->key);
                    record->requestDataContainerKey = configured->key;
                }
                UpdatePropertyFormat(*configured->FindProperty(key), *record);
            }
            properties.AddLoaded(record);
        }
    }
}

void DataContainerController::UpdatePropertyFormat(const PropertyDefinition& definition, PropertyData& record) const
{
    const auto& names = definition.converters;
    if (record.version >= names.size())
        return;
    StoredProperty updated{record.property, static_cast<std::uint32_t>(names.size())};
    try {
        for (std::size_t version = record.version; version < names.size(); version++) {
            const auto converter = Utility::ReflectionUtility::CreateInstance<ISmartPropertyConverter>(names[version]);
            if (converter)
                updated.property = converter->ConvertSmartProperty(updated.property);
            if (!converter || !updated.property)
                return Log::ErrorFormat("Unable to create converter '{0}'. Data of property '{1}' will not be updated",
                    names[version], record.key);
        }
        updated.Check();
    } catch (...) {
        return Log::ErrorFormat("Data of property '{0}' will not be updated: {1}", record.key, Exceptions::Current());
    }
    static_cast<StoredProperty&>(record) = std::move(updated);
}

void DataContainerController::Reload(const std::string* onlyKey)
{
    const auto data = container->LoadAll();
    if (!data)
        return; // The container goes on with what it has.
    if (data->damages.empty())
        return SetProperties(data->groups, onlyKey);
    container->ReportDamages(data->damages);
    const std::string what = onlyKey ? "data of property '" + *onlyKey + "'" : "data";
    MarkCorrupted("Unable to load " + what + " from container '" + Key() + (onlyKey ? "'" : "' on data update")
        + ". Marking container as corrupted.");
}

void DataContainerController::Deinitialize()
{
    if (isInitializing || !IsInitialized())
        return;
    FinishSaves();
    providerUpdates.Clear();
    container->Deinitialize();
}

bool DataContainerController::MaySave(const DataCallback& callback) const
{
    std::string refusal;
    if (isDataCorrupted)
        refusal = "Trying to save properties of data container '" + Key()
            + "'. Saving is not possible after data has been corrupted.";
    else if (!IsInitialized())
        refusal = "Trying to save data container '" + Key() + "' before it is initialized.";
    else if (isSettingProperties)
        refusal = "Trying to save properties of data container '" + Key()
            + "'. Saving is not possible while properties are being set up.";
    else
        return true;
    if (isDataCorrupted)
        Log::Error(refusal);
    else
        Log::Warning(refusal);
    Answer(callback, DataOperationResult::Failure(DataErrorCodes::CannotSaveData, refusal));
    return false;
}

void DataContainerController::CanSave(DataCallback callback)
{
    if (MaySave(callback))
        container->Ask(answers.Expect(std::move(callback)), &IDataProvider::CanSave);
}

void DataContainerController::Write(const char* operation, std::vector<std::shared_ptr<PropertyData>> records,
    DataContainer::Scope scope, SaveUrgency urgency, DataCallback callback)
{
    std::erase_if(records, [](const auto& record) { return record->deletes > 0; });
    PropertyGroups groups;
    for (const auto& record : records) {
        groups[record->Tag()][record->key] = *record;
        record->wasStored = true;
    }
    const bool usesWorker = configuration.serializeOnThread && urgency == SaveUrgency::Normal;
    container->Save(groups, scope, usesWorker ? DataContainer::Thread::Worker : DataContainer::Thread::Calling,
        answers.Expect([this, operation, records, scope, callback](const DataOperationResult& result) {
            if (result.isSuccess)
                properties.SetStored(Key(), records,
                    scope == DataContainer::Scope::Everything ? Properties::Others::Gone : Properties::Others::Stay);
            else if (result.errorCode == DataErrorCodes::SerializationError && container->WritesEverything())
                Log::ErrorFormat("StringSerializedDataContainer {0} failed to serialize data.", operation);
            Answer(callback, result);
        }));
}

void DataContainerController::SaveAllProperties(SaveUrgency urgency, DataCallback callback)
{
    if (!MaySave(callback))
        return;
    Log::InfoFormat("Saving data container '{0}'", Key());
    Write("SaveAll", properties.ToStoreIn(Key()), DataContainer::Scope::Everything, urgency, std::move(callback));
}

void DataContainerController::SaveProperties(
    const std::vector<std::shared_ptr<PropertyData>>& records, SaveUrgency urgency, DataCallback callback)
{
    const char* operation = records.size() == 1 ? "SaveProperty" : "SaveProperties";
    if (records.size() == 1)
        Log::InfoFormat("Saving property '{0}' in data container '{1}'", records.front()->key, Key());
    if (!MaySave(callback))
        return;
    if (!container->WritesEverything())
        return Write(operation, records, DataContainer::Scope::Selection, urgency, std::move(callback));
    auto all = properties.ToStoreIn(Key());
    std::erase_if(all,
        [&](const auto& record) { return !record->wasStored && std::ranges::find(records, record) == records.end(); });
    Write(operation, all, DataContainer::Scope::Everything, urgency, std::move(callback));
}

void DataContainerController::SaveProperty(const std::string& propertyKey, DataCallback callback)
{
    const auto record = properties.Find(propertyKey);
    if (!record)
        return Answer(callback, DataOperationResult::Failure(DataErrorCodes::PropertyNotFound));
    SaveProperties({record}, SaveUrgency::Immediate, [callback](const DataOperationResult& result) {
        if (!result.isSuccess)
            Log::ErrorFormat(
                "Failed to save property. Error: '{0}'. Error Details: '{1}'", result.errorCode, result.errorDetails);
        Answer(callback, result);
    });
}

std::shared_ptr<ISmartProperty> DataContainerController::GetProperty(
    const std::string& key, std::shared_ptr<ISmartProperty> initial)
{
    return properties.GetProperty(key, std::move(initial), Key(), {});
}

void DataContainerController::FinishSaves()
{
    if (container)
        container->FinishSaves();
}

void DataContainerController::DeleteAllProperties(DataCallback callback)
{
    if (isSettingProperties) {
        const std::string refusal = "Deleting properties is not possible while properties are being set up.";
        Log::Warning(refusal);
        return Answer(callback, DataOperationResult::Failure(DataErrorCodes::CannotSaveData, refusal));
    }
    if (!EnsureContainer())
        return Answer(callback, CannotBeMade(Key()));
    // Otherwise a save that is under way would bring the data back.
    FinishSaves();
    const auto records = properties.InContainer(Key());
    for (const auto& record : records)
        Properties::BeginDelete(*record);
    const auto end = [this, records, callback](const DataOperationResult& result) {
        if (result.isSuccess)
            properties.SetStored(Key(), {}, Properties::Others::Gone);
        for (const auto& record : records) {
            if (result.isSuccess)
                Log::InfoFormat("Remove property '{0}' of container '{1}'.", record->key, Key());
            properties.EndDelete(record, result.isSuccess);
        }
        Answer(callback, result);
    };
    container->Ask(answers.Expect(end), &IDataProvider::DeleteProfileData, container->Provider().ProfileIdentifier());
}

void DataContainerController::IsProfileEmpty(
    const std::string& profile, std::function<void(const DataOperationResult&, bool isEmpty)> callback)
{
    if (!HasProfiles()) {
        Log::InfoFormat("Is Profile Empty Profile support disabled for container '{0}'.", Key());
        return callback({}, true);
    }
    if (!EnsureContainer())
        return callback(CannotBeMade(Key()), true);
    const auto isEmpty = std::make_shared<bool>(true);
    const auto end = [callback, isEmpty](const DataOperationResult& result) { callback(result, *isEmpty); };
    container->Ask(answers.Expect(end), [&](IDataProvider& provider, const DataCallback& answer) {
        provider.IsProfileEmpty(profile, [answer, isEmpty](const DataOperationResult& result, bool found) {
            *isEmpty = found;
            answer(result);
        });
    });
}

void DataContainerController::ClearProfileData(const std::string& profile, DataCallback callback)
{
    if (!HasProfiles())
        return Answer(callback);
    if (!EnsureContainer())
        return Answer(callback, CannotBeMade(Key()));
    container->Ask(answers.Expect(std::move(callback)), &IDataProvider::DeleteProfileData, profile);
}

} // namespace Halvern::Data
