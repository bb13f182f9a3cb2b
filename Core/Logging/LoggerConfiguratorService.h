#pragma once

#include "Core/Logging/LoggerConfiguratorConfigNode.h"
#include "Core/Services/CoreService.h"
#include "Core/Services/Interfaces/ILoggerConfiguratorService.h"

#include <functional>
#include <memory>

namespace Halvern::FilteredLoggerConfigurator {

// While it runs, the logger shows what the configuration says, patches included. It starts before most services.
class LoggerConfiguratorService final : public AsyncCoreService<Logging::ILoggerConfiguratorService> {
public:
    ~LoggerConfiguratorService() override { Release(); }
    std::shared_ptr<const FilteredLogger::ILoggerOutputConfig> LoggerOutputConfig() const override
    {
        return configNode;
    }

protected:
    void Initialize(std::function<void(bool)> callback) override;
    void Deinitialize(std::function<void()> callback) override;

private:
    void Apply();
    void Release();

    std::shared_ptr<Configuration::LoggerConfiguratorConfigNode> configNode;
    Engine::Subscription updates;
};

} // namespace Halvern::FilteredLoggerConfigurator
