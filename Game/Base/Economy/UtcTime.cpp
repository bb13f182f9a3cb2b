/*
 * Takes the present moment from the system clock and turns moments into UTC text and back.
 */
#include "Game/Base/Economy/UtcTime.h"

#include <ctime>
#include <fmt/chrono.h>

UtcTime::Moment UtcTime::Now()
{
    return std::chrono::floor<Moment::duration>(std::chrono::system_clock::now());
}

std::string UtcTime::Write(Moment moment)
{
    const auto whole = std::chrono::floor<std::chrono::seconds>(moment);
    const std::time_t seconds = whole.time_since_epoch().count();
    // Six digits of microseconds and a literal 0 make seven: 1500 microseconds are written as
    // ".0015000Z".
    return fmt::format("{:%FT%T}.{:06}0Z", fmt::gmtime(seconds), (moment - whole).count());
}

std::optional<UtcTime::Moment> UtcTime::Read(const std::string& text)
{
    std::tm time{};
    if (!text.ends_with('Z') || !strptime(text.c_str(), "%Y-%m-%dT%H:%M:%S", &time))
        return std::nullopt;
    // timegm takes the fields as UTC, where mktime would apply the local time zone.
    return Moment(std::chrono::seconds(timegm(&time)));
}
