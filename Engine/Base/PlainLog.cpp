/*
 * An entry goes to the living listeners first, then to the sink if one is set, and otherwise to
 * the standard error output if its level is high enough. One lock covers writing and each change
 * of sink or listeners. Listeners are held weakly, so dropping the pointer that Listen returned
 * ends the listening.
 */
#include "Engine/Base/PlainLog.h"

#include "Engine/Base/LogListener.h"

#include <atomic>
#include <cstdio>
#include <exception>
#include <mutex>
#include <string>
#include <utility>
#include <vector>

namespace Engine::PlainLog {
namespace {

std::atomic<Level> lowest = Level::Warning;

// Recursive: a sink may log.
std::recursive_mutex& Lock()
{
    // Never freed, like the sink and the list, so the destructor of a static can still log.
    static auto* lock = new std::recursive_mutex;
    return *lock;
}

Sink& CurrentSink()
{
    static auto* sink = new Sink;
    return *sink;
}

std::vector<std::weak_ptr<const Sink>>& Listeners()
{
    static auto* listeners = new std::vector<std::weak_ptr<const Sink>>;
    return *listeners;
}

} // namespace

void Write(Level level, std::string_view message)
{
    std::scoped_lock guard(Lock());
    // Walks a copy, since a listener may call Listen and change the list.
    for (const auto& known : std::vector(Listeners())) {
        if (const auto listener = known.lock())
            (*listener)(level, message);
    }
    if (CurrentSink()) {
        CurrentSink()(level, message);
        return;
    }
    if (level < lowest)
        return;
    const char* prefix = level == Level::Error ? "Error: " : level == Level::Warning ? "Warning: " : "";
    // The length is passed along because a string_view need not end in a null character.
    std::fprintf(stderr, "%s%.*s\n", prefix, static_cast<int>(message.size()), message.data());
}

void CurrentException(std::string_view origin)
{
    std::string text = "An exception left ";
    text += origin;
    text += ": ";
    try {
        // Raises the exception being handled once more to learn its type; outside a catch block
        // this would end the program.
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

std::shared_ptr<const Sink> Listen(Sink listener)
{
    std::scoped_lock guard(Lock());
    std::erase_if(Listeners(), [](const auto& known) { return known.expired(); });
    auto result = std::make_shared<const Sink>(std::move(listener));
    Listeners().push_back(result);
    return result;
}

} // namespace Engine::PlainLog
