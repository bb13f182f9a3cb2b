/*
 * Swings a blade between two poses taken on waking. A hit only sets a flag; OnUpdate decides
 * whether it starts a lift, and then eases the blade towards the current target.
 */
#include "Game/Town/Vehicles/MovingParts/BulldozerBucketAnimation.h"

#include "Engine/Types/Types.h"
#include "Game/Town/Vehicles/Tools/DemolitionVehicleController.h"

namespace {

constexpr float LiftTime = 1; // Seconds.
constexpr double RestTime = 4;
constexpr float Haste = 2; // Share of the way in a second.

} // namespace

void BulldozerBucketAnimation::OnWake()
{
    if (auto* tool = Object().GetComponentInParents<DemolitionVehicleController>())
        Listen(tool->OnHitDestructiblePartEvent, [this] { HitDemolitionPart(); });
    rotationTarget = bucketDownEuler = Object().LocalRotation();
    bucketUpEuler = bucketDownEuler * Quaternion::Euler(-liftAngle, 0, 0);
}

void BulldozerBucketAnimation::OnUpdate()
{
    // The rest counts from the end of a lift, as lastUpTime moves along during it. Constant hits
    // thus heave the blade about every 5 seconds.
    if (allowUpAnimation && Clock::RealTime() > lastUpTime + RestTime) {
        rotationTarget = bucketUpEuler;
        upAnimationDuration = LiftTime;
    }
    // Cleared even when no lift began, so a hit during the rest is dropped and not saved for
    // later.
    allowUpAnimation = false;
    upAnimationDuration -= Clock::FrameTime();
    if (upAnimationDuration > 0)
        lastUpTime = Clock::RealTime();
    else
        rotationTarget = bucketDownEuler;
    // Left alone at rest, so that physics can forget a parked vehicle.
    if (Angle(Object().LocalRotation(), rotationTarget) > 0.1f)
        Object().SetLocalRotation(Lerp(Object().LocalRotation(), rotationTarget, Haste * Clock::FrameTime()));
}

void DescribeBulldozerBucketAnimation(Engine::Types& types)
{
    types.Add<BulldozerBucketAnimation>("BulldozerBucketAnimation")
        .Base<Component>()
        .Field("liftAngle", &BulldozerBucketAnimation::liftAngle)
        .Operation("HitDemolitionPart", &BulldozerBucketAnimation::HitDemolitionPart);
}
