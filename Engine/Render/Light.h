#pragma once

#include "Engine/Objects/Component.h"

namespace Engine {

enum class LightKind {
    Sun,   // From everywhere along +z of its object. The latest one counts.
    Point, // From its object to all sides. The eight nearest to a camera count.
};

class Light final : public Component {
public:
    LightKind kind = LightKind::Point;
    Color color;
    float intensity = 1;
    float range = 10;         // Metres; of a point light.
    bool castsShadows = true; // Of the sun.

    void OnEnabled() override;
    void OnDisabled() override;
};

} // namespace Engine
