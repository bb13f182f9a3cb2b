#pragma once

#include "Core/Application/CoreModuleInfo.h"
#include "Engine/Base/Task.h"

#include <optional>
#include <string>
#include <vector>

namespace Halvern::TesterGUI {

// What the server knows of one module. Dates as in "2025-03-01T00:00:00Z".
struct CoreModuleDataWithStatus {
    std::string moduleId;
    std::string currentStream;
    std::string currentVersion;
    std::string currentVersionReleaseDate;
    std::string latestNewerPublicVersion;
    std::string latestNewerPublicVersionReleaseDate;
    int newerPublicVersionsCount = 0;
    int status = 0; // 0: no known issues; 1 and 2: warnings; 3: an error.
    std::string statusDetails;
};

struct VersionResponseDto {
    std::vector<CoreModuleDataWithStatus> entries;
};

// Asks the server of module versions.
class VersionChecker {
public:
    static constexpr const char* APIRoute = "/api/v2/modules/version-report";

    // "https://host".
    explicit VersionChecker(std::string serverUrl)
        : serverUrl(std::move(serverUrl))
    {
    }
    // None for an answer that tells of an error or cannot be read. Throws when no answer came.
    Engine::Task<std::optional<std::vector<CoreModuleDataWithStatus>>> CheckModules(
        std::vector<ModuleInfo::CoreModuleData> modules) const;

    static std::string BodyFor(const std::vector<ModuleInfo::CoreModuleData>& modules);

private:
    std::string serverUrl;
};

} // namespace Halvern::TesterGUI
