#pragma once

#include <string_view>

// A job site that tells how far its work has come.
struct MissionProgressInterface {
    // What most sites answer for a type that they do not serve.
    static constexpr float ProgressOfOtherJobs = 0.333f;

    virtual ~MissionProgressInterface() = default;

    // From 0 to 1, for one of MissionTypes. A site gives a fixed value for the types that it does not serve.
    virtual float GetMissionProgress(std::string_view missionType) = 0;
};
