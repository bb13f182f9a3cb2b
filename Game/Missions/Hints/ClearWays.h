#pragma once

#include "Game/Base/Names.h"

#include <vector>

// The streets, yards and squares of a ground. With one in the world, the arrow to a mission's goal leads from one to
// the next where houses or water lie between, and points straight at the goal at the last.
class ClearWays final : public Component {
public:
    static inline Ref<ClearWays> Ins;

    // What to head for: the goal, or a point of the nearest crossing on the shortest way there. Who is far from all
    // areas is led into the nearest first.
    Vector3 NextTowards(Vector3 goal, Vector3 from) const;

    void OnWake() override;

    // West, south, east and north edge of each, below this object. Whoever is in one can go straight to any other place
    // in it, and over into those that it overlaps.
    std::vector<Vector4> areas;

private:
    struct Crossing {
        Vector4 shared; // What the two areas have in common.
        Vector3 middle;
        std::size_t areas[2];
        std::vector<float> ways; // Metres to each crossing.

        bool IsIn(std::size_t area) const { return areas[0] == area || areas[1] == area; }
    };

    void FindCrossings();
    void MeasureWays();
    // Those that hold the place, else the nearest.
    std::vector<std::size_t> AreasAt(Vector3 place) const;

    std::vector<Crossing> crossings;
};
