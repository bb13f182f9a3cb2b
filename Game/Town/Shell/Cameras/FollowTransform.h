#pragma once

#include "Engine/Objects/Layers.h"
#include "Game/Base/Names.h"

// What the player's camera follows and looks along: stands at the character's hips, turned by the look input.
class FollowTransform final : public Component {
public:
    static constexpr int CallOrder = 100; // After those who move the character.

    void OnStart() override;
    void OnLateUpdate() override;

    Vector3 offset;    // In world axes: height only.
    Vector3 aimOffset; // The same while aiming.
    LayerMask walls;   // With his back to one of these he is seen from the side.

    // Running state.
    Vector3 rotationOffset; // Pitch and yaw against the character's heading. Degrees.

private:
    void FaceCharacter(bool aims);
    float SideWithRoom(float heading, float usual) const;

    Vector3 lastRotationOffset;
    Vector3 calculateOffset;
    Vector3 offsetVelocity;
    float side = 0;    // Degrees by which it is to look past him.
    float sideYaw = 0; // On the way there.
};
