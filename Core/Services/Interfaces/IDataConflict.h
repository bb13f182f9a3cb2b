#pragma once

#include "Core/Logging/Log.h"
#include "Core/Services/Interfaces/DataOperationResult.h"
#include "Core/Trees/SmartProperty.h"

#include <map>
#include <memory>
#include <string>
#include <vector>

// What the application sees when saved data exists in two versions, and chooses between them.
namespace Halvern::Data {

// A container to look into.
class IReadonlyDataContainer {
public:
    virtual ~IReadonlyDataContainer() = default;

    virtual bool IsInitialized() const = 0;
    virtual void Initialize(DataCallback callback) = 0;
    // As it is stored; none when there is no such property.
    virtual std::shared_ptr<ISmartProperty> FindStoredProperty(const std::string& key) = 0;

    // The fallback, after an error is logged, when there is no such property of this type.
    template<class T>
    T GetPropertyValue(const std::string& key, T fallback = {})
    {
        if (const auto property = std::dynamic_pointer_cast<SmartProperty<T>>(FindStoredProperty(key)))
            return property->Value();
        Log::Error("Property not found: " + key);
        return fallback;
    }
};

// Of one container. Only the first choice counts.
class IDataContainerConflict {
public:
    virtual ~IDataContainerConflict() = default;

    virtual bool IsResolved() const = 0;
    virtual void UseCurrentData() = 0;
    virtual void UseAlternativeData() = 0;
    virtual void ConflictResolutionFailed() = 0;

    // Without a profile key: of the first profile. None when the profile is not in conflict.
    virtual IReadonlyDataContainer* GetCurrentReadOnlyDataContainer(const std::string& profileKey = {}) const = 0;
    virtual IReadonlyDataContainer* GetAlternativeReadOnlyDataContainer(const std::string& profileKey = {}) const = 0;
    virtual bool ProfileConflictExists(const std::string& profileKey) const = 0;
};

// Of all containers that were checked together. The choices below apply to those that are not resolved yet.
class IDataConflict {
public:
    virtual ~IDataConflict() = default;

    virtual bool IsResolved() const = 0;
    // By container key.
    virtual const std::map<std::string, std::shared_ptr<IDataContainerConflict>>& DataContainersConflicts() const = 0;
    virtual void UseCurrentData() = 0;
    virtual void UseAlternativeData() = 0;
    virtual void ConflictResolutionFailed() = 0;

    // None when the container, or its profile, is not in conflict.
    virtual IReadonlyDataContainer* GetCurrentReadOnlyDataContainer(
        const std::string& dataContainerKey, const std::string& profileKey = {}) const = 0;
    virtual IReadonlyDataContainer* GetAlternativeReadOnlyDataContainer(
        const std::string& dataContainerKey, const std::string& profileKey = {}) const = 0;
};

// How the choices were carried out.
struct DataConflictResolutionStatus {
    std::vector<std::string> conflictingDataContainersKeys;
    std::map<std::string, std::string> conflictResolutionErrors; // By container key.
    int resolvedConflictsCount = 0;
    bool isCoreRestartRequired = false;

    bool IsFinished() const { return resolvedConflictsCount == static_cast<int>(conflictingDataContainersKeys.size()); }
    bool IsSuccessful() const { return conflictResolutionErrors.empty() && IsFinished(); }
    bool IsDataContainerConflictResolutionSuccessful(const std::string& containerKey) const
    {
        return !conflictResolutionErrors.contains(containerKey);
    }
    // Empty when there was none.
    std::string GetDataContainerConflictResolutionError(const std::string& containerKey) const
    {
        const auto found = conflictResolutionErrors.find(containerKey);
        return found == conflictResolutionErrors.end() ? "" : found->second;
    }
};

} // namespace Halvern::Data
