#pragma once

#include <chrono>
#include <optional>
#include <string>

// Moments as they are stored: ISO 8601, such as "2026-12-19T08:30:00.0000000Z".
namespace UtcTime {

using Moment = std::chrono::time_point<std::chrono::system_clock, std::chrono::microseconds>;

Moment Now();
std::string Write(Moment moment);
// To the second. None for any other text.
std::optional<Moment> Read(const std::string& text);

} // namespace UtcTime
