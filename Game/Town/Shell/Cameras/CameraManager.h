#pragma once

#include "Game/Base/Names.h"

class CameraFollow;
class FollowTransform;

// Knows the cameras of the game scene: the player's, led by virtual cameras, and the vehicle's, which chases its car.
class CameraManager final : public Component {
public:
    static inline Ref<CameraManager> Ins;

    // The player's while it is on, else the vehicle's.
    Camera* GetActiveCamera() const;
    void ShowPlayer();
    CameraFollow* ShowVehicle();
    // For some seconds the picture circles what was just finished. A zero offset keeps that of the camera.
    void EnableMissionCompletedAnimatedCamera(SceneObject& target, float duration, Vector3 offset);
    bool ShowsFinishedWork() const;

    void OnWake() override { Ins = this; }

    Ref<Camera> playerCamera;
    Ref<Camera> vehicleCamera;
    Ref<VirtualCamera> missionCompletedCamera; // Its field of view follows the screen.
    Ref<VirtualCamera> playerFollowCVCamera;
    Ref<FollowTransform> followPlayerTransform;
    Ref<SceneObject> weaponAimCamera; // Switched on while the player aims.
    bool setGadsmeCamera = true;      // The billboards look through the active one.

private:
    void GlideFrom(const Camera& before) const;
    void EndMissionCompletedCamera();
};
