#pragma once

#include "Core/Services/CoreService.h"
#include "Core/Services/Interfaces/IDataService.h"
#include "Data/Configuration/DataConfigNode.h"
#include "Data/Conflicts/DataConflictController.h"
#include "Data/Containers/DataContainerControllers.h"
#include "Data/Properties.h"
#include "Data/Saving/AutomaticSaveController.h"
#include "Data/Saving/DataSaveController.h"

#include <memory>
#include <string>
#include <vector>

namespace Halvern::Data {

// Starts the containers that the configuration lists, and hands everything else on to those who do it.
class DataService final : public AsyncCoreService<IDataService> {
public:
    using IDataService::GetProperty;
    using IDataService::GetTemporaryProperty;

    DataEvents& Events() override { return events; }

    std::string CurrentProfileKey() const override;
    std::string DefaultContainerKey() const override { return configuration->defaultDataContainerKey; }
    std::string DefaultLocalContainerKey() const override { return configuration->defaultLocalDataContainerKey; }
    std::string DefaultCloudContainerKey() const override { return configuration->defaultCloudDataContainerKey; }
    std::string InternalContainerKey() const override { return configuration->internalDataContainer.key; }

    std::shared_ptr<ISmartProperty> GetProperty(const std::string& key, std::shared_ptr<ISmartProperty> initial,
        const std::string& containerKey, const std::string& tag) override;
    std::shared_ptr<ISmartProperty> GetTemporaryProperty(
        const std::string& key, std::shared_ptr<ISmartProperty> initial) override;
    std::map<std::string, std::shared_ptr<ISmartProperty>> GetProperties(
        const std::string& containerKey) const override;
    bool ContainsPropertyKey(const std::string& key) const override { return properties.Find(key) != nullptr; }
    const Engine::Type* GetPropertyValueType(const std::string& key) const override;
    bool RemoveProperty(const std::string& key) override { return MayRemoveData({}) && properties.RemoveProperty(key); }
    void DeleteProperties(const std::vector<std::string>& keys, DataCallback callback, SaveUrgency urgency) override;
    void MoveProperties(
        const std::string& sourceContainerKey, const std::string& targetContainerKey, DataCallback callback) override;

    void SaveAll(DataCallback callback, SaveUrgency urgency) override;
    void Save(const std::string& containerKey, DataCallback callback, SaveUrgency urgency) override;
    void SaveProperty(const std::string& key, DataCallback callback, SaveUrgency urgency) override;
    void CanSave(const std::string& containerKey, DataCallback callback) override;

    bool HasContainer(const std::string& containerKey) const override;
    bool IsContainerInitialized(const std::string& containerKey) const override;
    bool IsContainerInitializing(const std::string& containerKey) const override;
    bool IsContainerAvailable(const std::string& containerKey) const override;
    bool IsDataFormatCorrect(const std::string& containerKey) const override;
    void InitializeDataContainer(const std::string& containerKey, DataCallback callback) override;
    void DeinitializeDataContainer(const std::string& containerKey, DataCallback callback) override;

    std::vector<Profile> GetProfiles() const override { return profiles; }
    void SwitchProfile(const std::string& profileKey) override;
    void GetProfileState(const std::string& profileKey, ProfileStateCallback callback,
        const std::optional<std::string>& containerKey) override;
    void GetProfilesStates(std::function<void(bool, const std::vector<ProfileState>&)> callback) override;
    void ClearProfileData(
        const std::string& profileKey, DataCallback callback, const std::optional<std::string>& containerKey) override;

    void Clear(const std::optional<std::string>& containerKey, DataCallback callback) override;
    void ClearAndReinitialize(const std::optional<std::string>& containerKey, DataCallback callback) override;

    bool IsResolvingConflict() const override { return dataConflictController.IsResolvingConflict(); }

    // None for a container that does not exist or has not started.
    IDataProvider* GetDataProvider(const std::string& dataContainerKey) const;
    // A window that is open keeps its length.
    void ChangeDataContainerConfiguration(
        const std::string& containerKey, const DataContainerConfigurationChange& change);

private:
    void Initialize(std::function<void(bool)> callback) override;
    void Deinitialize(std::function<void()> callback) override;

    void RegisterFormerTypeNames() const;
    void StartContainer(const DataContainerConfiguration& container, const std::string& profileIdentifier);
    void UpdateSavingModes();
    // All of them belong to this container, or, without a key, to none.
    void DeletePropertiesOf(const std::string& containerKey, const std::vector<std::shared_ptr<PropertyData>>& records,
        SaveUrgency urgency, const DataCallback& callback);
    // Warns when there is none.
    const Profile* FindProfile(const std::string& profileKey) const;
    void ReadCurrentProfileIdentifier();
    // None when the stored choice is no longer configured.
    const Profile* CurrentProfile() const;
    // Of one container, or of all; empty, after a warning, when there is none with this key.
    std::vector<DataContainerController*> ControllersOf(const std::optional<std::string>& containerKey) const;
    // Answers the callback and warns when the service does not run.
    bool IsRunning(const std::string& warning, const DataCallback& callback) const;
    // The same between the choice of another profile and the restart: the caller means the other one's data.
    bool MayRemoveData(const DataCallback& callback) const;

    DataEvents events;
    std::shared_ptr<DataConfigNode> configuration = std::make_shared<DataConfigNode>();
    Properties properties;
    DataContainerControllers controllers;
    DataConflictController dataConflictController{events};
    DataSaveController dataSaveController{properties, controllers, events};
    AutomaticSaveController automaticSaveController{properties, controllers, dataSaveController};
    std::vector<Profile> profiles;
    std::string currentProfileIdentifier; // Outlasts a clear, as the containers do that were started with it.
    bool savesWhenStopping = false;
    bool isLeavingProfile = false;
    Engine::Subscriptions subscriptions;
};

} // namespace Halvern::Data
