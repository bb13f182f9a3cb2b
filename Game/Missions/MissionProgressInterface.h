#pragma once

#include "Game/Base/Names.h"

#include <optional>
#include <string_view>
#include <vector>

// A job site that tells how far its work has come.
struct MissionProgressInterface {
    // What most sites answer for a type that they do not serve.
    static constexpr float ProgressOfOtherJobs = 0.333f;

    virtual ~MissionProgressInterface() = default;

    // From 0 to 1, for one of MissionTypes. A site gives a fixed value for the types that it does not serve.
    virtual float GetMissionProgress(std::string_view missionType) = 0;
    // The nearest place where there is something to do, such as a wall that still stands. None: the whole site is the
    // goal.
    virtual std::optional<Vector3> NextWorkFrom(Vector3) const { return std::nullopt; }
};

// The place of the nearest one that stands.
template<class T, class Stands>
std::optional<Vector3> NearestOf(const std::vector<Ref<T>>& things, Vector3 from, Stands stands)
{
    std::optional<Vector3> nearest;
    for (const Ref<T>& thing : things) {
        if (!thing || !stands(*thing))
            continue;
        const Vector3 place = thing->Object().Position();
        if (!nearest || Distance(place, from) < Distance(*nearest, from))
            nearest = place;
    }
    return nearest;
}
