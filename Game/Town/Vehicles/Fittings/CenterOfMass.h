#pragma once

#include "Game/Base/Names.h"

// Places the centre of mass of its object's body.
class CenterOfMass final : public Component {
public:
    void OnWake() override;

    Vector3 center;
    Ref<SceneObject> centerOfMass; // A child; wins over the vector.
};
