/*
 * Measures named stretches of time with the steady clock. StartExecution stores a starting point
 * under a key, EndExecution freezes the time passed, and TryGetExecutionTime gives the frozen time
 * or, while the stopwatch runs, the time so far. All three share one map without a lock, and its
 * entries are never removed.
 */
#include "Core/Diagnostics/Performance.h"

#include "Core/Logging/Log.h"

#include <functional>
#include <map>

namespace Halvern::Diagnostics {
namespace {

using std::chrono::steady_clock;

struct Stopwatch {
    steady_clock::time_point start;
    std::optional<Performance::Ticks> elapsed; // None while it runs.
};

// Never deleted, so it can still be used while other statics are destroyed. std::less<> lets find
// take a string_view without building a string.
std::map<std::string, Stopwatch, std::less<>>& RegisteredExecutions()
{
    static auto* executions = new std::map<std::string, Stopwatch, std::less<>>;
    return *executions;
}

Performance::Ticks Elapsed(const Stopwatch& stopwatch)
{
    return stopwatch.elapsed.value_or(
        std::chrono::duration_cast<Performance::Ticks>(steady_clock::now() - stopwatch.start));
}

} // namespace

void Performance::StartExecution(const std::string& key)
{
    RegisteredExecutions()[key] = {steady_clock::now(), std::nullopt};
}

void Performance::EndExecution(std::string_view key)
{
    const auto found = RegisteredExecutions().find(key);
    if (found == RegisteredExecutions().end()) {
        Log::InfoFormat("Performance: The key \"{0}\" not being currently measured. ignoring", key);
        return;
    }
    // Ending a key twice gives the first time again, since a stored time wins over the clock.
    const Ticks elapsed = Elapsed(found->second);
    found->second.elapsed = elapsed;
    // Cuts off fractions: 19,999 ticks are logged as 1 ms.
    const auto milliseconds = std::chrono::duration_cast<std::chrono::milliseconds>(elapsed);
    Log::InfoFormat(
        "Performance: Execution of \"{0}\" took {1} ms ({2} ticks)", key, milliseconds.count(), elapsed.count());
}

std::optional<Performance::Ticks> Performance::TryGetExecutionTime(std::string_view key)
{
    const auto found = RegisteredExecutions().find(key);
    if (found != RegisteredExecutions().end())
        return Elapsed(found->second);
    Log::InfoFormat("Performance: The key \"{0}\" has not been measured", key);
    return std::nullopt;
}

} // namespace Halvern::Diagnostics
