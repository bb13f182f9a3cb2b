#pragma once

#include "Game/Base/Names.h"

#include <optional>
#include <string_view>

struct MissionProgressInterface;
class VehicleDriver;
class VehicleStats;

// All that the game knows of a kind of job but its site. A new kind is a row in Job.cpp.
struct Job {
    // None for a mission that is no job.
    static const Job* Find(std::string_view type);
    // False for none.
    bool CanBeDoneWith(const VehicleDriver* vehicle) const;

    std::string_view type;        // One of MissionTypes.
    bool VehicleStats::* machine; // The kind of machine that does it.
    // The site that is at work, for a mission that names none. Without one it keeps its own count.
    MissionProgressInterface* (*currentSite)();
    // Where the arrow leads the driver of such a machine, and lights the marker of that place. None: to the mission's
    // own goal.
    std::optional<Vector3> (*nextPlace)(const VehicleDriver& vehicle);
};
