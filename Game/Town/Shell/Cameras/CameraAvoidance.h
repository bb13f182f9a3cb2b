#pragma once

#include "Game/Base/Names.h"

#include <string>

namespace Engine {
class ThirdPersonCamera;
}
class CameraFollow;

// Draws the camera in when something stands between it and the player, and lets it out again when the way is free. Sits
// beside a third-person camera, or beside the CameraFollow of the vehicle's.
class CameraAvoidance final : public Component {
public:
    static constexpr int CallOrder = 90; // Before the cameras, whose distance it sets.

    void OnWake() override;
    void OnPhysicsStep() override { isTouching = false; }
    void OnTriggerEnter(Collider& other) override { OnTriggerStay(other); }
    void OnTriggerStay(Collider& other) override;
    void OnLateUpdate() override;

    float minCameraDistance = 4;
    float maxCameraDistance = 9;
    float dampingTime = 0.5f;
    float changeCameraDistanceTime = 2; // Seconds for the whole way.
    float returnToInitPositionTime = 2; // Seconds that the way must be free before the camera goes back.
    float avoidCollisionTime = 0.5f;    // Seconds that something must stand in the way before it comes closer.
    bool obstacleAvoidance = true;
    LayerMask obstacleLayers = LayerMask::Everything(); // With the player's, where the ray ends.
    Ref<SceneObject> rayTarget;
    std::string rayLayerName; // Of what is no obstacle: the player.

private:
    bool IsViewBlocked() const;

    Ref<Engine::ThirdPersonCamera> body;
    Ref<CameraFollow> chase;
    float targetCameraDistance = 0;
    float velocity = 0;
    float timeSinceCollision = 0;
    float collisionTime = 0;
    bool isTouching = false;
};
