/*
 * Keeps a stored flag for a dot and judges it anew once more than 300 seconds have passed since
 * the stored time.
 */
#include "Game/Economy/AttentionDot.h"

#include "Game/Economy/StoredValue.h"

#include <fmt/chrono.h>

#include <ctime>

namespace {

constexpr double RestSeconds = 300;
constexpr int StoredTrue = 5;

std::time_t ReadTime(const std::string& text)
{
    std::tm time{};
    // Text that does not parse gives 0, the start of 1970, so a judgement is due at once.
    return strptime(text.c_str(), "%Y-%m-%dT%H:%M:%SZ", &time) ? timegm(&time) : 0;
}

} // namespace

bool AttentionDot::IsShown() const
{
    return StoredFlag{flagKey, StoredTrue}.Get();
}

void AttentionDot::Clear() const
{
    StoredFlag{flagKey, StoredTrue}.Set(false);
}

void AttentionDot::JudgeIfDue(const std::function<bool()>& canBuySomething) const
{
    const StoredValue<std::string> lastTime{timeKey};
    const std::time_t now = std::time(nullptr);
    if (std::difftime(now, ReadTime(lastTime.Get())) <= RestSeconds)
        return;
    StoredFlag{flagKey, StoredTrue}.Set(canBuySomething());
    // UTC, in the very format that ReadTime parses; the two must change together.
    lastTime.Set(fmt::format("{:%FT%TZ}", fmt::gmtime(now)));
}
