#pragma once

#include "Core/Services/ICoreService.h"

namespace Halvern::Logging {

// Sets up what is logged, from the configuration.
class ILoggerConfiguratorService : public IAsyncCoreService { };

} // namespace Halvern::Logging
