#pragma once

#include "Core/Services/ICoreService.h"

namespace Halvern {

// The true date; this game has no implementation.
class IDateTimeProviderService : public ICoreService { };

} // namespace Halvern
