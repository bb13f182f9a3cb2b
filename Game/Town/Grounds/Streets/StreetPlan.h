#pragma once

#include "Game/Town/Grounds/Streets/Streets.h"

#include <functional>

// The geometry of a net of streets. Every street has an arm at each of its two nodes; it runs straight between their
// mouths, and inside a node curves lead from mouth to mouth.
class StreetPlan {
public:
    using Line = std::vector<Vector2>;

    struct Arm {
        Vector2 node;
        Vector2 outwards;
        float halfWidth = 0;
        float reach = 0;       // From the node to the mouth.
        std::size_t other = 0; // The arm at the far end of the street.
        std::size_t right = 0; // Of the same node: where one who comes in here leaves when he keeps to the right kerb.
        int armsAtNode = 0;
        bool hasTraffic = true; // False for what leads into a dead end.

        bool IsAtJunction() const { return armsAtNode > 2; }
        // So far beyond the mouth, and to the right of one who leaves the node.
        Vector2 At(float beyond, float aside) const;
    };
    // Metres to the right of a street's middle.
    using Aside = std::function<float(const Arm&)>;

    // Crossings lie just inside the mouths of junctions.
    static constexpr float CrossingWidth = 3;

    // Names that no node has are logged with the source.
    StreetPlan(const std::vector<StreetNode>& nodes, const std::string& source);

    const std::vector<Arm>& Arms() const { return arms; }
    // From mouth to mouth.
    float Length(const Arm& arm) const;
    // Out of an arm to the far mouth.
    Line Straight(const Arm& arm, const Aside& aside) const;
    // In through one arm and out through another, in so many pieces.
    static Line Turn(const Arm& in, const Arm& out, const Aside& aside, int pieces);
    // Convex pieces, clockwise, which together are all that lies between the kerbs.
    std::vector<Line> Roadway() const;

    static constexpr int KerbPieces = 8;

private:
    void Arrange(const StreetNode& node, std::vector<std::size_t> own);
    void CloseDeadEnds();

    std::vector<Arm> arms;
};
