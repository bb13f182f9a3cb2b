#pragma once

#include "Core/Services/Interfaces/DataOperationResult.h"
#include "Data/Serialization/SerializationFormat.h"
#include "Engine/Base/Event.h"

#include <tsl/ordered_map.h>

#include <functional>
#include <map>
#include <memory>
#include <string>

namespace Halvern::Data {

class IDataContainerController;
class IDataProvider;

using DataTexts = tsl::ordered_map<std::string, std::string>; // By stored key, without the profile.

// Two versions of the same data, for the application to choose from.
struct ConflictingDataProviders {
    std::shared_ptr<IDataProvider> current;
    std::shared_ptr<IDataProvider> alternative;
};

// The calls that carry the choice out.
struct DataConflictActions {
    std::function<void()> useCurrent;
    std::function<void()> useAlternative;
    std::function<void()> resolutionFailed;
};

// Where the texts of one container are kept. Configurations name the implementation. Main thread only. What a call
// throws counts as its failure, and concerns this container alone.
class IDataProvider {
public:
    virtual ~IDataProvider() = default;

    // Once, before anything else. An empty profile shares its keys with data that knows no profiles.
    void Setup(std::string identifier, std::string profile, Data::SerializationFormat format)
    {
        serializationFormat = format;
        dataIdentifier = std::move(identifier);
        profileIdentifier = std::move(profile);
    }
    const std::string& DataIdentifier() const { return dataIdentifier; }
    const std::string& ProfileIdentifier() const { return profileIdentifier; }
    Data::SerializationFormat SerializationFormat() const { return serializationFormat; }

    virtual bool IsAvailable() const = 0;
    virtual bool IsInitialized() const = 0;
    virtual void Initialize(bool readOnly, DataCallback callback) = 0;
    virtual void Deinitialize() = 0;

    virtual DataTexts LoadAll() = 0;
    virtual void CanSave(DataCallback callback) = 0;
    // The whole content: what it lacks is deleted. A save that fails may still be carried out later.
    virtual void SaveAll(const DataTexts& texts, DataCallback callback) = 0;
    virtual void SaveSelected(const DataTexts& texts, DataCallback callback) = 0;

    // These are also asked of a provider that was not initialised. A delete that fails deletes nothing.
    virtual void IsProfileEmpty(
        const std::string& profile, std::function<void(const DataOperationResult&, bool isEmpty)> callback) = 0;
    virtual void DeleteProfileData(const std::string& profile, DataCallback callback) = 0;

    // For providers whose data also changes elsewhere.
    Engine::Event<> DataUpdated;
    Engine::Event<const std::string&> PropertyDataUpdated;
    Engine::Event<> WillCheckDataConflict;
    Engine::Event<> DataConflictChecked;
    // By unique identifier of the profile.
    Engine::Event<const std::map<std::string, ConflictingDataProviders>&, const DataConflictActions&>
        DataUpdateConflict;
    Engine::Event<bool, const std::string&> DataConflictResolutionFinished; // Is a restart needed? And the error.

private:
    std::string dataIdentifier;
    std::string profileIdentifier;
    Data::SerializationFormat serializationFormat = SerializationFormat::Binary;
};

// A provider that has something to do once its data is loaded. The container's start waits for the answer.
class IDataContainerControllerPropertiesLoadedCallback {
public:
    virtual ~IDataContainerControllerPropertiesLoadedCallback() = default;
    virtual void OnPropertiesLoaded(IDataContainerController& controller, DataCallback callback) = 0;
};

} // namespace Halvern::Data
