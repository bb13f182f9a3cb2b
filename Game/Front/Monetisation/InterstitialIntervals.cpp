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
    isFree = isFree && settings.freeGames > 0;
    if (std::exchange(hasBegun, true) || settings.startTimeInterval < 0.5f)
        return;
    occasions = 0;
    dueTime = Clock::RealTime() + settings.startTimeInterval;
}

bool InterstitialIntervals::IsDue(const InterstitialSettings& settings)
{
    ++occasions;
    if (isFree) {
        if (occasions <= settings.freeGames)
            return false;
        isFree = false;
        ForceOnNextShow(settings, false);
    }
    const bool isCountDue = occasions >= settings.interval;
    const bool isTimeDue = Clock::RealTime() >= dueTime;
    return settings.needsBoth ? isCountDue && isTimeDue : isCountDue || isTimeDue;
}

void InterstitialIntervals::Reset(const InterstitialSettings& settings, bool counter, bool time)
{
    if (counter)
        occasions = 0;
    if (time)
        dueTime = Clock::RealTime() + settings.timeInterval;
}

void InterstitialIntervals::ForceOnNextShow(const InterstitialSettings& settings, bool resetAlsoTime)
{
    occasions = settings.interval + 1;
    if (resetAlsoTime)
        dueTime = 0;
}
