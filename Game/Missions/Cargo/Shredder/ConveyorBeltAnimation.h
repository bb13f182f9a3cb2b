#pragma once

#include "Game/Base/Names.h"

// Slides the texture of a belt.
class ConveyorBeltAnimation final : public Component {
public:
    void OnWake() override;
    void OnUpdate() override;

    Ref<Renderer> rend;     // None: the one on its object.
    Vector2 speed{0.5f, 0}; // Copies of the texture a second.

private:
    Ref<Material> mat;
};
