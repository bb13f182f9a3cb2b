/*
 * Moves the player's body from the stick and turns the camera's target from the look input. Each
 * update applies the fall, tests the ground and then moves him, either turning and walking or,
 * while aiming, stepping aside without turning. Both ways go through one walk routine that reports
 * the speed really reached, and the animation follows that rather than the wish. The view angles
 * are relative to the body: the update eases them back while he walks, and the late update adds
 * the look input and hands them to the camera target.
 */
#include "Game/Town/Shell/Character/ThirdPersonController.h"

#include "Engine/Animation/Animator.h"
#include "Engine/Physics/Character/CharacterController.h"
#include "Engine/Physics/Contact.h"
#include "Engine/Physics/Physics.h"
#include "Engine/Types/Types.h"
#include "Game/Base/GameLayers.h"
#include "Game/Town/Items/PlayerInventoryModule.h"
#include "Game/Town/Shell/Cameras/CameraManager.h"
#include "Game/Town/Shell/Cameras/FollowTransform.h"
#include "Game/Town/Shell/Character/Health.h"
#include "Game/Town/Shell/Character/Player.h"
#include "Game/Town/Shell/Character/PlayerInteraction.h"
#include "Game/Town/Shell/Character/Posture.h"
#include "Game/Town/Shell/Controls/GameInput.h"
#include "Game/Town/Shell/World/SceneLoader.h"

#include <algorithm>
#include <cmath>
#include <limits>

namespace {

constexpr float BackwardsSpeed = 3; // Metres a second.
constexpr float FullStick = 0.8f;   // From here on the stick counts as at full.
constexpr float TurnPerSecond = 2 * RadiansToDegrees;
constexpr float BackwardsTurn = 0.8f;

// Degrees between the stick and the nearer of its two sides.
float AngleFromSideways(Vector2 stick)
{
    return std::min(Angle(stick, {-1, 0}), Angle(stick, {1, 0}));
}

float AngleFromStraight(Vector2 stick)
{
    return std::min(Angle(stick, {0, 1}), Angle(stick, {0, -1}));
}

} // namespace

void ThirdPersonController::BlockPlayer(bool movement, bool camera)
{
    blockMovement = movement;
    blockCamera = camera;
}

// Takes off one turn per call, so 365 becomes 5 but 725 becomes 365. For the yaw the limits are
// the whole float range, so there just this wrap acts.
float ThirdPersonController::ClampAngle(float angle, float minimum, float maximum)
{
    if (angle < -360)
        angle += 360;
    if (angle > 360)
        angle -= 360;
    return std::clamp(angle, minimum, maximum);
}

void ThirdPersonController::OnWake()
{
    controller = Object().GetComponent<CharacterController>();
    animator = Object().GetComponent<Animator>();
    health = Object().GetComponent<Health>();
    interaction = Object().GetComponent<PlayerInteraction>();
    posture = Object().GetComponent<Posture>();
    fallTimeoutDelta = FallTimeout;
}

void ThirdPersonController::OnUpdate()
{
    // Tried again in each frame until there is one, and before the returns below, so a blocked
    // player gets his target too.
    if (!CameraTarget && CameraManager::Ins)
        CameraTarget = CameraManager::Ins->followPlayerTransform;
    // Without a world there is no ground to stand on.
    if (blockMovement || SceneLoader::IsChangingScene() || !GameInput::Ins)
        return;
    if (health && health->isDeath) {
        LockCameraPosition = true;
        return;
    }
    LockCameraPosition = PlayerInventoryModule::inWeaponWheel();
    // Fall goes by the Grounded of the frame before; the check then sees where the fall has
    // brought him, before he walks on.
    Fall();
    CheckGround();
    Move();
}

void ThirdPersonController::CheckGround()
{
    // The offset is negative, which lifts the centre: with the defaults it is 0.14 above the
    // object's position, and the sphere of 0.28 reaches 0.14 below it.
    const Vector3 center = Object().Position() - Vector3::Up() * GroundedOffset;
    Grounded = Physics::CheckSphere(center, GroundedRadius, GroundLayers, Triggers::Ignore);
    if (animator)
        animator->SetBool("Grounded", Grounded);
}

