#pragma once

#include "Core/Logging/Format.h"

#include <cstdint>
#include <functional>
#include <source_location>
#include <string>
#include <string_view>

namespace Engine {
class SceneObject;
}

namespace Halvern {

// One bit each; a filter is any combination.
enum class Severity : std::int32_t { None = 0, Info = 1, Warning = 2, Error = 4, All = 7 };

constexpr bool HasAny(Severity filter, Severity severity)
{
    return (static_cast<std::int32_t>(filter) & static_cast<std::int32_t>(severity)) != 0;
}

namespace FilteredLogger {
class Logger;
}

// A text, or a function that returns one and is called only when the message is shown. Lives as long as the call that
// it is an argument of.
struct LogMessage {
    template<class Text>
        requires std::convertible_to<const Text&, std::string_view>
    LogMessage(const Text& message, std::source_location caller = std::source_location::current())
        : text([view = std::string_view(message)] { return std::string(view); })
        , caller(caller)
    {
    }
    template<std::invocable Builder>
    LogMessage(const Builder& builder, std::source_location caller = std::source_location::current())
        : text(std::cref(builder))
        , caller(caller)
    {
    }

    std::function<std::string()> text;
    std::source_location caller;
};

// What a message may have besides its text.
struct LogOptions {
    std::uint32_t priority = 0;                   // A category hides the messages below its minimum.
    const Engine::SceneObject* context = nullptr; // What the message is about. Main thread only.
};

// Where every module writes its messages. Any thread; costs no allocation while nobody shows the message.
//
//     Log::Warning("The road has no lanes.");
//     Log::InfoFormat("{0} of {1} houses stand.", standing, all);
//     Log::Error("The door has no hinge.", {.context = &Object()});
class Log {
public:
    static void Info(const LogMessage& message, LogOptions options = {}) { Write(Severity::Info, message, options); }
    static void Warning(const LogMessage& message, LogOptions options = {})
    {
        Write(Severity::Warning, message, options);
    }
    static void Error(const LogMessage& message, LogOptions options = {}) { Write(Severity::Error, message, options); }

    template<class... Args>
    static void InfoFormat(FormatText<Args...> format, const Args&... values)
    {
        WriteFormat(Severity::Info, {}, format, values...);
    }
    template<class... Args>
    static void WarningFormat(FormatText<Args...> format, const Args&... values)
    {
        WriteFormat(Severity::Warning, {}, format, values...);
    }
    template<class... Args>
    static void ErrorFormat(FormatText<Args...> format, const Args&... values)
    {
        WriteFormat(Severity::Error, {}, format, values...);
    }

    template<class... Args>
    static void InfoFormat(LogOptions options, FormatText<Args...> format, const Args&... values)
    {
        WriteFormat(Severity::Info, options, format, values...);
    }
    template<class... Args>
    static void WarningFormat(LogOptions options, FormatText<Args...> format, const Args&... values)
    {
        WriteFormat(Severity::Warning, options, format, values...);
    }
    template<class... Args>
    static void ErrorFormat(LogOptions options, FormatText<Args...> format, const Args&... values)
    {
        WriteFormat(Severity::Error, options, format, values...);
    }

    // Would a message from here be shown?
    static bool CanDisplayLog(
        Severity severity, std::uint32_t priority = 0, std::source_location caller = std::source_location::current());

    // The one that decides what is shown where.
    static FilteredLogger::Logger& Logger();

private:
    static void Write(Severity severity, const LogMessage& message, LogOptions options);

    template<class... Args>
    static void WriteFormat(
        Severity severity, LogOptions options, const BasicFormatText<Args...>& format, const Args&... values)
    {
        const auto build = [&] { return fmt::format(format.text, Shown(values)...); };
        Write(severity, LogMessage(build, format.caller), options);
    }
};

} // namespace Halvern
