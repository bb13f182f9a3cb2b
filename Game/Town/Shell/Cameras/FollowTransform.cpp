#include "Game/Town/Shell/Cameras/FollowTransform.h"

#include "Engine/Input/Input.h"
#include "Engine/Physics/Physics.h"
#include "Engine/Types/Types.h"
#include "Game/Town/Shell/Character/MMAModule.h"
#include "Game/Town/Shell/Character/Player.h"
#include "Game/Town/Shell/Character/PlayerInteraction.h"
#include "Game/Town/Shell/Character/ThirdPersonController.h"
#include "Game/Town/Shell/Controls/GameInput.h"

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

// Degrees from straight behind him to where the camera has room; 0 also when there is none anywhere.
float FollowTransform::SideWithRoom(float heading) const
{
    // Once aside, it does not come back before there is plenty.
    const float room = sideYaw == 0 ? 1.8f : 2.7f; // Metres.
    const float side = sideYaw < 0 ? -1 : 1;
    for (const float yaw : {0.0f, 45 * side, -45 * side, 90 * side, -90 * side}) {
        const Vector3 back = Quaternion::Euler(0, heading + yaw, 0) * -Vector3::Forward();
        if (!Physics::Raycast(Object().Position(), back, room, walls, Triggers::Ignore))
            return yaw;
    }
    return 0;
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
    fightYaw = MoveTowards(fightYaw, arrests ? 60 : boxes ? 30 : 0, 60 * frameTime);

    const float heading = player->Object().EulerAngles().y;
    const bool looksAbout = aims || rotationOffset.y != 0;
    sideYaw = MoveTowards(sideYaw, looksAbout ? 0 : SideWithRoom(heading), 180 * frameTime);
    const float yaw = heading + (sideYaw == 0 ? fightYaw : sideYaw);
    const Vector3 angles = rotationOffset + (aims ? Vector3::Zero() : Vector3{0, yaw, 0});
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
