#pragma once

#include "Game/Base/Names.h"

enum class BuildingForm {
    Whole, // One child, "Whole", with one mesh and one box collider.
    Parts, // Children "Chunk N", the lowest first; below them blocks, each with a mesh and a box collider around its
           // pivot.
    Steps, // Children "Step N" from the ground up, one mesh each and no colliders.
};

enum class RoofKind {
    Gable,      // Its ridge runs along the front.
    FrontGable, // Its gable looks at the street.
    Hip,        // Slopes to all sides; a spire on a square.
    Flat,
    Lean, // One slope, which falls towards the back.
};

// What the ground floor shows to the street, and with it the manner of all windows.
enum class FrontKind { House, Shop, Barn, Gate, Tower };

enum class WallKind { Plaster, Planks, HalfTimbered };

// Lengths are metres.
struct BuildingPlan {
    Vector2 size{8, 7}; // Along the front, and deep.
    int storeys = 2;
    float storeyHeight = 2.9f;
    RoofKind roof = RoofKind::Gable;
    float roofHeight = 2.6f;
    FrontKind front = FrontKind::House;
    WallKind walls = WallKind::Plaster;
    float windowSpacing = 2.5f;
    bool hasShutters = false;
    bool hasFlowers = false;
    bool hasDormers = false;
    bool hasChimney = true;
    // A wall against a neighbour has neither windows nor eaves. As seen from the street.
    bool hasLeftNeighbour = false;
    bool hasRightNeighbour = false;

    Color wallColor{0.92f, 0.86f, 0.76f};
    Color roofColor{0.71f, 0.34f, 0.24f};
    Color trimColor{0.96f, 0.94f, 0.9f};    // Frames and ledges.
    Color accentColor{0.25f, 0.47f, 0.62f}; // Doors, shutters and awnings.

    BuildingForm form = BuildingForm::Whole;
    float blockSize = 0.9f;
    int stepCount = 24;

    float WallHeight() const { return static_cast<float>(storeys) * storeyHeight; }
    bool operator==(const BuildingPlan&) const = default;
};
