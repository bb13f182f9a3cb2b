#include "Game/Town/Shell/Cameras/FollowTransform.h"

#include "Engine/Input/Input.h"
#include "Engine/Physics/Physics.h"
#include "Engine/Physics/RigidBody.h"
#include "Engine/Types/Types.h"
#include "Game/Town/Shell/Character/MMAModule.h"
#include "Game/Town/Shell/Character/Player.h"
#include "Game/Town/Shell/Character/PlayerInteraction.h"
#include "Game/Town/Shell/Character/ThirdPersonController.h"
#include "Game/Town/Shell/Controls/GameInput.h"

#include <cmath>

void FollowTransform::OnStart()
{
    calculateOffset = offset;
    Listen(GameInput::OnStartShootingEvent(), [this] { FaceCharacter(true); });
    Listen(GameInput::OnStopShootingEvent(), [this] { FaceCharacter(false); });
}

// While aiming the look angle is one of the compass, otherwise it counts from the character's heading.
void FollowTransform::FaceCharacter(bool aims)
{
    ThirdPersonController* controller = Player::Instance ? Player::Instance->thirdPersonController.Get() : nullptr;
    if (!controller)
        return;
    controller->SetLookYaw(aims ? controller->LookYaw() + Player::Instance->Object().EulerAngles().y : 0);
    controller->RotateCamera();
}

// Degrees from straight behind him: the usual ones, or where the camera has room instead.
float FollowTransform::SideWithRoom(float heading, float usual) const
{
    constexpr float drivesPast = 1; // Metres a second.
    const auto hasRoom = [&](float yaw) {
        // Where it is it stays until that gets narrow, or it would sway between two sides.
        const float room = yaw == side ? 1.8f : 2.2f; // Metres.
        const Vector3 back = Quaternion::Euler(0, heading + yaw, 0) * -Vector3::Forward();
        const auto wall = Physics::Raycast(Object().Position(), back, room, walls, Triggers::Ignore);
        return !wall || (wall->body && wall->body->Velocity().Length() > drivesPast);
    };
    // Who looks about himself wants no other view than he has.
    constexpr float looksAbout = 5; // Degrees.
    if (GameInput::Ins->aim || std::abs(rotationOffset.y) > looksAbout)
        return hasRoom(usual) ? usual : side;
    for (const float yaw : {usual, side, 45.0f, -45.0f, 90.0f, -90.0f}) {
        if (hasRoom(yaw))
            return yaw;
    }
    return usual;
}

void FollowTransform::OnLateUpdate()
{
    const Player* player = Player::Instance.Get();
    if (!player || !GameInput::Ins)
        return;
    const bool aims = GameInput::Ins->aim;
    const float frameTime = Clock::SmoothFrameTime();
    const SceneObject* hips =
        player->thirdPersonController ? player->thirdPersonController->ragdollMainRigidbody.Get() : nullptr;
    calculateOffset =
        SmoothDamp(calculateOffset, aims ? aimOffset : offset, offsetVelocity, 3 * frameTime, Clock::FrameTime());
    Object().SetPosition((hips ? hips->Position() : player->Object().Position()) + calculateOffset);

    // From straight behind, his back would hide the man whom he hits or arrests.
    const MMAModule* fists = player->mmaModule.Get();
    const bool boxes = !aims && fists && fists->IsAtBlows();
    const bool arrests = player->playerInteraction && player->playerInteraction->isPuttingHandcuff;
    const float heading = player->Object().EulerAngles().y;
    side = SideWithRoom(heading, arrests ? 60 : boxes ? 30 : 0);
    sideYaw = MoveTowards(sideYaw, side, 120 * frameTime);

    const Vector3 angles = rotationOffset + (aims ? Vector3::Zero() : Vector3{0, heading + sideYaw, 0});
    const bool turnsSlowly = Player::IsFightingInMMa() && !aims && !GameInput::Ins->isMovingInput();
    const float degreesPerSecond = turnsSlowly ? 180 : 360;
    // A hand on the mouse is followed at once, however fast.
    const bool isByMouse = Input::IsMouseCaptured() && GameInput::Ins->lookDirection != Vector2::Zero();
    const float looked = (rotationOffset - std::exchange(lastRotationOffset, rotationOffset)).Length();
    const float step = degreesPerSecond * frameTime + (isByMouse ? looked : 0);
    Object().SetRotation(RotateTowards(Object().Rotation(), Quaternion::Euler(angles), step));
}

void DescribeFollowTransform(Engine::Types& types)
{
    types.Add<FollowTransform>("FollowTransform")
        .Base<Component>()
        .Field("offset", &FollowTransform::offset)
        .Field("aimOffset", &FollowTransform::aimOffset)
        .Field("walls", &FollowTransform::walls);
}
