/*
 * Stores whether a store calls for a visit, asking canBuySomething again only when the last
 * judgement is unreadable, in the future or over five minutes old.
 */
#include "Game/Base/Economy/AttentionDot.h"

#include "Game/Base/Economy/StoredValue.h"
#include "Game/Base/Economy/UtcTime.h"

namespace {

constexpr std::chrono::minutes Rest{5};
constexpr int StoredTrue = 5;

} // namespace

bool AttentionDot::IsShown() const
{
    return StoredFlag{flagKey, StoredTrue}.Get();
}

void AttentionDot::Clear() const
{
    // Leaves the time alone, so JudgeIfDue cannot bring the dot back before the rest is over.
    StoredFlag{flagKey, StoredTrue}.Set(false);
}

void AttentionDot::JudgeIfDue(const std::function<bool()>& canBuySomething) const
{
    const StoredValue<std::string> lastTime{timeKey};
    const UtcTime::Moment now = UtcTime::Now();
    // One in the future was taken from a clock that was ahead.
    if (const auto last = UtcTime::Read(lastTime.Get()); last && *last <= now && now - *last <= Rest)
        return;
    StoredFlag{flagKey, StoredTrue}.Set(canBuySomething());
    lastTime.Set(UtcTime::Write(now));
}
