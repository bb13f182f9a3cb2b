#pragma once

#include <optional>
#include <string>
#include <string_view>

namespace Halvern::BusinessLogic {

// "0.05"; "+0.05" with blanks around it too. None for a text that is no amount.
std::optional<double> ReadAmount(std::string_view text);

// What the player has brought in all runs, in US dollars.
class LifetimeRevenue {
public:
    // A stored text that is no number counts as 0.
    explicit LifetimeRevenue(std::string prefsKey);

    double Revenue() const { return lifetimeRevenue; }
    void Increase(double revenue); // Never goes down.

private:
    std::string prefsKey;
    double lifetimeRevenue = 0;
};

} // namespace Halvern::BusinessLogic
