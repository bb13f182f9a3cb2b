/*
 * Decides whether an interstitial is due, from a count of occasions and a due time that all
 * callers share through the World. Begin comes with the settings, each IsDue counts one occasion,
 * and Reset and ForceOnNextShow set what the next one is measured by.
 */
#include "Game/Front/Monetisation/InterstitialIntervals.h"

#include "Engine/Objects/World.h"
#include "Game/Base/Names.h"

#include <utility>

InterstitialIntervals& InterstitialIntervals::Current()
{
    return World::Current().Room<InterstitialIntervals>();
}

void InterstitialIntervals::Begin(const InterstitialSettings& settings)
{
    isFree = isFree && settings.END_AD_FREE_GAMES > 0;
    if (std::exchange(hasBegun, true) || settings.END_AD_START_TIME_INTERVAL < 0.5f)
        return;
    occasions = 0;
    dueTime = Clock::RealTime() + settings.END_AD_START_TIME_INTERVAL;
}

bool InterstitialIntervals::IsDue(const InterstitialSettings& settings)
{
    ++occasions;
    if (isFree) {
        // With END_AD_FREE_GAMES at 2, the first two occasions are refused. The third has its
        // count forced, so only the time can still hold it back, and only where both are needed.
        if (occasions <= settings.END_AD_FREE_GAMES)
            return false;
        isFree = false;
        ForceOnNextShow(settings, false);
    }
    const bool isCountDue = occasions >= settings.END_AD_INTERVAL;
    const bool isTimeDue = Clock::RealTime() >= dueTime;
    return settings.interstitialIntervalDependencyAND ? isCountDue && isTimeDue : isCountDue || isTimeDue;
}

void InterstitialIntervals::Reset(const InterstitialSettings& settings, bool counter, bool time)
{
    if (counter)
        occasions = 0;
    if (time)
        dueTime = Clock::RealTime() + settings.END_AD_TIME_INTERVAL;
}

void InterstitialIntervals::ForceOnNextShow(const InterstitialSettings& settings, bool resetAlsoTime)
{
    occasions = settings.END_AD_INTERVAL + 1;
    if (resetAlsoTime)
        dueTime = 0;
}
