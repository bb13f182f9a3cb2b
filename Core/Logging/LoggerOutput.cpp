/*
 * Writes messages that the logger has let through to the engine's log or the standard output, and
 * describes these outputs to the type system. The outputs look at the severity but not at the
 * priority, and keep no state, so several configurations can share one object.
 */
#include "Core/Logging/LoggerOutput.h"

#include "Engine/Base/PlainLog.h"
#include "Engine/Objects/SceneObject.h"
#include "Engine/Types/Types.h"

#include <cstdio>

namespace Halvern::FilteredLogger::Output {

void VantorOutput::Log(const std::string& text, std::uint32_t, Severity severity, const Engine::SceneObject* context)
{
    // The text "Missing" with a context at "Root/Door" becomes "Missing (Root/Door)"; without a
    // context it stays as it is.
    const std::string message = context ? Format("{0} ({1})", text, context->Path()) : text;
    switch (severity) {
    case Severity::Info:
        return Engine::PlainLog::Info(message);
    case Severity::Warning:
        return Engine::PlainLog::Warning(message);
    case Severity::Error:
        return Engine::PlainLog::Error(message);
    // A severity that combines several flags, or has none, matches no case and is dropped.
    default:
        return;
    }
}

void ConsoleOutput::Log(const std::string& message, std::uint32_t, Severity severity, const Engine::SceneObject*)
{
    // The message is an argument and not the format, so a percent sign in it is printed as it
    // stands.
    if (severity == Severity::Info || severity == Severity::Warning || severity == Severity::Error)
        std::printf("%s\n", message.c_str());
}

} // namespace Halvern::FilteredLogger::Output

namespace Halvern {
namespace {

// For events that are wired in scenes.
struct LogEvents {
    static void Info(const std::string& text) { Log::Info(text); }
    static void Warning(const std::string& text) { Log::Warning(text); }
    static void Error(const std::string& text) { Log::Error(text); }
};

} // namespace

void DescribeLoggerOutputs(Engine::Types& types)
{
    using namespace FilteredLogger;
    types.Add<ILoggerOutput>("Halvern.FilteredLogger.ILoggerOutput").Interface();
    types.Add<Output::VantorOutput>("Halvern.FilteredLogger.Output.VantorOutput").Base<ILoggerOutput>();
    types.Add<Output::ConsoleOutput>("Halvern.FilteredLogger.Output.ConsoleOutput").Base<ILoggerOutput>();
    types.Add<LogEvents>("Halvern.FilteredLogger.LogEvents")
        .Operation("Info", &LogEvents::Info)
        .Operation("Warning", &LogEvents::Warning)
        .Operation("Error", &LogEvents::Error);
}

} // namespace Halvern
