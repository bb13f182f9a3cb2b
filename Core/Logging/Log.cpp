/*
 * Passes messages and display questions on to one shared Logger, made on first use.
 */
#include "Core/Logging/Log.h"

#include "Core/Logging/Logger.h"

namespace Halvern {

FilteredLogger::Logger& Log::Logger()
{
    // Never deleted, so destructors of static objects can still log at the program's end.
    static auto* logger = new FilteredLogger::Logger;
    return *logger;
}

void Log::Write(Severity severity, const LogMessage& message, LogOptions options)
{
    Logger().Log(message, options.priority, severity, options.context);
}

bool Log::CanDisplayLog(Severity severity, std::uint32_t priority, std::source_location caller)
{
    return Logger().CanDisplayLog(priority, severity, caller);
}

} // namespace Halvern
