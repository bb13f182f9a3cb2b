#pragma once

#include "Game/Base/Names.h"

#include <vector>

// The land as it is seen: level where the game is played, rising to faceted hills all round. It has no colliders.
// Areas are given by their west, south, east and north edge below this object, in whole cells.
class Landscape final : public Component {
public:
    // The point of the land above or below one of the world.
    Vector3 SurfaceAt(Vector3 point) const;

    void OnWake() override;

    Vector4 area{-100, -100, 100, 100};
    float cellSize = 10;
    std::vector<Vector4> plains;  // Lie just below 0, to leave room for what is laid on them.
    std::vector<Vector4> hollows; // Beds of rivers and ponds; their banks are one cell wide.
    float hollowDepth = 2;
    Curve rise;             // Metres of height by metres from the nearest plain.
    float roughness = 0.5f; // Share of that height by which summits and valleys differ from it.
    int seed = 1;
    Color plainColor;
    Color patchColor; // Mixed into the plains and hills in soft patches.
    Color hillColor;
    Color cliffColor; // Of what is steep, and of banks.

private:
    // Of the grid, counted from the south-west.
    Vector3 Corner(int column, int row) const;
    float Noise(Vector3 place, float metres) const;
    Color ColorAt(Vector3 corner, float steepness) const;
    void BuildTile(int firstColumn, int firstRow, int columns, int rows);
};
