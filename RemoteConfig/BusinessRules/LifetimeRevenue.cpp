#include "RemoteConfig/BusinessRules/LifetimeRevenue.h"

#include "Engine/Store/Preferences.h"

#include <charconv>
#include <cmath>

namespace Halvern::BusinessLogic {

std::optional<double> ReadAmount(std::string_view text)
{
    double amount = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), amount);
    if (error != std::errc() || end != text.data() + text.size() || !std::isfinite(amount))
        return std::nullopt;
    return amount;
}

LifetimeRevenue::LifetimeRevenue(std::string prefsKey)
    : prefsKey(std::move(prefsKey))
    , lifetimeRevenue(ReadAmount(Engine::Preferences::GetText(this->prefsKey)).value_or(0))
{
}

void LifetimeRevenue::Increase(double revenue)
{
    if (!std::isfinite(revenue) || revenue <= 0)
        return;
    lifetimeRevenue += revenue;
    Engine::Preferences::SetText(prefsKey, fmt::to_string(lifetimeRevenue));
}

} // namespace Halvern::BusinessLogic
