#include "Game/Base/Economy/KiloFormat.h"

#include <cmath>
#include <fmt/format.h>

namespace {

// Halves go up. Without zeros at the end.
std::string Shorten(int number, int unitSize, int decimals, char unit)
{
    const double steps = decimals == 1 ? 10 : 100;
    std::string text = fmt::format("{:.{}f}", std::round(number * steps / unitSize) / steps, decimals);
    text.erase(text.find_last_not_of('0') + 1);
    if (text.back() == '.')
        text.pop_back();
    return text + unit;
}

} // namespace

std::string KiloFormat(int number)
{
    if (number >= 1'000'000)
        return Shorten(number, 1'000'000, number >= 100'000'000 ? 1 : 2, 'M');
    if (number >= 10'000)
        return Shorten(number, 1'000, number >= 100'000 ? 1 : 2, 'K');
    return WithSeparators(number);
}

std::string WithSeparators(int number)
{
    std::string text = std::to_string(number);
    const std::size_t firstDigit = number < 0 ? 1 : 0;
    for (std::size_t place = text.size(); place > firstDigit + 3;)
        text.insert(place -= 3, ",");
    return text;
}
