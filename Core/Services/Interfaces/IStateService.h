#pragma once

#include "Core/Services/ICoreService.h"

#include <functional>

namespace Halvern::States {

// A state machine of the whole application; this game has no implementation.
class IStateService : public IAsyncCoreService {
public:
    virtual void StartUp() = 0;
    virtual void ShutDown(std::function<void()> callback) = 0;
    virtual void ProcessBackRequest() = 0;
};

} // namespace Halvern::States
