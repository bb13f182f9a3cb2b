#pragma once

#include <functional>

namespace Halvern {

// Brings patches of the configuration from a server. The locator makes the one that the configuration names.
class IRemoteConfigHandler {
public:
    virtual ~IRemoteConfigHandler() = default;

    // Whether the start of the services may wait for its answer.
    virtual bool IsAwaitable() const = 0;
    // The callback may be empty; it comes when the download has ended, either way.
    virtual void Initialize(std::function<void()> configDownloadedCallback) = 0;
    virtual void Deinitialize(std::function<void()> callback) = 0;
};

} // namespace Halvern
