/*
 * Writes points in time and spans as text and reads such text back with sscanf. Both readers copy
 * the view first, since sscanf needs a terminating zero, then move a pointer through the copy:
 * date or day count, then ReadClock for hours to seconds. Anything left over makes the read fail,
 * and the result is assigned last.
 */
#include "Core/Text/TimeText.h"

#include <fmt/format.h>

#include <cctype>
#include <cstdio>

namespace Halvern {
namespace {

using namespace std::chrono;

// Reads "07:08:09.25" from the place on; the place moves past it.
bool ReadClock(const char*& text, TimeSpan& span)
{
    unsigned hour = 0;
    unsigned minute = 0;
    double second = 0;
    int length = 0;
    // Seconds may be missing and then stay 0. Hours end at 23, so a longer span must bring a day
    // count.
    if (std::sscanf(text, "%2u:%2u%n", &hour, &minute, &length) != 2 || hour > 23 || minute > 59)
        return false;
    text += length;
    if (*text == ':') {
        if (std::sscanf(text, ":%lf%n", &second, &length) != 1 || !(second >= 0 && second < 60))
            return false;
        text += length;
    }
    span = hours(hour) + minutes(minute) + round<TimeSpan>(duration<double>(second));
    return true;
}

} // namespace

std::string ToText(TimePoint time)
{
    // Floor, not a cast toward zero: before 1970 the time of day would otherwise be negative.
    const auto day = floor<days>(time);
    const year_month_day date(day);
    const hh_mm_ss clock(floor<seconds>(time - day));
    return fmt::format("{:04}-{:02}-{:02}T{:02}:{:02}:{:02}", static_cast<int>(date.year()),
        static_cast<unsigned>(date.month()), static_cast<unsigned>(date.day()), clock.hours().count(),
        clock.minutes().count(), clock.seconds().count());
}

std::string ToText(TimeSpan span)
{
    const auto size = abs(span);
    const auto day = duration_cast<days>(size);
    const hh_mm_ss clock(floor<seconds>(size - day));
    const auto fraction = size - floor<seconds>(size);
    std::string text = span < TimeSpan::zero() ? "-" : "";
    if (day.count() > 0)
        text += fmt::format("{}.", day.count());
    text += fmt::format("{:02}:{:02}:{:02}", clock.hours().count(), clock.minutes().count(), clock.seconds().count());
    return fraction.count() > 0 ? text + fmt::format(".{:07}", fraction.count()) : text;
}

bool ReadTime(std::string_view text, TimePoint& time)
{
    const std::string copy(text);
    const char* rest = copy.c_str();
    int years = 0;
    unsigned month = 0;
    unsigned day = 0;
    int length = 0;
    if (std::sscanf(rest, "%4d-%2u-%2u%n", &years, &month, &day, &length) != 3
        && std::sscanf(rest, "%2u/%2u/%4d%n", &month, &day, &years, &length) != 3)
        return false;
    const year_month_day date{year(years), std::chrono::month(month), std::chrono::day(day)};
    if (!date.ok())
        return false;
    rest += length;
    TimeSpan clock{};
    if ((*rest == 'T' || *rest == ' ') && !ReadClock(++rest, clock))
        return false;
    TimeSpan zone{};
    if (*rest == 'Z')
        rest++;
    else if (const char sign = *rest; sign == '+' || sign == '-') {
        if (!ReadClock(++rest, zone))
            return false;
        zone = sign == '-' ? -zone : zone;
    }
    if (*rest)
        return false;
    // A zone ahead of UTC is subtracted: 07:08:09+01:00 becomes 06:08:09.
    time = sys_days(date) + clock - zone;
    return true;
}

bool ReadSpan(std::string_view text, TimeSpan& span)
{
    const std::string copy(text);
    const char* rest = copy.c_str();
    const bool isNegative = *rest == '-';
    rest += isNegative;
    if (!std::isdigit(static_cast<unsigned char>(*rest)))
        return false;
    int count = 0;
    int length = 0;
    // A number means days only if a point or the end follows: "1.02:00:00" gives 1 and leaves
    // "02:00:00", while in "02:00:00" the 2 is dropped and the clock is read from the start.
    if (std::sscanf(rest, "%8d%n", &count, &length) == 1 && (rest[length] == '.' || !rest[length]))
        rest += length + (rest[length] == '.');
    else
        count = 0;
    TimeSpan clock{};
    if ((*rest && !ReadClock(rest, clock)) || *rest)
        return false;
    // Eight digits can name more days than 64 bits of ticks hold, about 10.7 million, so this
    // comes before the sum.
    if (days(count) > floor<days>(TimeSpan::max() - clock))
        return false;
    span = days(count) + clock;
    if (isNegative)
        span = -span;
    return true;
}

} // namespace Halvern
