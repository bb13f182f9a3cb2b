/*
 * Reads amounts strictly from text and keeps a running revenue total in the preferences. The
 * constructor loads the total through ReadAmount; Increase adds to it and stores it at once, so
 * the next run goes on from there.
 */
#include "RemoteConfig/BusinessRules/LifetimeRevenue.h"

#include "Engine/Store/Preferences.h"

#include <algorithm>
#include <charconv>
#include <cmath>

namespace Halvern::BusinessLogic {

std::optional<double> ReadAmount(std::string_view text)
{
    constexpr std::string_view blanks = " \t\r\n";
    // For blanks alone, npos + 1 wraps to 0 and leaves an empty text, which from_chars rejects.
    text = text.substr(0, text.find_last_not_of(blanks) + 1);
    text.remove_prefix(std::min(text.find_first_not_of(blanks), text.size()));
    // from_chars takes a minus but no plus.
    text.remove_prefix(text.starts_with('+'));
    double amount = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), amount);
    // Rejects "5 USD", where end stops early, and "inf" or "nan", which from_chars accepts.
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
