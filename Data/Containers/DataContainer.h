#pragma once

#include "Core/Services/Interfaces/IDataConflict.h"
#include "Core/Services/Interfaces/IDataService.h"
#include "Data/Configuration/DataContainerConfiguration.h"
#include "Data/Containers/IDataContainerFormatter.h"
#include "Data/Containers/IDataProvider.h"

#include <deque>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <utility>
#include <vector>

namespace Halvern::Data {

// The way between records and their place in the store: a provider, a formatter and a serializer, as a definition names
// them. Saves are written in the order in which they were begun, whatever thread they are serialised on.
class DataContainer final : public IReadonlyDataContainer {
public:
    // None, after an error is logged, when the definition names a type that does not exist.
    static std::unique_ptr<DataContainer> Create(const DataContainerDefinition& definition,
        const std::string& uniqueDataIdentifier, const std::string& profileIdentifier);
    // The same data at another provider.
    std::unique_ptr<DataContainer> CreateFor(std::shared_ptr<IDataProvider> otherProvider) const;
    // A look at a provider's data as the container of this key would read it. None after an error is logged.
    static std::unique_ptr<IReadonlyDataContainer> CreateAndSetupDataContainer(
        const std::string& dataContainerKey, std::shared_ptr<IDataProvider> provider);
    ~DataContainer() override;

    IDataProvider& Provider() const { return *provider; }
    // Asks the provider for what it answers by a callback, now or later. One that throws has failed. The first answer
    // counts.
    template<class Question, class... Arguments>
    void Ask(const DataCallback& callback, Question question, const Arguments&... arguments) const
    {
        const DataCallback answer = [callback, isWaiting = std::make_shared<bool>(true)](const auto& result) {
            if (std::exchange(*isWaiting, false))
                Answer(callback, result);
        };
        try {
            std::invoke(question, *provider, arguments..., answer);
        } catch (...) {
            answer(FailureOfProvider());
        }
    }
    bool IsAvailable() const { return Agrees(&IDataProvider::IsAvailable); }
    void Deinitialize();
    // Does the formatter write all properties of the container with each of them?
    bool WritesEverything() const { return writesEverything; }
    // Are its keys those that the other one uses for this profile?
    bool UsesKeysOf(const DataContainer& other, const std::string& profileIdentifier) const;

    bool IsInitialized() const override { return Agrees(&IDataProvider::IsInitialized); }
    void Initialize(DataCallback callback) override { Ask(callback, &IDataProvider::Initialize, true); }
    std::shared_ptr<ISmartProperty> FindStoredProperty(const std::string& key) override;

    // None, after an error is logged, when the provider or the formatter throws.
    std::optional<LoadedData> LoadAll();
    // Logs what could not be read and writes it to a file, unless one with the same content is there.
    void ReportDamages(const std::vector<LoadedData::Damage>& damages) const;

    enum class Scope { Everything, Selection }; // What the store has besides is deleted, or stays.
    enum class Thread { Calling, Worker };
    // The values are taken as they are now.
    void Save(const PropertyGroups& groups, Scope scope, Thread thread, DataCallback callback);
    // Writes what is under way before it returns.
    void FinishSaves();

private:
    struct PendingSave;

    DataContainer() = default;
    // One that throws says no.
    bool Agrees(bool (IDataProvider::*question)() const) const;
    // Inside a catch block: logs what was thrown.
    DataOperationResult FailureOfProvider() const;
    void Write(PendingSave& save);

    DataContainerDefinition definition;
    std::shared_ptr<IDataProvider> provider;
    std::shared_ptr<const IDataContainerFormatter> formatter;
    std::shared_ptr<const IDataSerializer> serializer;
    bool writesEverything = false;
    std::deque<std::shared_ptr<PendingSave>> pendingSaves;
};

} // namespace Halvern::Data
