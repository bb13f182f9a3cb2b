#pragma once

#include "Core/Services/ICoreService.h"

namespace Halvern::Store {

// Purchases; this game has no implementation.
class IStoreService : public IAsyncCoreService { };

} // namespace Halvern::Store
