#pragma once

#include "Core/Services/ICoreService.h"
#include "Core/Services/Interfaces/DataEvents.h"
#include "Core/Services/Interfaces/DataOperationResult.h"
#include "Core/Trees/SmartProperty.h"

#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <type_traits>
#include <utility>
#include <vector>

namespace Halvern::Data {

// A separate set of saved data inside the same containers, as the configuration lists them:
//
//     "data": { "profiles": [ { "key": "Anna" }, { "key": "Ben", "uniqueIdentifier": "ben" } ] }
struct Profile {
    std::string key;
    std::string uniqueIdentifier; // Part of the stored keys.
};

struct ProfileState {
    std::string key;
    bool isEmpty = true;
};

enum class SaveUrgency {
    Normal,    // Joined with other requests and written beside the main thread, as the container is configured.
    Immediate, // Written when the call returns, together with everything that waits for the same container.
};

// Typed values that survive the end of the program, grouped in containers and kept apart by profiles.
//
//     auto volume = Core::Data()->GetProperty<float>("masterVolume", 1, Core::Data()->DefaultLocalContainerKey());
//     volume->SetValue(0.5f); // Written when the game pauses or quits.
//
// One that is kept in a field has to be fetched again after each restart, on Core::InitializationSucceeded: what the
// old one is given later is not saved.
//
// A container key may be left empty where a default is given. Main thread only.
class IDataService : public IAsyncCoreService {
public:
    virtual DataEvents& Events() = 0;

    // Valid once the service has started; empty for none.
    virtual std::string CurrentProfileKey() const = 0;
    virtual std::string DefaultContainerKey() const = 0;
    virtual std::string DefaultLocalContainerKey() const = 0;
    virtual std::string DefaultCloudContainerKey() const = 0;
    virtual std::string InternalContainerKey() const = 0;

    // The observable value of this key, made with the default at the first request. None, after an error is logged,
    // when the key holds another type. Plain values, texts and byte arrays are saved; any other T once it is described
    // and SmartProperty<T>::Describe was called for it. Neither key nor tag may hold a ";".
    template<class T>
    std::shared_ptr<SmartProperty<T>> GetProperty(const std::string& key, std::type_identity_t<T> defaultValue = {},
        const std::string& containerKey = {}, const std::string& tag = {})
    {
        auto initial = std::make_shared<SmartProperty<T>>(std::move(defaultValue));
        return std::dynamic_pointer_cast<SmartProperty<T>>(GetProperty(key, std::move(initial), containerKey, tag));
    }
    // The same for a type that is known at run time only: the property to keep if there is none yet.
    virtual std::shared_ptr<ISmartProperty> GetProperty(const std::string& key, std::shared_ptr<ISmartProperty> initial,
        const std::string& containerKey, const std::string& tag) = 0;
    // Never saved, unless the key is also requested in a container.
    template<class T>
    std::shared_ptr<SmartProperty<T>> GetTemporaryProperty(
        const std::string& key, std::type_identity_t<T> defaultValue = {})
    {
        auto initial = std::make_shared<SmartProperty<T>>(std::move(defaultValue));
        return std::dynamic_pointer_cast<SmartProperty<T>>(GetTemporaryProperty(key, std::move(initial)));
    }
    virtual std::shared_ptr<ISmartProperty> GetTemporaryProperty(
        const std::string& key, std::shared_ptr<ISmartProperty> initial) = 0;
    template<class T>
    void SetPropertyValue(const std::string& key, std::type_identity_t<T> value, const std::string& containerKey = {})
    {
        if (const auto property = GetProperty<T>(key, {}, containerKey))
            property->SetValue(std::move(value));
    }
    virtual std::map<std::string, std::shared_ptr<ISmartProperty>> GetProperties(
        const std::string& containerKey) const = 0;
    virtual bool ContainsPropertyKey(const std::string& key) const = 0;
    virtual const Engine::Type* GetPropertyValueType(const std::string& key) const = 0; // None for an unknown key.

