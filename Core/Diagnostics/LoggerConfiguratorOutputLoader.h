#pragma once

#include "Core/Diagnostics/LoggerConfiguratorConfigNode.h"
#include "Core/Logging/ILoggerOutputConfigLoader.h"

#include <memory>

namespace Halvern::FilteredLoggerConfigurator {

// Lets the logger show what the configuration of this run says, patches included.
class LoggerConfiguratorOutputLoader final : public FilteredLogger::ILoggerOutputConfigLoader {
public:
    // Throws like ConfigTools::LoadConfig.
    OutputConfig Load() override;
    bool AutogenerateCategories() const override;
    Engine::Event<const OutputConfig&, const OutputConfig&>& LoggerOutputConfigChangedFrom() override
    {
        return changed;
    }

    // The one that was loaded last; none before that.
    static OutputConfig LoggerOutputConfig();

private:
    std::shared_ptr<Configuration::LoggerConfiguratorConfigNode> configNode;
    Engine::Event<const OutputConfig&, const OutputConfig&> changed;
    Engine::Subscription updates;
};

} // namespace Halvern::FilteredLoggerConfigurator
