#pragma once

#include <functional>

namespace Halvern::Data {

// Times the window in which save requests of one container gather. Configurations name the implementation.
class SaveRequestBatcher {
public:
    virtual ~SaveRequestBatcher() = default;
    // Calls back after seconds of real time, in the next frame at the earliest. When the requests have been written by
    // then, the call does nothing.
    virtual void BeginBatch(float seconds, std::function<void()> end) = 0;
};

} // namespace Halvern::Data
