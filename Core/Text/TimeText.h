#pragma once

#include <chrono>
#include <cstdint>
#include <ratio>
#include <string>
#include <string_view>

// Points in time and spans as fields hold them and as they stand in JSON. All times are UTC.
namespace Halvern {

using TimeSpan = std::chrono::duration<std::int64_t, std::ratio<1, 10'000'000>>;
using TimePoint = std::chrono::sys_time<TimeSpan>;

// "2024-03-05T07:08:09"
std::string ToText(TimePoint time);
// "1.02:00:00": days, hours, minutes, seconds, and ".5000000" for a fraction.
std::string ToText(TimeSpan span);

// Also reads a date alone, "03/05/2024 07:08:09", fractions of a second, and a zone ("Z", "+01:00"). False, and nothing
// is changed, for anything else.
bool ReadTime(std::string_view text, TimePoint& time);
bool ReadSpan(std::string_view text, TimeSpan& span);

} // namespace Halvern
