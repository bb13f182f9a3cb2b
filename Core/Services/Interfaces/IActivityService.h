#pragma once

#include "Core/Services/ICoreService.h"

#include <functional>

namespace Halvern {

// Tells players that the game is busy. Entries are counted: the window that covers the screen goes with the last exit.
class IActivityService : public IAsyncCoreService {
public:
    virtual bool IsEntered() const = 0;
    // The callback gets whether the window shows, or has gone.
    virtual void Enter(bool withTransition = true, std::function<void(bool)> callback = {}) = 0;
    virtual void Exit(bool withTransition = true, std::function<void(bool)> callback = {}) = 0;
};

} // namespace Halvern
