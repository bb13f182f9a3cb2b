#pragma once

#include "Game/Base/Names.h"

#include <unordered_map>
#include <vector>

// One look around, for one frame: what stands in the player's way, and how he gets round it. People, loose things and
// what he drives are no obstacle; pads are, since they act on whoever lingers.
class Surroundings {
public:
    // Nothing below the object that he is bound for counts either. It may be none.
    explicit Surroundings(const SceneObject* boundFor);

    bool IsBlocked(Vector3 place) const;
    // Places a metre or so apart, for a body that reaches so many metres to each side. Where the goal cannot be reached
    // they end as near to it as can be.
    std::vector<Vector3> FindRoute(Vector3 from, Vector3 to, float halfWidth);

private:
    struct Cell {
        bool operator==(const Cell&) const = default;
        Vector3 Middle() const { return {static_cast<float>(x), 0, static_cast<float>(z)}; }

        int x = 0;
        int z = 0;
    };
    struct CellHash {
        std::size_t operator()(Cell cell) const { return static_cast<std::size_t>(cell.x * 4099 + cell.z); }
    };
    template<class T>
    using ByCell = std::unordered_map<Cell, T, CellHash>;

    static Cell CellAt(Vector3 place) { return {RoundToInt(place.x), RoundToInt(place.z)}; }
    bool IsObstacle(const Collider& collider) const;
    bool IsBlocked(Cell cell);
    // Metres to the middle of the nearest blocked cell, up to a few.
    float Clearance(Cell cell);
    std::vector<Vector3> Search(Cell start, Cell goal, float halfWidth);
    std::vector<Vector3> Straighten(const std::vector<Vector3>& route, float halfWidth);

    const SceneObject* boundFor;
    const SceneObject& body;
    ByCell<bool> blocked;
    ByCell<float> clearances;
};
