#pragma once

#include "Core/Services/CoreService.h"
#include "Core/Services/Interfaces/ILoggerConfiguratorService.h"

#include <functional>
#include <memory>

namespace Halvern::FilteredLoggerConfigurator {

// Hands the logger the configuration of each start, before most services. Its stop changes nothing.
class LoggerConfiguratorService final : public AsyncCoreService<Logging::ILoggerConfiguratorService> {
public:
    std::shared_ptr<const FilteredLogger::ILoggerOutputConfig> LoggerOutputConfig() const override;

protected:
    void Initialize(std::function<void(bool)> callback) override;
    void Deinitialize(std::function<void()> callback) override { callback(); }
};

} // namespace Halvern::FilteredLoggerConfigurator
