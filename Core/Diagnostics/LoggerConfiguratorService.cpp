/*
 * Joins the category lists of the logger's configuration node into one, answers with the output
 * configuration that was loaded last, and has the configurations loaded when the service starts.
 * Initialize leaves the work to LoggerOutputInitializer::Load, which finds its loaders by their
 * described base type. LoggerOutputConfig then reads the static result of
 * LoggerConfiguratorOutputLoader, so the service holds no configuration itself. The description at
 * the end ties the types to the names under which they and their fields are known.
 */
#include "Core/Diagnostics/LoggerConfiguratorService.h"

#include "Core/Diagnostics/LoggerConfiguratorConfigNode.h"
#include "Core/Diagnostics/LoggerConfiguratorOutputLoader.h"
#include "Core/Diagnostics/LoggerOutputInitializer.h"
#include "Core/Serialization/ReflectionUtility.h"
#include "Core/Services/ServiceMarks.h"

namespace Halvern {
namespace FilteredLoggerConfigurator {

// Order is predefined, custom, then each group in turn. Nothing is merged: 2 predefined, 3 custom
// and groups of 1 and 4 give 10 entries, duplicates included. The groups' names are lost here.
std::vector<FilteredLogger::CategoryConfig> Configuration::LoggerConfiguratorConfigNode::Categories() const
{
    // A copy, so the appending below leaves the node's own list alone.
    auto all = predefinedCategories.categories;
    all.insert(all.end(), customCategories.begin(), customCategories.end());
    for (const CategoryGroup& group : groupedCategories)
        all.insert(all.end(), group.categories.begin(), group.categories.end());
    return all;
}

// Only the release settings are asked; the outputType of the dev and editor settings plays no
// part. The lookup also accepts former names, so a configuration that still holds a type's older
// name finds it.
const Engine::Type* Configuration::LoggerConfiguratorConfigNode::OutputProviderType() const
{
    return Utility::ReflectionUtility::GetTypeIncludingFormerNames(releaseBuildFilterSettings.outputType);
}

std::shared_ptr<const FilteredLogger::ILoggerOutputConfig> LoggerConfiguratorService::LoggerOutputConfig() const
{
    return LoggerConfiguratorOutputLoader::LoggerOutputConfig();
}

// The callback hears true only after Load has returned. When Load throws, the callback is not
// called and the exception goes to the caller.
void LoggerConfiguratorService::Initialize(std::function<void(bool)> callback)
{
    FilteredLogger::LoggerOutputInitializer::Load();
    callback(true);
}

} // namespace FilteredLoggerConfigurator

// The field names are strings of their own, so renaming a C++ member does not change the described
// name.
void DescribeLoggerConfigurator(Engine::Types& types)
{
    using namespace FilteredLogger;
    using namespace FilteredLoggerConfigurator;
    using namespace FilteredLoggerConfigurator::Configuration;
    types.AddEnumeration<Severity>("Halvern.Severity",
        {{"None", Severity::None}, {"Info", Severity::Info}, {"Warning", Severity::Warning}, {"Error", Severity::Error},
            {"All", Severity::All}});
    types.Add<CategoryConfig>("Halvern.FilteredLogger.Config.CategoryConfig")
        .Field("category", &CategoryConfig::category)
        .Field("logTypeFilter", &CategoryConfig::logTypeFilter)
        .Field("minimumPriority", &CategoryConfig::minimumPriority)
        .Field("readOnlyCategory", &CategoryConfig::readOnlyCategory);
    const std::string space = "Halvern.FilteredLoggerConfigurator.Configuration.";
    types.Add<BuildFilterSettings>(space + "BuildFilterSettings")
        .Field("outputType", &BuildFilterSettings::outputType)
        .Field("typeFilter", &BuildFilterSettings::typeFilter)
        .Field("autogenerateCategories", &BuildFilterSettings::autogenerateCategories);
    types.Add<CategoryGroup>(space + "CategoryGroup")
        .Field("name", &CategoryGroup::name)
        .Field("categories", &CategoryGroup::categories);
    types.Add<LoggerConfiguratorConfigNode>(space + "LoggerConfiguratorConfigNode")
        .Base<ConfigNode>()
        .Field("releaseBuildFilterSettings", &LoggerConfiguratorConfigNode::releaseBuildFilterSettings)
        .Field("devBuildFilterSettings", &LoggerConfiguratorConfigNode::devBuildFilterSettings)
        .Field("editorFilterSettings", &LoggerConfiguratorConfigNode::editorFilterSettings)
        .Field("predefinedCategories", &LoggerConfiguratorConfigNode::predefinedCategories)
        .Field("customCategories", &LoggerConfiguratorConfigNode::customCategories)
        .Field("groupedCategories", &LoggerConfiguratorConfigNode::groupedCategories);
    // The base given to the loader below is what lets LoggerOutputInitializer find it among the
    // types that inherit from this interface.
    types.Add<ILoggerOutputConfigLoader>("Halvern.FilteredLogger.ILoggerOutputConfigLoader").Interface();
    types.Add<LoggerConfiguratorOutputLoader>("Halvern.FilteredLoggerConfigurator.LoggerConfiguratorOutputLoader")
        .Base<ILoggerOutputConfigLoader>();
    types.Add<LoggerConfiguratorService>("Halvern.FilteredLoggerConfigurator.LoggerConfiguratorService")
        .Base<Logging::ILoggerConfiguratorService>()
        .With(RequiredServices<>())
        .FormerlyKnownAs("FilteredLoggerConfigurator.LoggerConfigurator")
        .FormerlyKnownAs("FilteredLoggerConfigurator.LoggerConfiguratorService");
}

} // namespace Halvern
