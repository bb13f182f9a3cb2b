#pragma once

#include "Game/Base/Names.h"

#include <vector>

namespace Engine {
class MeshBuilder;
}

// A wall, a slope of a roof or an awning: a flat, convex thing with what is painted on it or stands out from it. It is
// seen from -z, x to the right and y up, and its thickness lies behind. Any rectangle can be cut out of it as a block.
struct Sheet {
    using Outline = std::vector<Vector2>; // Convex, anticlockwise.

    enum class Relief {
        Flat,
        Fine,  // Left out from afar.
        Solid, // Has sides when seen from near.
    };
    struct Patch {
        Outline outline;
        Color low; // At its lower end, fading to the upper.
        Color high;
        float height = 0; // Above the sheet. Those at 0 must fill it.
        Relief relief = Relief::Flat;
    };
    enum class Kind {
        Wall,  // In a whole house nothing but its face can be seen.
        Slab,  // Seen from all sides.
        Inner, // Not seen in a whole house.
    };

    static Outline Rectangle(const Rect& area);
    static Outline Arch(const Rect& area);
    static Outline Disc(Vector2 center, float radius);
    static Outline Beam(Vector2 from, Vector2 to, float width);

    // Of the outline.
    Rect Extent() const;
    // Of what of the outline lies in the area; empty for nothing.
    Outline Within(const Rect& area) const;

    // Paints the part of the sheet that lies in the area.
    void Fill(const Rect& area, const Color& low, const Color& high);
    void Add(Outline shape, const Color& color, float height, Relief relief = Relief::Flat);

    // In the sheet's own space.
    void BuildWhole(Engine::MeshBuilder& builder, bool isNear) const;
    void BuildBlock(Engine::MeshBuilder& builder, const Rect& area) const;

    Kind kind = Kind::Slab;
    Vector3 position; // In the building.
    Quaternion rotation;
    Outline outline;
    float thickness = 0.2f;
    Color edgeColor;
    Color backColor;
    std::vector<Patch> patches;
    int chunk = 0;         // Of its lowest storey.
    float yieldedEnds = 0; // Metres at both ends where the room belongs to the walls that it meets.
};

Rect ExtentOf(const Sheet::Outline& outline);
