#pragma once

#include "Core/Services/ICoreService.h"

#include <optional>
#include <string>

namespace Halvern::Plugins {

// Remote parameters that the plug-ins have downloaded.
class IConfig {
public:
    virtual ~IConfig() = default;
    virtual std::optional<std::string> GetParameter(const std::string& key) const = 0;
    virtual Engine::Event<>& NewConfigDownloaded() = 0;
};

// Analytics.
class ITracking {
public:
    virtual ~ITracking() = default;
    virtual void LogEvent(const std::string& name) = 0;
};

// The plug-ins of the platform; this game has no implementation.
class IPluginsService : public ICoreService {
public:
    virtual Engine::Event<>& Initialized() = 0;
    virtual IConfig& Config() = 0;
    virtual ITracking& Tracking() = 0;
};

} // namespace Halvern::Plugins
