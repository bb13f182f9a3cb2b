/*
 * Writes analytics events to the log, each with one parameter, and drops them while the remote
 * values are not loaded.
 */
#include "Game/Monetisation/EventManager.h"

#include "Game/Monetisation/QuixPluginsBinding.h"

#include <array>

namespace {

void SendEvent(std::string_view name, std::string_view parameter, std::string_view value)
{
    if (QuixPluginsBinding::IsReady())
        Log::InfoFormat("Analytics event {0}: {1} = {2}", name, parameter, value);
}

} // namespace

void EventManager::SendEventMissionCompleted(int level)
{
    constexpr std::array names{
        "MISSION_COMPLETED_0_9", "MISSION_COMPLETED_10_19", "MISSION_COMPLETED_20_29", "MISSION_COMPLETED_30_PLUS"};
    // Level 7 gives index 0 and level 25 gives 2; level 95 gives 9, which is clamped to 3, the
    // last name.
    SendEvent(names[static_cast<std::size_t>(std::clamp(level / 10, 0, 3))], "MISSION_ID", std::to_string(level));
}

void EventManager::SendEventVideoAdCompleted(BonusType bonusType)
{
    constexpr std::array names{"mission_completed_reward", "video_button_reward", "upgrade_button_video_reward",
        "ad_breark_video_reward", "video_atm_reward", "video_offline_earnings", "video_multiplier_reward"};
    // The enum's value is the index, so the names must keep its order. A value past the last name
    // makes at() throw.
    SendEvent("VIDEO_AD_COMPLETED", "BONUS_TYPE", names.at(static_cast<std::size_t>(bonusType)));
}
