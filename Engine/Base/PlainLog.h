#pragma once

#include <functional>
#include <string_view>

// The engine's plain log: one line an entry, to the standard error output. Any thread.
namespace Engine::PlainLog {

enum class Level { Info, Warning, Error };

using Sink = std::function<void(Level, std::string_view)>;

void Write(Level level, std::string_view message);
inline void Info(std::string_view message)
{
    Write(Level::Info, message);
}
inline void Warning(std::string_view message)
{
    Write(Level::Warning, message);
}
inline void Error(std::string_view message)
{
    Write(Level::Error, message);
}

// Inside a catch block: logs what was thrown as an error that came out of the named place.
void CurrentException(std::string_view origin);

// Entries below this level are not written. Warnings by default.
void SetLevel(Level level);

// Hears every entry, shown or not, in place of the standard error output; an empty one brings that back. Returns the
// one that stood before.
Sink SetSink(Sink sink);

} // namespace Engine::PlainLog
