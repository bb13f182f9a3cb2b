#pragma once

#include <map>
#include <string>
#include <string_view>
#include <vector>

namespace Halvern::ModuleInfo {

// A module of the framework, as the build installed it.
struct CoreModuleData {
    std::string id;
    std::string version; // "2.14.1", "3.0.1/beta2".
    std::string displayName;
    std::string subscriptionStream; // "public", "alpha" or one of its own.

    // Its two to four numbers, "3.0.1"; "0.0.0" for a text that is no version.
    std::string Version() const;
    bool IsPublicStream() const { return subscriptionStream == "public"; }
    bool IsCustomStream() const { return !IsPublicStream() && subscriptionStream != "alpha"; }
};

// The modules that the build listed beside the configuration. Main thread only.
namespace CoreModuleInfo {

const std::vector<CoreModuleData>& Modules();
std::vector<CoreModuleData> ModulesSorted();           // By display name.
const CoreModuleData* Find(std::string_view moduleId); // None for one that is not installed.
bool HasKey(std::string_view moduleId);
std::map<std::string, std::string> Versions(); // The version texts by id.

} // namespace CoreModuleInfo
} // namespace Halvern::ModuleInfo
