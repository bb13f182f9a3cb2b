/*
 * Hands analytics events to the Firebase service if there is one. The two events with a fixed
 * meaning are dropped, not kept for later, while QuixPluginsBinding is not ready.
 */
#include "Game/Front/Monetisation/EventManager.h"

#include "Core/Services/Core.h"
#include "Core/Services/Interfaces/IFirebaseService.h"
#include "Game/Front/Monetisation/QuixPluginsBinding.h"

#include <algorithm>
#include <array>

void EventManager::SendEvent(const std::string& name, const Halvern::EventParameters& parameters)
{
    Core::Try<Halvern::Firebase::IFirebaseService>([&](auto& analytics) { analytics.LogEvent(name, parameters); });
}

void EventManager::SendEventMissionCompleted(int level)
{
    constexpr std::array names{
        "MISSION_COMPLETED_0_9", "MISSION_COMPLETED_10_19", "MISSION_COMPLETED_20_29", "MISSION_COMPLETED_30_PLUS"};
    // The tens of the level choose the name, held to the four there are: 7 gives index 0, 25 gives
    // 2, and 30 and 120 both give 3.
    if (QuixPluginsBinding::IsReady())
        SendEvent(
            names[static_cast<std::size_t>(std::clamp(level / 10, 0, 3))], {{"MISSION_ID", std::to_string(level)}});
}

void EventManager::SendEventVideoAdCompleted(BonusType bonusType)
{
    if (QuixPluginsBinding::IsReady())
        SendEvent("VIDEO_AD_COMPLETED", {{"BONUS_TYPE", std::string(NameOf(bonusType))}});
}