void ThirdPersonController::Fall()
{
    if (Grounded) {
        fallTimeoutDelta = FallTimeout;
        if (animator)
            animator->SetBool("FreeFall", false);
        return;
    }
    // The pose waits until the timeout has run out, so a short drop does not show it; the move
    // below starts at once.
    if (fallTimeoutDelta >= 0)
        fallTimeoutDelta -= Clock::FrameTime();
    else if (animator)
        animator->SetBool("FreeFall", true);
    if (controller)
        controller->SimpleMove(Physics::Gravity());
}

// Negative is backwards. Zero near the sides lets Move turn him on the spot. The cone is twice as
// wide backwards: a stick of (0.95, -0.3), 17.5 degrees off sideways, is within 20 and stops him,
// while (0.95, 0.3) is outside 10 and walks.
float ThirdPersonController::TargetSpeed(Vector2 stick) const
{
    const float fromSideways = AngleFromSideways(stick);
    const float stopCone = stick.y < 0 ? stopMovingAngleThreshold * 2 : stopMovingAngleThreshold;
    if (std::abs(stick.y) < moveForwardThreshold || fromSideways < stopCone)
        return 0;
    if (stick.y < 0)
        return -BackwardsSpeed * std::min(-stick.y, 1.0f);
    return SprintSpeed * (stick.y > FullStick ? 1 : stick.y);
}

// With the defaults about 2.1 metres a second straight ahead at full stick, and 0.7 of that
// sideways. aimingMoveSpeed scales it, so the steps build up after the aim begins.
void ThirdPersonController::StepWhileAiming(Vector2 stick)
{
    constexpr float sideways = 0.7f;
    constexpr float slowness = 0.4f;
    const Vector3 direction =
        Object().Right() * (stick.x * sideways) + Object().Forward().Flat().Normalized() * stick.y;
    const Vector3 velocity = Walk(direction * (SprintSpeed * slowness * aimingMoveSpeed));
    const bool goesBack = stick.y < 0;
    ShowSpeed(goesBack ? -velocity.Length() : velocity.Length());
    if (!posture || stick == Vector2::Zero())
        return;
    constexpr float widest = 70; // Degrees.
    // Going back, the side is mirrored, since the legs then point away from where he goes: (1, 1)
    // gives 35 degrees, (1, -1) gives -35. Purely sideways gives 90, held to 70.
    const float aside = std::atan2((goesBack ? -stick.x : stick.x) * sideways, std::abs(stick.y)) * RadiansToDegrees;
    posture->TurnLegs(std::clamp(aside, -widest, widest));
}

// The result is measured from the change of position, without height, so walking straight into a
// wall gives about zero. Without frame time there is no move, which also keeps the division valid.
Vector3 ThirdPersonController::Walk(Vector3 velocity)
{
    const float frameTime = Clock::FrameTime();
    if (!controller || !controller->IsActiveAndEnabled() || frameTime <= 0)
        return {};
    const Vector3 start = Object().Position();
    controller->Move((velocity + Vector3::Up() * Gravity) * frameTime);
    return (Object().Position() - start).Flat() / frameTime;
}

void ThirdPersonController::ShowSpeed(float speed)
{
    animationBlend = Lerp(animationBlend, speed, Clock::FrameTime() * SpeedChangeRate);
    if (!animator)
        return;
    animator->SetFloat("Speed", animationBlend);
    animator->SetFloat("MotionSpeed", 1);
}

