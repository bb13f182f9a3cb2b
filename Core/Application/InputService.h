#pragma once

#include "Core/Services/CoreService.h"
#include "Core/Services/Interfaces/IInputService.h"

namespace Halvern::Input {

// Lets the mouse and touches reach the interface while it runs, unless the configuration leaves that to the game.
class InputService final : public CoreService<IInputService> {
public:
    bool HasEventSystem() const override { return hasEventSystem; }

private:
    void Initialize() override;
    void Deinitialize() override;

    bool hasEventSystem = false;
};

} // namespace Halvern::Input
