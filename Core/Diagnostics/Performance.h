#pragma once

#include <chrono>
#include <cstdint>
#include <optional>
#include <ratio>
#include <string>
#include <string_view>

// Stopwatches by name, for a quick look at what takes time. They read the system's clock. Main thread only.
namespace Halvern::Diagnostics::Performance {

using Ticks = std::chrono::duration<std::int64_t, std::ratio<1, 10'000'000>>;

// Starts from zero, also when it runs already.
void StartExecution(const std::string& key);
// Stops and logs the time. The key keeps it.
void EndExecution(std::string_view key);
// None, which is logged, for a key that was never started.
std::optional<Ticks> TryGetExecutionTime(std::string_view key);

// Mark a stretch for a profiler. They do nothing: this build has none.
inline void BeginProfilerSample(std::string_view /*sampleName*/) { }
inline void EndProfilerSample() { }

} // namespace Halvern::Diagnostics::Performance
