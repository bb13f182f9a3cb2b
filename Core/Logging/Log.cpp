#include "Core/Logging/Log.h"

#include "Core/Logging/Logger.h"

namespace Halvern {

FilteredLogger::Logger& Log::Logger()
{
    static auto* logger = new FilteredLogger::Logger;
    return *logger;
}

void Log::Write(Severity severity, const LogMessage& message, std::uint32_t priority)
{
    Logger().Log(message, priority, severity);
}

bool Log::CanDisplayLog(Severity severity, std::uint32_t priority, std::source_location caller)
{
    return Logger().CanDisplayLog(priority, severity, caller);
}

} // namespace Halvern
