#pragma once

#include "Core/Services/ICoreService.h"

namespace Halvern::Assets {

// Files and bundles that are downloaded while the game runs.
class IAssetsService : public IAsyncCoreService { };

} // namespace Halvern::Assets
