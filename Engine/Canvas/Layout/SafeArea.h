#pragma once

#include "Engine/Objects/SceneObject.h"

namespace Engine {

// Fastens a rectangle right below a canvas to the part of the screen that no notch and no rounded corner covers. Its
// offsets are the margins in there.
class SafeArea final : public Component {
public:
    void OnEnabled() override { Fit(); }
    void OnLateUpdate() override { Fit(); }

private:
    void Fit();
};

} // namespace Engine
