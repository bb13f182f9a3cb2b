#include "Data/Containers/DataContainer.h"

#include "Core/Configuration/Config.h"
#include "Core/Exceptions/Exceptions.h"
#include "Core/Files/FileUtility.h"
#include "Core/Logging/Log.h"
#include "Core/Serialization/ReflectionUtility.h"
#include "Core/Services/Core.h"
#include "Data/Configuration/DataConfigNode.h"
#include "Data/Serialization/BinaryFormat.h"
#include "Engine/Base/Background.h"
#include "Engine/Base/PlainLog.h"
#include "Engine/Objects/World.h"

#include <fmt/chrono.h>

#include <chrono>
#include <filesystem>
#include <optional>
#include <stdexcept>

namespace Halvern::Data {
namespace {

using Engine::World;
using Utility::ReflectionUtility;
using Utility::TargetDirectory;
namespace FileUtility = Utility::FileUtility;

constexpr const char* DumpFolder = "DataContainerDump";

// The file that holds exactly this text, if there is one.
std::string FindDump(const std::string& text)
{
    std::error_code error;
    const std::string folder = FileUtility::GetGlobalPathToFile(DumpFolder, TargetDirectory::PersistentDataPath);
    for (const auto& file : std::filesystem::directory_iterator(folder, error)) {
        if (FileUtility::ReadBinaryFile(file.path(), TargetDirectory::Global) == text)
            return file.path();
    }
    return {};
}

template<class T>
std::shared_ptr<T> CreateNamed(const std::string& typeName, const char* role)
{
    std::shared_ptr<T> created = ReflectionUtility::CreateInstance<T>(typeName);
    if (!created)
        Log::ErrorFormat(
            "Could not load {0} type '{1}'. Check configuration of Data Containers in Data Config to fix the issue.",
            role, typeName);
    return created;
}

std::shared_ptr<IDataContainerFormatter> CreateFormatter(const std::string& typeName)
{
    const Engine::Type* type = ReflectionUtility::GetTypeIncludingFormerNames(typeName);
    if (type && type->Is(Engine::TypeOf<IDataContainerFormatter>()) && type->CanCreate())
        return ReflectionUtility::CreateInstance<IDataContainerFormatter>(type);
    Log::Error(type ? "Invalid Formatter type '" + typeName + "'. Possible invalid config manipulation."
                    : "Invalid formatter type.");
    return nullptr;
}

// Is a copy of each value wholly its own? One that is not simple may share objects with the living ones, and with
// others.
bool CanBeCopied(const PropertyGroups& groups)
{
    return std::ranges::all_of(groups, [](const auto& group) {
        return std::ranges::all_of(group.second,
            [](const auto& entry) { return Halvern::Serialization::IsSimple(entry.second.property->ValueType()); });
    });
}

} // namespace

struct DataContainer::PendingSave {
    std::shared_ptr<const PropertyGroups> groups; // Copies; none when the outcome is ready from the start.
    Scope scope;
    DataCallback callback;

    struct Outcome {
        DataTexts texts;
        std::optional<std::string> error;
        bool isReady = false;
    };
    Outcome outcome;