    // Forgets the property; the stored value goes with the next save of its container. False when there was none.
    virtual bool RemoveProperty(const std::string& key) = 0;
    // Removes the properties and saves their containers. All stay when one is unknown. When a save fails, those of that
    // container stay, and of the containers after it.
    virtual void DeleteProperties(const std::vector<std::string>& keys, DataCallback callback = {},
        SaveUrgency urgency = SaveUrgency::Normal) = 0;
    void DeleteProperty(const std::string& key, DataCallback callback = {}, SaveUrgency urgency = SaveUrgency::Normal)
    {
        DeleteProperties({key}, std::move(callback), urgency);
    }
    // To a container that is written before the one they leave. Until that has succeeded, a value that is deleted there
    // may come back.
    virtual void MoveProperties(
        const std::string& sourceContainerKey, const std::string& targetContainerKey, DataCallback callback = {}) = 0;

    // Everything but the internal container.
    virtual void SaveAll(DataCallback callback = {}, SaveUrgency urgency = SaveUrgency::Normal) = 0;
    virtual void Save(
        const std::string& containerKey, DataCallback callback = {}, SaveUrgency urgency = SaveUrgency::Normal) = 0;
    virtual void SaveProperty(
        const std::string& key, DataCallback callback = {}, SaveUrgency urgency = SaveUrgency::Normal) = 0;
    virtual void CanSave(const std::string& containerKey, DataCallback callback) = 0;

    virtual bool HasContainer(const std::string& containerKey) const = 0; // Is it configured?
    virtual bool IsContainerInitialized(const std::string& containerKey) const = 0;
    virtual bool IsContainerInitializing(const std::string& containerKey) const = 0;
    // Does it store where it was configured to?
    virtual bool IsContainerAvailable(const std::string& containerKey) const = 0;
    virtual bool IsDataFormatCorrect(const std::string& containerKey) const = 0;
    virtual void InitializeDataContainer(const std::string& containerKey, DataCallback callback = {}) = 0;
    virtual void DeinitializeDataContainer(const std::string& containerKey, DataCallback callback = {}) = 0;

    virtual std::vector<Profile> GetProfiles() const = 0;
    // Saves as for a pause, and restarts the whole framework with the data of the other profile. Until
    // Core::InitializationSucceeded, all that is read and set belongs to the former one, and nothing can be removed.
    // The windows of loaded scenes go for good: UI/README.md tells how to keep them.
    virtual void SwitchProfile(const std::string& profileKey) = 0;
    // Without a container: of all of them together.
    using ProfileStateCallback = std::function<void(bool isSuccess, const ProfileState&)>;
    virtual void GetProfileState(const std::string& profileKey, ProfileStateCallback callback,
        const std::optional<std::string>& containerKey = {}) = 0;
    virtual void GetProfilesStates(std::function<void(bool isSuccess, const std::vector<ProfileState>&)> callback) = 0;
    // Stored data only: what is loaded stays, and the next save stores it again.
    virtual void ClearProfileData(const std::string& profileKey, DataCallback callback = {},
        const std::optional<std::string>& containerKey = {}) = 0;

    // Removes the properties and their stored data, of the current profile. Without a container: of all of them, and
    // the choice of the profile too.
    virtual void Clear(const std::optional<std::string>& containerKey, DataCallback callback = {}) = 0;
    void ClearAll(DataCallback callback = {}) { Clear({}, std::move(callback)); }
    // The same, then restarts the whole framework, also after a failure; answers when it runs again.
    virtual void ClearAndReinitialize(const std::optional<std::string>& containerKey, DataCallback callback = {}) = 0;
    void ClearAllAndReinitialize(DataCallback callback = {}) { ClearAndReinitialize({}, std::move(callback)); }

    virtual bool IsResolvingConflict() const = 0;
};

} // namespace Halvern::Data
