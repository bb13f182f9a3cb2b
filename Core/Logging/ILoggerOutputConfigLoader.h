#pragma once

#include "Core/Logging/LoggerOutput.h"
#include "Engine/Base/Event.h"

#include <memory>

namespace Halvern::FilteredLogger {

// Brings the logger one of its configurations. Describe it with this as a base, and LoggerOutputInitializer finds it.
struct ILoggerOutputConfigLoader {
    using OutputConfig = std::shared_ptr<const ILoggerOutputConfig>;

    virtual ~ILoggerOutputConfigLoader() = default;
    // None when it has nothing to add.
    virtual OutputConfig Load() = 0;
    // The logger works out the categories of messages when any loader wants it.
    virtual bool AutogenerateCategories() const = 0;
    // The new configuration, then the old one. Either may be none; the same one twice is read anew.
    virtual Engine::Event<const OutputConfig&, const OutputConfig&>& LoggerOutputConfigChangedFrom() = 0;
};

} // namespace Halvern::FilteredLogger
