/*
 * Describes the request payloads so that they can be written as JSON. SerializeToJsonAs gives a
 * field its name in the request; a field without it, such as parameters or version, has only its
 * own name here. The common payload is described before the two requests, which name it as their
 * base and add what identifies the build.
 */
#include "RemoteConfig/Diff/GetDiffRequestPayload.h"

#include "Core/Serialization/JsonMarks.h"
#include "Engine/Types/Types.h"

namespace Halvern {

void DescribeGetDiffRequestPayload(Engine::Types& types)
{
    using namespace WebConfigurator::Payload;
    // Part of the payload below, nested there under experiment_info.
    types.Add<ExperimentInfo>("Halvern.WebConfigurator.Payload.ExperimentInfo")
        .Field("iteration", &ExperimentInfo::iteration)
        .Field("experimentUuid", &ExperimentInfo::experimentUuid, SerializeToJsonAs("experiment_uuid"))
        .Field("experimentDiffUuid", &ExperimentInfo::experimentDiffUuid, SerializeToJsonAs("experiment_diff_uuid"));
    // ConfigDiffDownload sets neither isEditor nor the experiment's iteration, so both go out with
    // their defaults.
    types.Add<GetDiffRequestPayload>("Halvern.WebConfigurator.Payload.GetDiffRequestPayload")
        .Field("playerSeed", &GetDiffRequestPayload::playerSeed, SerializeToJsonAs("player_seed"))
        .Field("hasConsent", &GetDiffRequestPayload::hasConsent, SerializeToJsonAs("has_consent"))
        .Field("isEditor", &GetDiffRequestPayload::isEditor, SerializeToJsonAs("is_editor"))
        .Field("parameters", &GetDiffRequestPayload::parameters)
        .Field("experimentInfo", &GetDiffRequestPayload::experimentInfo, SerializeToJsonAs("experiment_info"));
    using ByConfig = GetDiffByVersionConfigRequestPayload;
    // Here a single uuid stands for the build, where the next payload sends application, platform
    // and version.
    types.Add<ByConfig>("Halvern.WebConfigurator.Payload.GetDiffByVersionConfigRequestPayload")
        .Base<GetDiffRequestPayload>()
        .Field("versionConfigUuid", &ByConfig::versionConfigUuid, SerializeToJsonAs("version_config_uuid"));
    using ByName = GetDiffByVersionNameRequestPayload;
    types.Add<ByName>("Halvern.WebConfigurator.Payload.GetDiffByVersionNameRequestPayload")
        .Base<GetDiffRequestPayload>()
        .Field("applicationId", &ByName::applicationId, SerializeToJsonAs("application_id"))
        .Field("platformId", &ByName::platformId, SerializeToJsonAs("platform_id"))
        .Field("version", &ByName::version);
}

} // namespace Halvern
