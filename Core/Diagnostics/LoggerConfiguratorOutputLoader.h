#pragma once

#include "Core/Logging/LoggerOutput.h"

#include <memory>

// Lets the logger show what the configuration says, patches included, until the world ends. Main thread only.
namespace Halvern::FilteredLoggerConfigurator::LoggerConfiguratorOutputLoader {

// Follows the configuration of this run from now on, in place of an earlier one. Throws like ConfigTools::LoadConfig.
void Load();
// None before that.
std::shared_ptr<const FilteredLogger::ILoggerOutputConfig> LoggerOutputConfig();

} // namespace Halvern::FilteredLoggerConfigurator::LoggerConfiguratorOutputLoader
