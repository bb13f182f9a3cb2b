#pragma once

#include "Core/Configuration/ConfigNode.h"
#include "Core/Logging/LoggerOutput.h"

#include <string>
#include <utility>
#include <vector>

namespace Halvern::FilteredLoggerConfigurator::Configuration {

struct BuildFilterSettings {
    std::string outputType = "Halvern.FilteredLogger.Output.VantorOutput"; // Full name of the output.
    Severity typeFilter = Severity(0x7FFFFFFF);
    bool autogenerateCategories = true; // Without it the categories count for nothing.
};

struct CategoryGroup {
    std::string name = "New Group";
    std::vector<FilteredLogger::CategoryConfig> categories;
};

// What is logged, and where.
struct LoggerConfiguratorConfigNode final : ConfigNode, FilteredLogger::ILoggerOutputConfig {
    static constexpr const char* ConfigKey = "logger";

    // Warnings and errors.
    BuildFilterSettings releaseBuildFilterSettings{.typeFilter = Severity(6), .autogenerateCategories = false};
    BuildFilterSettings devBuildFilterSettings; // These two are only carried.
    BuildFilterSettings editorFilterSettings;
    CategoryGroup predefinedCategories{"Predefined Categories", {}};
    std::vector<FilteredLogger::CategoryConfig> customCategories;
    std::vector<CategoryGroup> groupedCategories;

    // Of two entries for one category the first counts: predefined, custom, grouped.
    std::vector<FilteredLogger::CategoryConfig> Categories() const override;
    Severity TypeFilter() const override { return releaseBuildFilterSettings.typeFilter; }
    const Engine::Type* OutputProviderType() const override;
    bool DisableBuiltInOutput() const override { return true; }
};

} // namespace Halvern::FilteredLoggerConfigurator::Configuration
