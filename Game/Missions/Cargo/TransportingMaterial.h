#pragma once

#include "Game/Base/Names.h"

#include <vector>

// Marks a loose piece of cargo.
class TransportingMaterial final : public Component {
public:
    // Scales each to the new size, divided by the area of its mesh where that is above 1.
    static void ChangeMaterialSize(const std::vector<Ref<TransportingMaterial>>& materials, float newSize);

    float size = 0;
};
