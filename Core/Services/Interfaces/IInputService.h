#pragma once

#include "Core/Services/ICoreService.h"

namespace Halvern::Input {

// Sees to it that pointers and keys reach the canvas.
class IInputService : public ICoreService { };

} // namespace Halvern::Input
