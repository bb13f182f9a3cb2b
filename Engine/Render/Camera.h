#pragma once

#include "Engine/Objects/Component.h"
#include "Engine/Objects/Layers.h"

namespace Engine {

struct Ray {
    Vector3 origin;
    Vector3 direction; // Of unit length.
};

// Shows the world from where its object stands, looking along +z. Screen points are pixels from the lower left corner;
// their z is the distance along the view.
class Camera final : public Component {
public:
    float fieldOfView = 60; // Degrees from bottom to top.
    float nearDistance = 0.1f;
    float farDistance = 500;
    int depth = 0; // Cameras draw in this order, each over what stands there.
    LayerMask layers = LayerMask::Everything();
    bool clearsBackground = true;

    Vector3 WorldToScreen(Vector3 point) const; // z below 0: behind the camera.
    Vector3 ScreenToWorld(Vector3 point) const;
    Ray ScreenRay(Vector2 point) const;
    Matrix4x4 ViewMatrix() const;
    Matrix4x4 ProjectionMatrix() const; // Clip space of OpenGL.

    void OnEnabled() override;
    void OnDisabled() override;

    // The active one tagged "MainCamera", none without.
    static Camera* Main();
    // Active and enabled ones in the order in which they draw.
    static std::vector<Camera*> All();
};

} // namespace Engine
