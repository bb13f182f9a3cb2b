#pragma once

#include <array>
#include <string_view>

// What a rewarded video is watched for. The names are those of the placements.
enum class BonusType {
    none = -1,
    mission_completed_reward,
    video_button_reward,
    upgrade_button_video_reward,
    ad_breark_video_reward,
    video_atm_reward,
    video_offline_earnings,
    video_multiplier_reward,
};

// Not for none.
constexpr std::string_view NameOf(BonusType bonus)
{
    constexpr std::array names{"mission_completed_reward", "video_button_reward", "upgrade_button_video_reward",
        "ad_breark_video_reward", "video_atm_reward", "video_offline_earnings", "video_multiplier_reward"};
    return names.at(static_cast<std::size_t>(bonus));
}
