#pragma once

#include "Core/Services/ICoreService.h"

namespace Halvern::Data {

// Saved data, by profiles and containers.
class IDataService : public IAsyncCoreService { };

} // namespace Halvern::Data
