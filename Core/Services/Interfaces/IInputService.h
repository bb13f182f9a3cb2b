#pragma once

#include "Core/Services/ICoreService.h"

namespace Halvern::Input {

// Sees to it that pointers and keys reach the canvas.
class IInputService : public ICoreService {
public:
    // They do. The event system itself is Engine::Pointer.
    virtual bool HasEventSystem() const = 0;
};

} // namespace Halvern::Input
