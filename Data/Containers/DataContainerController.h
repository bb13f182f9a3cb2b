#pragma once

#include "Data/Containers/DataContainer.h"
#include "Data/Containers/IDataContainerController.h"
#include "Data/Properties.h"
#include "Data/StoreAnswers.h"

#include <memory>
#include <string>
#include <vector>

namespace Halvern::Data {

// Runs one configured container: loads it into the registry of properties, refuses to save what could not be read, and
// writes the properties that belong to it.
class DataContainerController final : public IDataContainerController {
public:
    DataContainerController(DataContainerConfiguration configuration, std::string profileIdentifier,
        std::vector<Profile> allProfiles, Properties& properties);

    const std::string& Key() const { return configuration.key; }
    std::string ToString() const { return Key(); }
    const DataContainerConfiguration& Configuration() const { return configuration; }
    void SetSavingMode(SavingMode mode) { configuration.savingMode = mode; }
    void SetSaveBatchingDuration(float seconds) { configuration.saveBatchingDuration = seconds; }
    // None until it was initialised.
    DataContainer* Container() const { return container.get(); }

    bool IsInitialized() const { return container && isLoaded && !isDataCorrupted && container->IsInitialized(); }
    bool IsInitializing() const { return isInitializing; }
    bool IsDataCorrupted() const { return isDataCorrupted; }
    // Did the configured provider give way to the default one?
    bool IsFallbackProvider() const { return isFallbackProvider; }

    void Initialize(DataCallback callback);
    // Writes what is under way first.
    void Deinitialize();
    // Whoever waits for the store gets a failure, and so does a save from then on. For the end of the service, after
    // the stop.
    void GiveUp()
    {
        isLoaded = false;
        answers.GiveUp();
    }

    void CanSave(DataCallback callback);
    void SaveAllProperties(SaveUrgency urgency, DataCallback callback);
    void SaveProperties(
        const std::vector<std::shared_ptr<PropertyData>>& records, SaveUrgency urgency, DataCallback callback);
    void SaveProperty(const std::string& propertyKey, DataCallback callback) override;
    void FinishSaves();

    // These ask the store also when the container was never started.
    void DeleteAllProperties(DataCallback callback);

    // A container that knows no profiles holds nothing of any.
    void IsProfileEmpty(
        const std::string& profileIdentifier, std::function<void(const DataOperationResult&, bool isEmpty)> callback);
    void ClearProfileData(const std::string& profileIdentifier, DataCallback callback);

    Engine::Event<DataContainer&> ContainerCreated; // Before it is initialised.
    Engine::Event<> InitializationSucceeded;
    Engine::Event<> InitializationFailed;
    Engine::Event<> DataFormatError;

private:
    std::shared_ptr<ISmartProperty> GetProperty(
        const std::string& key, std::shared_ptr<ISmartProperty> initial) override;
    bool HasProfiles() const;
    // False when it cannot be made as it is configured.
    bool EnsureContainer();
    void CreateContainer();
    void Load(const DataOperationResult& initialization, const DataCallback& callback);
    void LoadPrevious(std::size_t definitionsLeft, LoadedData current, DataCallback callback);
    bool HoldsAnotherProfile(const DataContainer& previous) const;
    void TakeOver(std::shared_ptr<DataContainer> previous, const PropertyGroups& groups);
    void MarkCorrupted(const std::string& reason);
    // The same for a start. Gives its answer.
    DataOperationResult FailToLoad();
    void SetProperties(const PropertyGroups& groups, const std::string* onlyKey = nullptr);
    void UpdatePropertyFormat(const PropertyDefinition& definition, PropertyData& record) const;
    void Reload(const std::string* onlyKey);
    // Answers the callback when saving is refused.
    bool MaySave(const DataCallback& callback) const;
    void Write(const char* operation, std::vector<std::shared_ptr<PropertyData>> records, DataContainer::Scope scope,
        SaveUrgency urgency, DataCallback callback);

    DataContainerConfiguration configuration;
    std::string profileIdentifier;
    std::vector<Profile> allProfiles;
    Properties& properties;
    std::shared_ptr<DataContainer> container;
    bool isInitializing = false;
    bool isLoaded = false; // Since it was last initialised: a save before would drop what is stored.
    bool isSettingProperties = false;
    bool isDataCorrupted = false; // For the rest of this object's life.
    bool isFallbackProvider = false;
    Engine::Subscriptions providerUpdates;
    StoreAnswers answers; // Of the store.
};

} // namespace Halvern::Data
