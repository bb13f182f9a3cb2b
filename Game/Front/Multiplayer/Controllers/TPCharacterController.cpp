/*
 * Moves the local player's body by the keys and feeds its speed to the animator. Each update first
 * makes sure of a free-look camera, then turns the body to the wanted heading and moves it along
 * its own forward direction.
 */
#include "Game/Front/Multiplayer/Controllers/TPCharacterController.h"

#include "Engine/Animation/Animator.h"
#include "Engine/CameraRig/FreeLookCamera.h"
#include "Engine/Input/Input.h"
#include "Engine/Objects/Scene.h"
#include "Engine/Physics/Character/CharacterController.h"
#include "Engine/Render/Camera.h"
#include "Engine/Types/Types.h"
#include "Game/Base/TakesKeys.h"

#include <cmath>

namespace {

constexpr float Speed = 6;            // Metres a second.
constexpr float SpeedChangeRate = 10; // Of the legs, per second.

float Axis(Key less, Key more)
{
    // Both keys held cancel out to 0.
    return (Input::IsHeld(more) ? 1.0f : 0.0f) - (Input::IsHeld(less) ? 1.0f : 0.0f);
}

} // namespace

void TPCharacterController::TakeCamera()
{
    freeLook = Scenes::FindFirst<Engine::FreeLookCamera>();
    if (!freeLook)
        return;
    freeLook->lookAt = _lookAt ? _lookAt : Ref(Object());
    freeLook->follow = Object();
}

void TPCharacterController::OnUpdate()
{
    auto* controller = Object().GetComponent<CharacterController>();
    const Camera* camera = Camera::Main();
    if (!IsLocalPlayer() || !controller || !camera)
        return;
    // Tried on each frame until a camera is found, so one that turns up later can still be taken.
    if (!freeLook)
        TakeCamera();
    const Vector2 way{Axis(Key::A, Key::D), Axis(Key::S, Key::W)};
    const bool walks = way != Vector2::Zero() && controller->IsEnabled() && TakesKeys::Reach(KeyTaker::Play);
    // The keys' angle is added to the camera's heading: D alone gives 90 degrees, so with the
    // camera at 30 the body faces 120. W and D together give 45, at the same speed, since the move
    // follows the facing and not the length of the keys' vector.
    if (walks)
        Object().SetEulerAngles({0, std::atan2(way.x, way.y) * RadiansToDegrees + camera->Object().EulerAngles().y, 0});
    const float speed = walks ? Speed : 0;
    controller->SimpleMove(Object().Forward() * speed);
    // Eases the legs in and out: in a frame of 0.02 s the value covers a fifth of the gap, from 0
    // to 1.2 on the way to 6.
    if (auto* animator = Object().GetComponent<Animator>())
        animator->SetFloat("Speed", Lerp(animator->GetFloat("Speed"), speed, Clock::FrameTime() * SpeedChangeRate));
}

void DescribeTPCharacterController(Engine::Types& types)
{
    types.Add<TPCharacterController>("TPCharacterController")
        .Base<Engine::NetworkBehaviour>()
        .Field("_lookAt", &TPCharacterController::_lookAt);
}
