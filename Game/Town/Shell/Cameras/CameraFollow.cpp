/*
 * Each frame, turns a yaw and a level towards the car, sets a goal behind it, springs the camera
 * to that goal and stops it before walls. The choice between looking ahead and back comes last, so
 * it counts from the next frame. Nothing happens until SetTarget has given it a car. Yaw and level
 * are kept apart from the camera's pose and are read from it only when isFresh is set. The forced
 * minimum height is reached through the current world, not through one camera.
 */
#include "Game/Town/Shell/Cameras/CameraFollow.h"

#include "Engine/Objects/World.h"
#include "Engine/Physics/Colliders/Collider.h"
#include "Engine/Physics/Physics.h"
#include "Engine/Physics/RigidBody.h"
#include "Engine/Render/Camera.h"
#include "Engine/Render/Renderer.h"
#include "Engine/Types/Types.h"
#include "Game/Base/GameLayers.h"
#include "Game/Town/Shell/Cameras/CameraParameters.h"
#include "Game/Town/Shell/Extensions/VectorExtensionMethods.h"
#include "Game/Town/Vehicles/Cars/CarController.h"
#include "Game/Town/Vehicles/Machines/VehicleController.h"
#include "Game/Town/Vehicles/Machines/VehicleDriver.h"

#include <algorithm>
#include <utility>

using VectorExtensionMethods::WithY;

namespace {

constexpr float LongestDelay = 0.5f; // Seconds. From one end to the other the camera waits before it looks back.
constexpr float DrivingSpeed = 0.5f; // Metres a second.
constexpr float FastestSwing = 200;  // Degrees a second.
constexpr float ArrivalSeconds = 0.8f;

// The share of the way that a spring takes in this frame.
Quaternion SmoothDampRotation(const Quaternion& current, const Quaternion& target, float seconds)
{
    if (seconds <= 0)
        return target;
    const float x = 2 * Clock::FrameTime() / seconds;
    // Approximates 1 - exp(-x), so the pace hardly depends on the frame rate. At 60 frames a
    // second and 0.3 seconds x is 0.11, and the rotation takes about a tenth of the way.
    return Lerp(current, target, 1 - 1 / (1 + x + 0.48f * x * x + 0.235f * x * x * x));
}

struct Statics {
    float forceMinHeight = 0;
    float forceMinHeightDuration = 0;
};

Statics& TheStatics()
{
    return World::Current().Room<Statics>();
}

} // namespace

float& CameraFollow::forceMinHeight()
{
    return TheStatics().forceMinHeight;
}

float& CameraFollow::forceMinHeightDuration()
{
    return TheStatics().forceMinHeightDuration;
}

void CameraFollow::SetTarget(SceneObject* target)
{
    // Beside him it follows him into his seat without haste; for another place in the world it makes haste.
    constexpr float near = 15; // Metres.
    // Measured from where this camera is now, so CameraManager::ShowVehicle has to put it at the
    // player's view before.
    arrival = target && Distance(target->Position(), Object().Position()) < near ? ArrivalSeconds : 0;
    car = target;
    isFresh = true;
    carRigidbody = target ? target->GetComponentInParents<RigidBody>() : nullptr;
    vehicleDriver = carRigidbody ? carRigidbody->Object().GetComponent<VehicleDriver>() : nullptr;
    // Above LongestDelay, so the next ChooseDirection looks ahead and clamps it to 0.5.
    changeCameraDirectionDelay = 1;
    const auto* carController = target ? target->GetComponentInParents<CarController>() : nullptr;
    if (!carController)
        return;
    distance = carController->Cameradistance * cameraMultiplier;
    height = carController->Cameraheight * cameraMultiplier;
    rotationDamping = carController->CamerarotationDamping;
    heightDamping = carController->CameraheightDamping;
    defaultFOV = carController->CameradefaultFOV * cameraMultiplier;
}

void CameraFollow::SetTarget(const CameraParameters& parameters)
{
    const Ref<RigidBody>& body = parameters.vehicleRigidbody;
    SetTarget(parameters.cameraFollowTarget || !body ? parameters.cameraFollowTarget.Get() : &body->Object());
    // Set after the call, which overwrites them for a target with a CarController.
    // cameraMultiplier does not apply here.
    distance = parameters.distance;
    height = parameters.height;
}

void CameraFollow::ForceMinHeight(float duration, float minHeight)
{
    forceMinHeightDuration() = duration;
    forceMinHeight() = minHeight;
}

