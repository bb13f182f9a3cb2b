#pragma once

#include "Game/Base/Names.h"

#include <string>
#include <vector>

// A bend, a junction or the end of a street.
struct StreetNode {
    std::string name;
    Vector2 at;                  // (x, z) below the object of the streets.
    std::vector<std::string> to; // Nodes to which a straight street leads; it is named at one of its ends only.
    float width = 10;            // Metres from kerb to kerb. A street is as wide as its narrower end.
    float radius = 14;           // Of the middle of the road, where two streets meet.

    bool operator==(const StreetNode&) const = default;
};

// Builds roads from a list of nodes: surface, kerbs, pavements, markings and crossings, lamps, and the waypoints below
// the children "Lanes" and "Footpaths", which may be authored beforehand to carry spawners. Where these have children,
// each waypoint goes below the nearest. Lanes keep right and stay out of dead ends; footpaths lead both ways. Roads lie
// at height 0 and have no floor of their own.
class Streets final : public Component {
public:
    static constexpr float KerbHeight = 0.1f;

    // Whether a point of the world lies between the kerbs.
    bool IsRoad(Vector3 point) const;

    void OnWake() override;

    std::vector<StreetNode> nodes;
    float pavementWidth = 3; // Metres; 0: neither pavements nor footpaths.
    // Further footpaths, at the height of the pavements. Both ends of each join the nearest waypoint that is there by
    // then.
    std::vector<std::vector<Vector2>> walks;
    Ref<SceneObject> lamp; // A template whose +z reaches over the road.
    float lampSpacing = 28;
};
