/*
 * Shortens large counts for display, with fewer decimals as they grow. Negative numbers fail both
 * tests and are written in full.
 */
#include "Game/Base/Economy/KiloFormat.h"

#include "Core/Text/LocalizedText.h"

using Halvern::LocalizedNumber;

std::string KiloFormat(int number)
{
    if (number >= 1'000'000)
        return LocalizedNumber(number / 1e6, number >= 100'000'000 ? 1 : 2) + 'M';
    if (number >= 10'000)
        return LocalizedNumber(number / 1e3, number >= 100'000 ? 1 : 2) + 'K';
    return WithSeparators(number);
}

std::string WithSeparators(int number)
{
    return LocalizedNumber(number);
}
