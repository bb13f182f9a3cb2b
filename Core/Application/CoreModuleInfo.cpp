/*
 * Reads the list of installed modules from a JSON resource and answers questions about it.
 * ReadModules runs when an InstalledModules is made, and the current world's room holds that
 * object for all the lookups. A missing or malformed list is logged and becomes an empty one, so
 * callers then find no module instead of meeting an exception.
 */
#include "Core/Application/CoreModuleInfo.h"

#include "Core/Logging/Log.h"
#include "Core/Serialization/Json.h"
#include "Engine/Objects/Resources.h"
#include "Engine/Objects/World.h"
#include "Engine/Types/Types.h"

#include <algorithm>
#include <regex>
#include <set>
#include <strings.h>

namespace Halvern::ModuleInfo {
namespace {

std::vector<CoreModuleData> WithoutDoubles(std::vector<CoreModuleData> modules)
{
    std::set<std::string> seen;
    // Inserting fails for an id that is already there: of a, b, a the last is dropped. Ids are
    // unique afterwards, which Find and Versions build on. The set is captured by reference
    // because the algorithm may copy its predicate.
    std::erase_if(modules, [&seen](const CoreModuleData& module) {
        const bool isDouble = !seen.insert(module.id).second;
        if (isDouble)
            Log::ErrorFormat(
                "[{0}] The module '{1}' is listed twice. The first one counts.", "CoreModuleInfo", module.id);
        return isDouble;
    });
    return modules;
}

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
        // A text that parses but holds no value gives an empty list, without a log entry.
        return modules ? WithoutDoubles(std::move(*modules)) : std::vector<CoreModuleData>();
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
    // Sorts a copy, so the shared list keeps its order. Names that differ only in case count as
    // equal and stay in the order of the list.
    std::vector<CoreModuleData> sorted = Modules();
    std::stable_sort(sorted.begin(), sorted.end(),
        [](const auto& a, const auto& b) { return strcasecmp(a.displayName.c_str(), b.displayName.c_str()) < 0; });
    return sorted;
}

const CoreModuleData* CoreModuleInfo::Find(std::string_view moduleId)
{
    const auto found = std::ranges::find(Modules(), moduleId, &CoreModuleData::id);
    // The pointer leads into the shared list and must not outlive it.
    return found == Modules().end() ? nullptr : &*found;
}

bool CoreModuleInfo::HasKey(std::string_view moduleId)
{
    return Find(moduleId) != nullptr;
}

std::map<std::string, std::string> CoreModuleInfo::Versions()
{
    std::map<std::string, std::string> versions;
    // The text goes in as it was listed, with a suffix such as "/beta2"; Version() would cut that
    // off.
    for (const CoreModuleData& module : Modules())
        versions.emplace(module.id, module.version);
    return versions;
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
