/*
 * Counts game time down to a forced interstitial, in a Countdown that belongs to the World and not
 * to the component. It begins once the remote values are loaded; OnUpdate then takes off each
 * frame's time and, at zero, sets the next interval and asks QuixPluginsBinding for the
 * advertisement. A watched video or an absorbed player goes through the same ResetInterval.
 */
#include "Game/Front/Monetisation/GameplayInterstitials.h"

#include "Engine/Objects/World.h"
#include "Engine/Types/Types.h"
#include "Game/Base/Absorbed.h"
#include "Game/Front/Monetisation/QuixPluginsBinding.h"
#include "Game/Front/Monetisation/RemoteValue.h"
#include "Game/Missions/MissionController.h"

#include <algorithm>
#include <limits>
#include <utility>

namespace {

constexpr float IntervalWithoutComponent = 180;

// Goes on when the game scene is loaded anew.
struct Countdown {
    bool hasBegun = false;
    float secondsLeft = 120;
};

Countdown& TheCountdown()
{
    return World::Current().Room<Countdown>();
}

} // namespace

float GameplayInterstitials::TimeToInterstitial()
{
    return TheCountdown().secondsLeft;
}

void GameplayInterstitials::OnWake()
{
    Ins = *this;
    if (RemoteValue::IsRemoteConfigLoaded())
        QuixInited();
    else
        Listen(RemoteValue::RemoteConfigLoadingSucceeded(), [this] { QuixInited(); });
    Listen(QuixPluginsBinding::OnVideoWatchedAction(), [](BonusType) { ResetInterval(); });
    Listen(OnPlayerAbsorbedEvent(), &ResetInterval);
}

void GameplayInterstitials::QuixInited() const
{
    // The exchange gives back the old flag, so only the first call sets the start value. A
    // component that wakes later leaves the running count alone.
    if (!std::exchange(TheCountdown().hasBegun, true))
        TheCountdown().secondsLeft = RemoteValue::GetParameter(RemoteKeys::ForcedFirstShowing, startInterval);
}

void GameplayInterstitials::ResetInterval()
{
    auto& [hasBegun, secondsLeft] = TheCountdown();
    if (!hasBegun)
        return;
    const float interval = Ins ? Ins->defaultInterval : IntervalWithoutComponent;
    // This can lengthen the wait but not shorten it: with an interval of 120, 40 seconds left
    // become 120, while 300 stay 300.
    secondsLeft = std::max(secondsLeft, RemoteValue::GetParameter(RemoteKeys::ForcedInterval, interval));
    const int lastMission = RemoteValue::GetParameter(RemoteKeys::ForcedUntilMission);
    const auto& missions = MissionController::Ins;
    // So large a float does not change when a frame's time is taken off, and the maximum above
    // keeps it through later resets.
    if ((missions && missions->CurrentMission() >= lastMission) || MissionController::IsNextLevel())
        secondsLeft = std::numeric_limits<float>::max();
}

void GameplayInterstitials::OnUpdate()
{
    auto& [hasBegun, secondsLeft] = TheCountdown();
    if (!hasBegun)
        return;
    secondsLeft -= Clock::FrameTime();
    if (secondsLeft > 0)
        return;
    // Comes before the request, so the wait starts anew even where there is no binding to ask.
    ResetInterval();
    if (QuixPluginsBinding* binding = QuixPluginsBinding::Instance())
        binding->TryShowInterstitialByAdBreak();
}

void DescribeGameplayInterstitials(Engine::Types& types)
{
    types.Add<GameplayInterstitials>("GameplayInterstitials")
        .Base<Component>()
        .Field("startInterval", &GameplayInterstitials::startInterval)
        .Field("defaultInterval", &GameplayInterstitials::defaultInterval);
}
