#pragma once

#include "Core/Configuration/ConfigNode.h"
#include "Core/Services/Interfaces/IDataService.h"
#include "Data/Configuration/DataContainerConfiguration.h"

#include <string>
#include <vector>

namespace Halvern::Data {

struct FormerTypeNameDefinition {
    std::string typeName;
    std::string formerTypeName;
};

// Where and when data is saved. Without it in the configuration: "Local" for the game and "Internal" for the service.
struct DataConfigNode : ConfigNode {
    static constexpr const char* ConfigKey = "data";
    static constexpr int CurrentVersion = 2;

    DataConfigNode();
    // Reports container keys that occur twice.
    bool Validate() override;
    // Brings a node of an older version to this one; false when it is of this one.
    bool UpgradeVersion();
    // The internal one first.
    std::vector<DataContainerConfiguration> GetAllDataContainers() const;

    int version = CurrentVersion;
    bool allowClear = true;
    std::string defaultDataContainerKey = "Local";
    std::string defaultLocalDataContainerKey = "Local";
    std::string defaultCloudDataContainerKey;
    std::vector<DataContainerConfiguration> dataContainers;
    std::vector<GeneratedDataContainerConfiguration> generatedDataContainers;
    DataContainerConfiguration internalDataContainer; // The service's own; none while its key is empty.
    bool reinitializeCoreOnProfileSwitch = true;
    std::vector<Profile> profiles; // None: one default profile.
    bool saveAllDataOnDeinitialization = false;
    std::vector<FormerTypeNameDefinition> formerTypeNameDefinitions;
    std::string saveRequestBatcherTypeName = "TaskSaveRequestBatcher";
};

} // namespace Halvern::Data
