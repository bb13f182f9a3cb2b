#pragma once

#include "Game/Base/Names.h"

#include <optional>
#include <vector>

class AIWaypointSystem;

// The next stretch of a traffic car's way, drawn by chance from the road waypoints. A mark is a place on it, in metres
// from where the car set out.
class TrafficRoute {
public:
    // The marks of the way across a junction.
    struct Crossing {
        float entry = 0;
        float exit = 0;
        Vector3 entryPlace;
    };

    void Begin(AIWaypointSystem& from);
    // The car stands here now: forgets what lies behind and plans further ahead.
    void Follow(Vector3 position);
    // Draws anew where to go at the next junction.
    void ChooseAgain();

    float Progress() const { return progress; }
    // Far ahead, unless the road ends.
    float End() const { return stops.empty() ? 0 : stops.back().mark; }
    // Held between the ends.
    Vector3 At(float mark) const;
    // A junction begins at a waypoint that offers a choice.
    std::optional<Crossing> NextCrossing() const;

private:
    struct Stop {
        Ref<AIWaypointSystem> waypoint;
        Vector3 place;
        float mark = 0;
        bool isFork = false;
    };

    void Add(AIWaypointSystem& waypoint);
    void Plan();
    float NearestMark(std::size_t leg, Vector3 position) const;

    std::vector<Stop> stops; // The car is between the first two.
    float progress = 0;
};