void CameraFollow::SetTemporaryLookAt(SceneObject* target, float duration)
{
    temporaryLookAtTarget = target;
    temporaryLookTargetDuration = duration;
}

bool CameraFollow::LooksBack() const
{
    return car && std::abs(Engine::DeltaAngle(yaw, car->EulerAngles().y)) > 90;
}

void CameraFollow::OnLateUpdate()
{
    const float frameTime = Clock::SmoothFrameTime();
    if (!car || frameTime <= 0)
        return;
    // Runs down only while a car is chased and time passes. At the end both go to zero, which
    // leaves the usual height in force.
    forceMinHeightDuration() -= frameTime;
    if (forceMinHeightDuration() <= 0)
        forceMinHeight() = forceMinHeightDuration() = 0;

    if (std::exchange(isFresh, false)) {
        yaw = Object().EulerAngles().y;
        level = Object().Position().y;
    }
    const float turn = Engine::DeltaAngle(yaw, car->EulerAngles().y + yRotationOffset);
    const float farthest = FastestSwing * frameTime;
    // At a damping of 3 and 60 frames a second it would take a twentieth of the turn, 9 degrees of
    // 180, but the cap allows 3.3. The cap rules until about 67 degrees are left.
    yaw += std::clamp(turn * std::min(rotationDamping * frameTime, 1.0f), -farthest, farthest);
    const Vector3 place = car->Position() - Quaternion::Euler(0, yaw, 0) * Vector3::Forward() * distance;
    constexpr float liftingSpeed = 2; // Metres a second.
    // A roof 2 metres above the car needs 3.1; with a height of 1.4 the lift goes to 1.7, which
    // takes 0.85 seconds. It sinks again at the same pace.
    lift = MoveTowards(lift, std::max(HeightOverNextVehicle(place) - height, 0.0f), liftingSpeed * frameTime);
    level = Lerp(level, car->Position().y + std::max(height + lift, forceMinHeight()), heightDamping * frameTime);
    Look(WithY(place, level));
    ChooseDirection();

    if (auto* camera = Object().GetComponent<Camera>()) {
        const float speed = carRigidbody ? carRigidbody->Velocity().Length() : 0;
        constexpr float widest = 30;    // Degrees more, reached at 30 metres a second.
        constexpr float seconds = 0.3f; // A wall stops the car at once, and the picture must not jump.
        camera->fieldOfView = SmoothDamp(camera->fieldOfView, defaultFOV + widest * std::min(speed / 30, 1.0f),
            fieldOfViewVelocity, seconds, Clock::FrameTime());
    }
}

float CameraFollow::HeightOverNextVehicle(Vector3 behind) const
{
    constexpr float clearance = 1.1f; // Metres above its roof.
    constexpr LayerMask vehicles = LayerMask::Of({GameLayers::Vehicles, GameLayers::Vehicle});
    const Vector3 way = behind - car->Position();
    float needed = 0;
    for (const RayHit& hit : Physics::RaycastAll(car->Position(), way, way.Length(), vehicles)) {
        // The highest roof counts, not the nearest. Hits without a body, triggers and the chased
        // vehicle itself are passed over.
        if (hit.body && hit.body != carRigidbody && !hit.collider->IsTrigger())
            needed = std::max(needed, hit.collider->WorldBounds().Maximum().y + clearance - car->Position().y);
    }
    return needed;
}

void CameraFollow::Look(Vector3 goal)
{
    const bool looksAside = temporaryLookAtTarget && temporaryLookTargetDuration > 0;
    constexpr float unhurried = 0.3f;
    arrival = std::max(arrival - Clock::FrameTime(), 0.0f);
    // Just after boarding the spring takes nearly 0.3 seconds, with 0.4 seconds of arrival left
    // 0.175, and 0.05 once that is over.
    const float seconds = looksAside ? 0.2f : Lerp(0.05f, unhurried, arrival / ArrivalSeconds);
    const Vector3 seen = looksAside ? temporaryLookAtTarget->Position() : car->Position();
    // Walls come after the spring, so the next frame starts from the place before the wall, and
    // the rotation aims from there too.
    const Vector3 position =
        BeforeWalls(SmoothDamp(Object().Position(), goal, positionVelocity, seconds, Clock::FrameTime()));
    Object().SetPose(
        position, SmoothDampRotation(Object().Rotation(), Quaternion::LookRotation(seen - position), seconds));
    if (looksAside)
        temporaryLookTargetDuration -= Clock::SmoothFrameTime();
}

