#pragma once

#include "Core/Logging/LoggerOutput.h"
#include "Core/Services/ICoreService.h"

#include <memory>

namespace Halvern::Logging {

// Sets up what is logged, from the configuration.
class ILoggerConfiguratorService : public IAsyncCoreService {
public:
    // What it has told the logger; none while it does not run.
    virtual std::shared_ptr<const FilteredLogger::ILoggerOutputConfig> LoggerOutputConfig() const = 0;
};

} // namespace Halvern::Logging
