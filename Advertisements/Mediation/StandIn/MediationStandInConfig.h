#pragma once

#include "Core/Configuration/ConfigNode.h"

namespace Halvern::Advertisements::LevelPlay {

// How the test advertisements behave. Times are seconds of real time.
struct MediationStandInConfig final : ConfigNode {
    static constexpr const char* ConfigKey = "mediationStandIn";

    float startSeconds = 0.2f;
    int failedStarts = 0; // How many fail until one succeeds.
    float loadSeconds = 0.5f;
    int lostLoads = 0;     // How many are never answered until one is.
    float noFillShare = 0; // How many of the loads find nothing, from 0 to 1.
    int seed = 1;
    float interstitialSeconds = 5; // Until it may be closed.
    float rewardedSeconds = 10;    // Until it pays.

    bool Validate() override;
};

} // namespace Halvern::Advertisements::LevelPlay
