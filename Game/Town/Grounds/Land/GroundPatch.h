#pragma once

#include "Game/Base/Names.h"

#include <vector>

// A level piece of other ground: paving, a yard, a field, water. One that lies higher than a thumb is solid.
class GroundPatch final : public Component {
public:
    void OnWake() override;

    // (x, z) below this object, once round. Two points are opposite corners of a rectangle.
    std::vector<Vector2> outline;
    float height = -0.015f;
    Ref<Material> material; // None: plain colours.
    Color color;
    // Outside the outline it slopes down to the land and fades to the other colour.
    float rimWidth = 0;
    Color rimColor;
    float raggedness = 0; // Metres by which its edge wanders; its corners are then rounded too.
};
