#pragma once

#include "Core/Services/CoreService.h"
#include "Core/Services/Interfaces/IInputService.h"

namespace Halvern::Input {

// Lets the mouse and touches reach the interface from the start, unless the configuration leaves that to the game.
class InputService final : public CoreService<IInputService> {
    void Initialize() override;
    void Deinitialize() override { }
};

} // namespace Halvern::Input