void ThirdPersonController::Move()
{
    if (interaction && interaction->isPuttingHandcuff)
        return ShowSpeed(0);
    const Vector2 stick = GameInput::Ins->moveDirection;
    const float frameTime = Clock::FrameTime();
    aimingMoveSpeed = Lerp(aimingMoveSpeed, GameInput::Ins->aim ? 1.0f : 0.0f, frameTime);
    if (GameInput::Ins->aim)
        return StepWhileAiming(stick);

    if (stick != Vector2::Zero()) {
        // Walking brings the view back behind the body.
        targetPitch = Lerp(targetPitch, 0, frameTime * 10);
        targetYaw = Lerp(targetYaw, 0, frameTime * 10);
    }
    // Speed fades as the stick nears the side: (0.7, 0.7) wants 3.7 metres a second, and 45 of 70
    // degrees leaves about 2.4.
    const float fromSideways = AngleFromSideways(stick);
    const float speed = TargetSpeed(stick)
        * (fromSideways < slowerMovingAngleThreshold ? Clamp01(fromSideways / slowerMovingAngleThreshold) : 1);

    // At 5 degrees off straight the turn counts 0.475 of its full share, so a slightly slanted
    // stick hardly bends his course.
    const float fromStraight = AngleFromStraight(stick);
    const float turn =
        fromStraight < slowerRotatingAngleThreshold ? Lerp(-0.05f, 1, fromStraight / slowerRotatingAngleThreshold) : 1;
    const float yaw =
        Object().EulerAngles().y + turn * TurnPerSecond * stick.x * frameTime * (stick.y < 0 ? BackwardsTurn : 1);
    Object().SetEulerAngles({0, yaw, 0});

    // Being shoved is not walking.
    const float covered = Walk(Object().Forward() * speed).Length();
    ShowSpeed(std::clamp(speed, -covered, covered));
}

void ThirdPersonController::OnLateUpdate()
{
    if (!blockCamera)
        RotateCamera();
}

void ThirdPersonController::RotateCamera()
{
    if (!GameInput::Ins)
        return;
    const Vector2 look = GameInput::Ins->lookDirection;
    constexpr float stillness = 0.01f; // Squared length.
    constexpr float yawFactor = 1.5f;
    if (interaction && interaction->inVehicle()) {
        // Or, once he gets out, he would still look aside, with the vehicle at his back and the camera in his head.
        ClearCameraRotation();
    } else if (look.SquaredLength() >= stillness && !LockCameraPosition) {
        constexpr float endless = std::numeric_limits<float>::max();
        const bool aims = GameInput::Ins->aim;
        targetYaw = ClampAngle(targetYaw + look.x * Clock::FrameTime() * Sensitivity * yawFactor, -endless, endless);
        targetPitch = ClampAngle(
            targetPitch + look.y * Clock::FrameTime() * Sensitivity, aims ? -90.0f : -25.0f, aims ? 90.0f : 30.0f);
    }
    // Written even without look input, as Move may have eased the angles.
    if (CameraTarget)
        CameraTarget->rotationOffset = {targetPitch + CameraAngleOverride, targetYaw, 0};
}

void ThirdPersonController::OnControllerHit(const Engine::ControllerHit& hit)
{
    // Once the two ignore each other they no longer collide, so just the first touch holds him up.
    if (controller && GameLayers::LetsThrough(hit.other->Object()))
        Physics::Ignore(*controller, *hit.other);
}

void DescribeThirdPersonController(Engine::Types& types)
{
    types.Add<ThirdPersonController>("ThirdPersonController")
        .Base<Component>()
        .Field("SprintSpeed", &ThirdPersonController::SprintSpeed)
        .Field("SpeedChangeRate", &ThirdPersonController::SpeedChangeRate)
        .Field("Sensitivity", &ThirdPersonController::Sensitivity)
        .Field("Gravity", &ThirdPersonController::Gravity)
        .Field("FallTimeout", &ThirdPersonController::FallTimeout)
        .Field("GroundedOffset", &ThirdPersonController::GroundedOffset)
        .Field("GroundedRadius", &ThirdPersonController::GroundedRadius)
        .Field("GroundLayers", &ThirdPersonController::GroundLayers)
        .Field("CameraTarget", &ThirdPersonController::CameraTarget)
        .Field("ragdollMainRigidbody", &ThirdPersonController::ragdollMainRigidbody)
        .Field("CameraAngleOverride", &ThirdPersonController::CameraAngleOverride)
        .Field("moveForwardThreshold", &ThirdPersonController::moveForwardThreshold)
        .Field("stopMovingAngleThreshold", &ThirdPersonController::stopMovingAngleThreshold)
        .Field("slowerMovingAngleThreshold", &ThirdPersonController::slowerMovingAngleThreshold)
        .Field("slowerRotatingAngleThreshold", &ThirdPersonController::slowerRotatingAngleThreshold);
}
