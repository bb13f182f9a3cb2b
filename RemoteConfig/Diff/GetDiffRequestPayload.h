#pragma once

#include "Core/Trees/PropertyTree.h"

#include <memory>
#include <string>

// What the configuration service is told about a player, as JSON.
namespace Halvern::WebConfigurator::Payload {

// The experiment that the player takes part in now.
struct ExperimentInfo {
    int iteration = 0;
    std::string experimentUuid;
    std::string experimentDiffUuid;
};

struct GetDiffRequestPayload {
    virtual ~GetDiffRequestPayload() = default;

    float playerSeed = 0; // 0 to 1, the same for good: it decides which experiments the player gets.
    bool hasConsent = false;
    bool isEditor = false;
    std::shared_ptr<PropertyTree> parameters;
    ExperimentInfo experimentInfo;
};

struct GetDiffByVersionConfigRequestPayload final : GetDiffRequestPayload {
    std::string versionConfigUuid;
};

// The server has to look for the version by itself.
struct GetDiffByVersionNameRequestPayload final : GetDiffRequestPayload {
    std::string applicationId;
    std::string platformId;
    std::string version;
};

} // namespace Halvern::WebConfigurator::Payload
