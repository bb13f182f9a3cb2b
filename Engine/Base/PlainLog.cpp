#include "Engine/Base/PlainLog.h"

#include <atomic>
#include <cstdio>
#include <exception>
#include <mutex>
#include <string>
#include <utility>

namespace Engine::PlainLog {
namespace {

std::atomic<Level> lowest = Level::Warning;

// Recursive: a sink may log.
std::recursive_mutex& Lock()
{
    static auto* lock = new std::recursive_mutex;
    return *lock;
}

Sink& CurrentSink()
{
    static auto* sink = new Sink;
    return *sink;
}

} // namespace

void Write(Level level, std::string_view message)
{
    std::scoped_lock guard(Lock());
    if (CurrentSink()) {
        CurrentSink()(level, message);
        return;
    }
    if (level < lowest)
        return;
    const char* prefix = level == Level::Error ? "Error: " : level == Level::Warning ? "Warning: " : "";
    std::fprintf(stderr, "%s%.*s\n", prefix, static_cast<int>(message.size()), message.data());
}

void CurrentException(std::string_view origin)
{
    std::string text = "An exception left ";
    text += origin;
    text += ": ";
    try {
        throw;
    } catch (const std::exception& exception) {
        text += exception.what();
    } catch (...) {
        text += "of an unknown type";
    }
    Error(text);
}

void SetLevel(Level level)
{
    lowest = level;
}

Sink SetSink(Sink sink)
{
    std::scoped_lock guard(Lock());
    return std::exchange(CurrentSink(), std::move(sink));
}

} // namespace Engine::PlainLog
