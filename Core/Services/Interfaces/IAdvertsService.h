#pragma once

#include "Core/Services/ICoreService.h"

namespace Halvern::Advertisements {

// The older face of advertisements; this game has no implementation.
class IAdvertsService : public IAsyncCoreService { };

} // namespace Halvern::Advertisements
