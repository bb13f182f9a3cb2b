#pragma once

#include "Core/Host/Semaphore.h"
#include "Core/Services/CoreService.h"
#include "Core/Services/Interfaces/IActivityService.h"

#include <memory>
#include <utility>
#include <vector>

namespace Halvern {

// Shows the window that covers the screen while anyone is inside the activity.
class ActivityService final : public AsyncCoreService<IActivityService> {
public:
    bool IsEntered() const override { return entered.IsLocked(); }
    void Enter(bool withTransition = true, std::function<void(bool)> callback = {}) override;
    void Exit(bool withTransition = true, std::function<void(bool)> callback = {}) override;

private:
    // Those who wait for the window to show or to go. The window keeps them, whatever becomes of this service.
    struct Waiting {
        std::vector<std::function<void(bool)>> callbacks;
        bool isAnswered = false;
        bool isAbandoned = false; // Everyone has left before the window showed.

        void Answer(bool result);
    };

    void Initialize(std::function<void(bool)> callback) override { callback(true); }
    void Deinitialize(std::function<void()> callback) override;

    Semaphore entered;
    std::shared_ptr<Waiting> entering = std::make_shared<Waiting>();
    std::shared_ptr<Waiting> leaving = std::make_shared<Waiting>();
};

} // namespace Halvern
