#include "Core/Diagnostics/LoggerConfiguratorOutputLoader.h"

#include "Core/Configuration/ConfigTools.h"

namespace Halvern::FilteredLoggerConfigurator {
namespace {

std::weak_ptr<const FilteredLogger::ILoggerOutputConfig> lastLoaded;

} // namespace

LoggerConfiguratorOutputLoader::OutputConfig LoggerConfiguratorOutputLoader::Load()
{
    configNode = ConfigTools::LoadConfig()->GetConfigNode<Configuration::LoggerConfiguratorConfigNode>();
    updates = configNode->UpdatedExternally.Subscribe([this] { changed.Raise(configNode, configNode); });
    lastLoaded = configNode;
    return configNode;
}

bool LoggerConfiguratorOutputLoader::AutogenerateCategories() const
{
    return configNode && configNode->releaseBuildFilterSettings.autogenerateCategories;
}

LoggerConfiguratorOutputLoader::OutputConfig LoggerConfiguratorOutputLoader::LoggerOutputConfig()
{
    return lastLoaded.lock();
}

} // namespace Halvern::FilteredLoggerConfigurator