// Dodging posts, trunks and crowns would make the picture jump.
bool CameraFollow::IsStoppedBy(const RayHit& hit)
{
    constexpr float broad = 1.5f; // Metres: half the diagonal of its ground plan.
    // A box of 2 by 2 metres has 1.41 and is looked through; one of 3 by 1 has 1.58 and can stop
    // the camera. A thing with a body never does.
    if (hit.body || hit.collider->WorldBounds().extents.Flat().Length() <= broad)
        return false;
    if (!hit.collider->IsTrigger())
        return true;
    // A trigger stops it only on the StopsCamera layer and below a MeshRenderer whose opaqueBox is
    // not empty.
    const auto* house = hit.object->GetComponentInParents<MeshRenderer>();
    const bool isRoof = house && house->opaqueBox.extents != Vector3::Zero();
    return isRoof && hit.collider->Layer() == GameLayers::StopsCamera;
}

Vector3 CameraFollow::BeforeWalls(Vector3 position) const
{
    constexpr float clearance = 0.3f; // Metres.
    const Vector3 way = position - car->Position();
    for (const RayHit& hit : Physics::RaycastAll(car->Position(), way, way.Length() + clearance, walls)) {
        // A wall 5 metres off holds it at 4.7. One at 0.4 holds it at 0.2: half the distance is
        // the limit, or the clearance could put the camera on the car's other side.
        if (IsStoppedBy(hit))
            return hit.point - way.Normalized() * std::min(clearance, hit.distance / 2);
    }
    return position;
}

// 1 ahead, -1 back, 0 neither: by the pedals of a job vehicle, by the motion of a car.
float CameraFollow::Heading() const
{
    // Throttle and brake together cancel out.
    if (vehicleDriver)
        return static_cast<float>(vehicleDriver->IsThrottle() - vehicleDriver->IsBraking());
    const float ahead = carRigidbody ? Dot(carRigidbody->Velocity(), car->Forward()) : 0;
    return std::abs(ahead) >= DrivingSpeed ? std::copysign(1.0f, ahead) : 0;
}

bool CameraFollow::IsInBend() const
{
    constexpr float slight = 0.2f;
    return vehicleDriver && vehicleDriver->vehicleController
        && std::abs(vehicleDriver->vehicleController->input.steering) > slight;
}

void CameraFollow::ChooseDirection()
{
    // Who drives ahead must see ahead at once. A machine shoves back and forth, which is no journey back yet.
    const float heading = Heading();
    // From 0.5 down to -0.5 takes one second of driving back in a car, five in a machine. At a
    // heading of 0 the delay stays where it is.
    const float patience = vehicleDriver ? 5 : 1;
    if (heading > 0)
        changeCameraDirectionDelay = LongestDelay;
    else
        changeCameraDirectionDelay += heading * Clock::SmoothFrameTime() / patience;
    // Between the two ends the former offset holds.
    if (changeCameraDirectionDelay >= LongestDelay)
        yRotationOffset = 0;
    else if (changeCameraDirectionDelay <= -LongestDelay)
        yRotationOffset = 180;
    // Who steers a machine by the picture would drive an S when it turned round in a bend, or between two.
    constexpr float straightOn = 0.5f; // Seconds.
    // For a machine the floor in a bend is 0.5 / 5 - 0.5 = -0.4, short of the turning point. Once
    // it steers straight, half a second more of backing turns the view. A view already turned
    // stays so.
    const float least = IsInBend() ? straightOn / patience - LongestDelay : -LongestDelay;
    changeCameraDirectionDelay = std::clamp(changeCameraDirectionDelay, least, LongestDelay);
}

void DescribeCameraFollow(Engine::Types& types)
{
    // The running values such as yaw and lift are not registered; SetTarget and OnLateUpdate fill
    // them.
    types.Add<CameraFollow>("CameraFollow")
        .Base<Component>()
        .Field("car", &CameraFollow::car)
        .Field("distance", &CameraFollow::distance)
        .Field("height", &CameraFollow::height)
        .Field("rotationDamping", &CameraFollow::rotationDamping)
        .Field("heightDamping", &CameraFollow::heightDamping)
        .Field("cameraMultiplier", &CameraFollow::cameraMultiplier)
        .Field("walls", &CameraFollow::walls)
        .Field("defaultFOV", &CameraFollow::defaultFOV);
}
