#pragma once

#include "Data/Serialization/SerializationFormat.h"

#include <string>
#include <vector>

namespace Halvern::Data {

enum class SavingMode {
    Minimal = 0,    // When the game pauses and when it quits.
    Aggresive = 1,  // Also each property as soon as it is made or changes.
    ManualOnly = 2, // Only on request.
};

// How a container is stored. The types are full names.
struct DataContainerDefinition {
    std::string providerTypeName;
    std::string formatterTypeName;
    SerializationFormat serializationFormat = SerializationFormat::Binary; // Named the serializer up to version 1.
    std::string dataSerializerTypeName = "Halvern.Data.Serialization.BinaryDataSerializer";
    bool enableProfileSupport = true; // Each profile has data of its own.
    bool ignoreEmptyPropertiesWhenLoading = false;
};

// Pins a property to the container that lists it. The converters bring a stored value from one format to the next: a
// value remembers how many of them it has been through.
struct PropertyDefinition {
    std::string key;
    std::vector<std::string> converters; // Full names of ISmartPropertyConverter types, the oldest first.
};

struct GeneratedPropertiesDefinition {
    std::string generatorId;
    std::vector<PropertyDefinition> propertiesDefinitions;
};

struct DataContainerConfiguration {
    std::string key;
    bool initializeAutomatically = true;
    std::string uniqueDataIdentifier; // Part of the stored keys: no two containers share one.
    SavingMode savingMode = SavingMode::Minimal;
    bool enableSaveBatching = false;      // Requests wait for others before they are written together.
    float saveBatchingDuration = 0.0333f; // Seconds.
    bool serializeOnThread = true;
    bool initializeConflictingContainers = false; // Before a conflict of their data is signalled.
    std::vector<PropertyDefinition> propertiesDefinitions;
    std::vector<GeneratedPropertiesDefinition> generatedPropertiesDefinitions;
    // How the container was stored, the oldest first; the last one is in force. Data found in an older one is taken
    // over when the last one has none.
    std::vector<DataContainerDefinition> dataContainerDefinitionHistory;

    // None for an empty history.
    const DataContainerDefinition* CurrentDataContainerDefinition() const
    {
        return dataContainerDefinitionHistory.empty() ? nullptr : &dataContainerDefinitionHistory.back();
    }
    // None for a property that is not pinned to this container.
    const PropertyDefinition* FindProperty(const std::string& propertyKey) const;
};

// For the running service alone; never stored.
struct DataContainerConfigurationChange {
    float saveBatchingDuration = 0; // Seconds.
};

struct GeneratedDataContainerConfiguration : DataContainerConfiguration {
    std::string generatorId;
};

} // namespace Halvern::Data
