/*
 * Gathers the versions of the advertising, attribution and cross promotion modules into short
 * labelled texts for the attribution provider. It also describes the class to the engine's types,
 * with the data source interface as its base.
 */
#include "RemoteConfig/BusinessRules/BusinessLogicAttributionAdditionalDataSource.h"

#include "Core/Application/CoreModuleInfo.h"
#include "Core/Logging/Log.h"
#include "Engine/Types/Types.h"

namespace Halvern {
namespace BusinessLogic {

namespace CoreModuleInfo = ModuleInfo::CoreModuleInfo;

// An unknown module gives an empty text, so callers can append to the result without a check.
static std::string VersionOf(const char* moduleId)
{
    const auto* module = CoreModuleInfo::Find(moduleId);
    return module ? module->Version() : "";
}

Attribution::AdditionalData BusinessLogicAttributionAdditionalDataSource::GetAdditionalData()
{
    const bool isLevelPlay = CoreModuleInfo::HasKey("ironsource");
    // With both selector modules present, "quix" wins.
    const char* selector = CoreModuleInfo::HasKey("quixsdk_selector") ? "quix"
        : CoreModuleInfo::HasKey("advertisements_pattern_selector")   ? "pt"
                                                                      : "-";
    // An empty version becomes "-" below: version 1.2 with the first selector reads "1.2 quix",
    // and with neither module the entry reads "- -".
    const std::string crossPromo = VersionOf("crosspromo");
    Attribution::AdditionalData data{
        {"ads", isLevelPlay ? VersionOf("ironsource") + " IS" : VersionOf("applovin_max") + " AL"},
        {"af", VersionOf("appsflyer_sdk")},
        {"cp", (crossPromo.empty() ? "-" : crossPromo) + " " + selector},
    };
    // Reads the last entry, so "cp" must stay at the end of the list.
    Log::InfoFormat("{0} :: {1} :: cp :: {2}", "BusinessLogicAttributionAdditionalDataSource", "GetAdditionalDataAsync",
        data.back().second);
    return data;
}

} // namespace BusinessLogic

void DescribeBusinessLogicAttributionAdditionalDataSource(Engine::Types& types)
{
    types
        .Add<BusinessLogic::BusinessLogicAttributionAdditionalDataSource>(
            "Halvern.BusinessLogic.BusinessLogicAttributionAdditionalDataSource")
        .Base<Attribution::IAttributionAdditionalDataSource>();
}

} // namespace Halvern