    static Outcome Serialize(const PropertyGroups& groups, const IDataContainerFormatter& formatter,
        const IDataSerializer& serializer, const std::string& dataIdentifier)
    {
        Outcome outcome{.isReady = true};
        try {
            outcome.texts = formatter.Write(groups, serializer, dataIdentifier);
        } catch (...) {
            outcome.error = Exceptions::Current();
        }
        return outcome;
    }
};

std::unique_ptr<DataContainer> DataContainer::Create(const DataContainerDefinition& definition,
    const std::string& uniqueDataIdentifier, const std::string& profileIdentifier)
{
    std::unique_ptr<DataContainer> created;
    World::Guard(nullptr, ("a part of data container '" + uniqueDataIdentifier + "'").c_str(), [&] {
        std::unique_ptr<DataContainer> container(new DataContainer);
        container->definition = definition;
        container->formatter = CreateFormatter(definition.formatterTypeName);
        container->serializer = CreateNamed<IDataSerializer>(definition.dataSerializerTypeName, "data serializer");
        container->provider = CreateNamed<IDataProvider>(definition.providerTypeName, "provider");
        if (!container->formatter || !container->serializer || !container->provider)
            return;
        container->writesEverything = container->formatter->WritesEverything();
        container->provider->Setup(uniqueDataIdentifier, definition.enableProfileSupport ? profileIdentifier : "",
            container->serializer->SerializationFormat());
        created = std::move(container);
    });
    return created;
}

std::unique_ptr<DataContainer> DataContainer::CreateFor(std::shared_ptr<IDataProvider> otherProvider) const
{
    std::unique_ptr<DataContainer> container(new DataContainer);
    container->definition = definition;
    container->formatter = formatter;
    container->serializer = serializer;
    container->writesEverything = writesEverything;
    container->provider = std::move(otherProvider);
    return container;
}

std::unique_ptr<IReadonlyDataContainer> DataContainer::CreateAndSetupDataContainer(
    const std::string& dataContainerKey, std::shared_ptr<IDataProvider> provider)
{
    const auto all = Core::Config().GetConfigNode<DataConfigNode>()->GetAllDataContainers();
    const auto found = std::ranges::find(all, dataContainerKey, &DataContainerConfiguration::key);
    if (found == all.end()) {
        Log::ErrorFormat("Data Container Config with key '{0}' not found.", dataContainerKey);
        return nullptr;
    }
    const DataContainerDefinition* definition = found->CurrentDataContainerDefinition();
    if (const auto configured = definition ? Create(*definition, found->uniqueDataIdentifier, "") : nullptr)
        return configured->CreateFor(std::move(provider));
    Log::Error("Could not create data container from provided config.");
    return nullptr;
}

DataContainer::~DataContainer() = default;

bool DataContainer::UsesKeysOf(const DataContainer& other, const std::string& profileIdentifier) const
{
    return definition.providerTypeName == other.definition.providerTypeName
        && provider->ProfileIdentifier() == profileIdentifier;
}

bool DataContainer::Agrees(bool (IDataProvider::*question)() const) const
{
    bool agrees = false;
    World::Guard(nullptr, definition.providerTypeName.c_str(), [&] { agrees = std::invoke(question, *provider); });
    return agrees;
}

DataOperationResult DataContainer::FailureOfProvider() const
{
    Engine::PlainLog::CurrentException(definition.providerTypeName);
    return DataOperationResult::Failure(DataErrorCodes::CannotSaveData, Exceptions::Current());
}

void DataContainer::Deinitialize()
{
    World::Guard(nullptr, definition.providerTypeName.c_str(), [this] { provider->Deinitialize(); });
}

std::shared_ptr<ISmartProperty> DataContainer::FindStoredProperty(const std::string& key)
{
    const auto data = LoadAll();
    if (!data)
        return nullptr;
    ReportDamages(data->damages);
    for (const auto& [tag, properties] : data->groups) {
        if (const auto found = properties.find(key); found != properties.end())
            return found->second.property;
    }
    return nullptr;
}

std::optional<LoadedData> DataContainer::LoadAll()
{
    std::optional<LoadedData> data;
    World::Guard(nullptr, "the provider or formatter of stored data", [&] {
        DataTexts texts = provider->LoadAll();
        for (auto entry = texts.begin(); definition.ignoreEmptyPropertiesWhenLoading && entry != texts.end();)
            entry = entry->second.empty() ? texts.erase(entry) : std::next(entry);
        data = formatter->Read(texts, *serializer, provider->DataIdentifier());
    });
    return data;
}

void DataContainer::ReportDamages(const std::vector<LoadedData::Damage>& damages) const
{
    if (damages.empty())
        return;
    std::string all;
    for (const LoadedData::Damage& damage : damages) {
        Log::Error(damage.error);
        all += (all.empty() ? "" : "\n") + damage.text;
    }
    try {
        if (const std::string known = FindDump(all); !known.empty())
            return Log::ErrorFormat("The invalid data is the same as in the dump at '{0}'", known);
        const std::time_t now = std::chrono::system_clock::to_time_t(std::chrono::system_clock::now());
        const std::string name =
            fmt::format("{}/{}_{:%Y-%m-%dT%H:%M:%S}", DumpFolder, formatter->ContainerName(), fmt::localtime(now));
        std::string file = name + ".txt";
        for (int number = 2; FileUtility::FileExists(file, TargetDirectory::PersistentDataPath); number++)
            file = fmt::format("{}_{}.txt", name, number); // Another container was damaged too.
        if (!FileUtility::WriteTextFile(file, all, TargetDirectory::PersistentDataPath))
            throw std::runtime_error("The file '" + file + "' cannot be written.");
        Log::ErrorFormat("Saved invalid data dump at '{0}'",
            FileUtility::GetGlobalPathToFile(file, TargetDirectory::PersistentDataPath));
    } catch (...) {
        Log::ErrorFormat("Unable to save data dump. Exception:\n{0}", Exceptions::Current());
    }
}

void DataContainer::Save(const PropertyGroups& groups, Scope scope, Thread thread, DataCallback callback)
{
    const auto save = std::make_shared<PendingSave>();
    save->scope = scope;
    save->callback = std::move(callback);
    if (thread == Thread::Calling || !CanBeCopied(groups)) {
        save->outcome = PendingSave::Serialize(groups, *formatter, *serializer, provider->DataIdentifier());
    } else {
        PropertyGroups copies;
        for (const auto& [tag, properties] : groups) {
            for (const auto& [key, property] : properties)
                copies[tag][key] = property.Copy();
        }
        save->groups = std::make_shared<PropertyGroups>(std::move(copies));
    }
    pendingSaves.push_back(save);
    if (thread == Thread::Calling)
        return FinishSaves();
    // Into a place of its own: the save may have been finished on the main thread meanwhile.
    const auto outcome = std::make_shared<PendingSave::Outcome>();
    Engine::Background::Run(
        [groups = save->groups, outcome, formatter = formatter, serializer = serializer,
            identifier = provider->DataIdentifier()] {
            if (groups)
                *outcome = PendingSave::Serialize(*groups, *formatter, *serializer, identifier);
        },
        [this, outcome, waiting = std::weak_ptr(save)] {
            const auto save = waiting.lock();
            if (!save)
                return;
            if (save->groups)
                save->outcome = std::move(*outcome);
            while (!pendingSaves.empty() && pendingSaves.front()->outcome.isReady) {
                const auto next = pendingSaves.front();
                pendingSaves.pop_front();
                Write(*next);
            }
        });
}

void DataContainer::FinishSaves()
{
    while (!pendingSaves.empty()) {
        const auto save = pendingSaves.front();
        pendingSaves.pop_front();
        if (!save->outcome.isReady)
            save->outcome = PendingSave::Serialize(*save->groups, *formatter, *serializer, provider->DataIdentifier());
        Write(*save);
    }
}

void DataContainer::Write(PendingSave& save)
{
    if (save.outcome.error)
        Answer(save.callback, DataOperationResult::Failure(DataErrorCodes::SerializationError, *save.outcome.error));
    else
        Ask(save.callback, save.scope == Scope::Everything ? &IDataProvider::SaveAll : &IDataProvider::SaveSelected,
            save.outcome.texts);
}

} // namespace Halvern::Data
