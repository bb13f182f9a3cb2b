#pragma once

#include "Engine/CameraRig/VirtualCamera.h"
#include "Engine/Objects/Layers.h"

namespace Engine {

// Looks over the shoulder of what it follows, the way that one is turned.
class ThirdPersonCamera final : public VirtualCamera {
public:
    Vector3 shoulderOffset; // Turns with the heading only.
    float armLength = 0;    // Up from the shoulder, tilted with the view.
    float distance = 4;     // Back from there.
    float tilt = 0;         // Degrees that it looks further down than what it follows.
    // Colliders on these layers that stand in the way, or just below it, push the camera forwards: at once, or gently
    // before a turn or a run brings them there. It falls back slowly. What only drives past does not push it.
    LayerMask obstacles;
    LayerMask screens; // The same, and triggers count too: for what only hides the view.
    float nearest = 0; // Pushed to less than twice so many metres, it rises by up to so many.

protected:
    void Place(CameraView& view, Vector3 followed, bool isFresh) override;

private:
    void FollowMotion(Vector3 pivot, float yaw, bool isFresh);
    float Blocked(Vector3 pivot, Vector3 way) const;
    float BlockedSoon(Vector3 pivot, Vector3 way) const; // If it goes on moving and turning.

    float blocked = 0; // Part of the way that it has come forwards.
    float rest = 0;    // Seconds before it may fall back.
    float lastYaw = 0;
    float turning = 0; // Degrees a second.
    Vector3 lastPivot;
    Vector3 moving; // Metres a second.
};

} // namespace Engine
