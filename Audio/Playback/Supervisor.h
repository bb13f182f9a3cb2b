#pragma once

#include "Engine/Objects/Component.h"

#include <functional>
#include <vector>

namespace Halvern::Audio {

// Notices the ends of clips by asking once a frame. Its object comes with the first request and outlasts the scenes.
class Supervisor final : public Engine::Component {
public:
    // Calls back once, in the first frame in which the condition holds; without a condition in the next. Those of one
    // frame come in the order of their requests.
    static void Observe(std::function<bool()> isCompleted, std::function<void()> conditionFulfilled);
    static void StopWatchingAll();
    // Its object goes too.
    static void Deinitialize();

    void OnUpdate() override;

private:
    struct ObservationRequest {
        std::function<bool()> isCompleted;
        std::function<void()> conditionFulfilled;
    };

    std::vector<ObservationRequest> observedObjects;
};

} // namespace Halvern::Audio
