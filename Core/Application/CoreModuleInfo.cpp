#include "Core/Application/CoreModuleInfo.h"

#include "Core/Logging/Log.h"
#include "Core/Serialization/Json.h"
#include "Engine/Objects/Resources.h"
#include "Engine/Objects/World.h"
#include "Engine/Types/Types.h"

#include <algorithm>
#include <regex>
#include <strings.h>

namespace Halvern::ModuleInfo {
namespace {

std::vector<CoreModuleData> ReadModules()
{
    constexpr const char* path = "Core/CoreModuleVersions";
    const auto text = Engine::Resources::Read(path, {".json"});
    if (!text) {
        Log::ErrorFormat("[{0}] Could not load resource {1}", "CoreModuleInfo", path);
        return {};
    }
    try {
        const auto modules = Json::DeserializeFromString<std::vector<CoreModuleData>>(*text);
        return modules ? std::move(*modules) : std::vector<CoreModuleData>();
    } catch (const InvalidJsonFormatException& problem) {
        Log::ErrorFormat("[{0}] {1}: {2}", "CoreModuleInfo", path, std::string(problem.what()));
        return {};
    }
}

struct InstalledModules {
    const std::vector<CoreModuleData> all = ReadModules();
};

} // namespace

std::string CoreModuleData::Version() const
{
    // After the fourth number anything may follow.
    static const std::regex form(R"((?:((?:\d+\.){1,2}\d+)|((?:\d+\.){3}\d+)(?:\.[^/]*)?)(?:/.*)?)");
    std::smatch numbers;
    return std::regex_match(version, numbers, form) ? numbers[1].str() + numbers[2].str() : "0.0.0";
}

const std::vector<CoreModuleData>& CoreModuleInfo::Modules()
{
    return Engine::World::Current().Room<InstalledModules>().all;
}

std::vector<CoreModuleData> CoreModuleInfo::ModulesSorted()
{
    std::vector<CoreModuleData> sorted = Modules();
    std::stable_sort(sorted.begin(), sorted.end(),
        [](const auto& a, const auto& b) { return strcasecmp(a.displayName.c_str(), b.displayName.c_str()) < 0; });
    return sorted;
}

bool CoreModuleInfo::HasKey(std::string_view moduleId)
{
    return std::any_of(Modules().begin(), Modules().end(), [&](const auto& module) { return module.id == moduleId; });
}

} // namespace Halvern::ModuleInfo

namespace Halvern {

void DescribeModuleInfo(Engine::Types& types)
{
    types.Add<ModuleInfo::CoreModuleData>("Halvern.ModuleInfo.Data.CoreModuleData")
        .Field("id", &ModuleInfo::CoreModuleData::id)
        .Field("version", &ModuleInfo::CoreModuleData::version)
        .Field("displayName", &ModuleInfo::CoreModuleData::displayName)
        .Field("subscriptionStream", &ModuleInfo::CoreModuleData::subscriptionStream);
}

} // namespace Halvern
