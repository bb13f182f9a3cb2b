#include "TesterGUI/Pages/VersionChecker.h"

#include "Core/Serialization/Json.h"
#include "Engine/Types/Types.h"
#include "Engine/Web/Web.h"

#include <stdexcept>
#include <utility>

namespace Halvern::TesterGUI {

std::string VersionChecker::BodyFor(const std::vector<ModuleInfo::CoreModuleData>& modules)
{
    std::string body = R"({"entries": [)";
    for (const ModuleInfo::CoreModuleData& module : modules) {
        body += "\n{\n\t\"moduleId\": " + Json::Enquote(module.id) + ",\n\t\"version\": "
            + Json::Enquote(module.version) + ",\n\t\"stream\": " + Json::Enquote(module.subscriptionStream) + "\n}";
        body += &module == &modules.back() ? "\n" : ",";
    }
    return body + "]}";
}

// Static work only: the checker may be gone when the answer comes.
static Engine::Task<Engine::Web::Response> Post(std::string address, std::string body)
{
    Engine::Web::Request request;
    request.address = std::move(address);
    request.method = "POST";
    request.headers["Content-Type"] = "application/json; charset=utf-8";
    request.body = std::move(body);
    request.timeout = std::chrono::seconds(100);
    return Engine::Web::Fetch(std::move(request));
}

Engine::Task<std::optional<std::vector<CoreModuleDataWithStatus>>> VersionChecker::CheckModules(
    std::vector<ModuleInfo::CoreModuleData> modules) const
{
    Log::Info("Checking modules...");
    if (serverUrl.empty()) {
        Log::Info("No server of module versions is configured.");
        co_return std::nullopt;
    }
    const Engine::Web::Response answer = co_await Post(serverUrl + APIRoute, BodyFor(modules));
    if (answer.status == 0)
        throw std::runtime_error(answer.error);
    if (answer.status != 200) {
        Log::ErrorFormat("Installer api returned a response with status : {0}", answer.status);
        Log::Error(answer.body);
        co_return std::nullopt;
    }
    try {
        if (auto report = Json::DeserializeFromString<VersionResponseDto>(answer.body))
            co_return std::move(report->entries);
    } catch (const std::exception& exception) {
        Log::ErrorFormat("[ModuleVersionChecker] Exception while deserializing response :{0}", exception.what());
    }
    co_return std::nullopt;
}

} // namespace Halvern::TesterGUI

namespace Halvern {

void DescribeVersionChecker(Engine::Types& types)
{
    using Entry = TesterGUI::CoreModuleDataWithStatus;
    types.Add<Entry>("Halvern.TesterGUI.CoreModuleDataWithStatus")
        .Field("moduleId", &Entry::moduleId)
        .Field("currentStream", &Entry::currentStream)
        .Field("currentVersion", &Entry::currentVersion)
        .Field("currentVersionReleaseDate", &Entry::currentVersionReleaseDate)
        .Field("latestNewerPublicVersion", &Entry::latestNewerPublicVersion)
        .Field("latestNewerPublicVersionReleaseDate", &Entry::latestNewerPublicVersionReleaseDate)
        .Field("newerPublicVersionsCount", &Entry::newerPublicVersionsCount)
        .Field("status", &Entry::status)
        .Field("statusDetails", &Entry::statusDetails);
    types.Add<TesterGUI::VersionResponseDto>("Halvern.TesterGUI.VersionResponseDto")
        .Field("entries", &TesterGUI::VersionResponseDto::entries);
}

} // namespace Halvern
