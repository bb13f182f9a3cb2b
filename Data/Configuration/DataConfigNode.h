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

    DataConfigNode();
    // Reports container keys that occur twice.
    bool Validate() override;
    // The internal one first.
    std::vector<DataContainerConfiguration> GetAllDataContainers() const;

    int version = 2;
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
