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
    StoredFlag{flagKey, StoredTrue}.Set(false);
}

void AttentionDot::JudgeIfDue(const std::function<bool()>& canBuySomething) const
{
    const StoredValue<std::string> lastTime{timeKey};
    const UtcTime::Moment now = UtcTime::Now();
    if (now - UtcTime::Read(lastTime.Get()).value_or(UtcTime::Moment()) <= Rest)
        return;
    StoredFlag{flagKey, StoredTrue}.Set(canBuySomething());
    lastTime.Set(UtcTime::Write(now));
}
