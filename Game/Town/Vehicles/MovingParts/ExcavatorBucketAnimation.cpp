/*
 * Starts a digging clip when a tool above it in the tree reports a hit, and stops it by a delayed
 * call once the hits cease.
 */
#include "Game/Town/Vehicles/MovingParts/ExcavatorBucketAnimation.h"

#include "Engine/Animation/ClipPlayer.h"
#include "Engine/Types/Types.h"
#include "Game/Town/Vehicles/Tools/DemolitionVehicleController.h"

namespace {
constexpr float StopAfter = 3; // Seconds since the last hit.
}

void ExcavatorBucketAnimation::OnWake()
{
    if (auto* tool = Object().GetComponentInParents<DemolitionVehicleController>())
        Listen(tool->OnHitDestructiblePartEvent, [this] { PlayAnimation(); });
    excavatorBucketAnimation = Object().GetComponent<ClipPlayer>();
}

void ExcavatorBucketAnimation::PlayAnimation()
{
    // A running clip is left alone, or each hit would throw it back to its beginning.
    if (excavatorBucketAnimation && !excavatorBucketAnimation->IsPlaying())
        excavatorBucketAnimation->Play();
    // Drops the stop that an earlier hit has ordered: hits at 0 and 2 seconds stop the clip at 5,
    // not at 3.
    CancelCall(&ExcavatorBucketAnimation::StopAnimation);
    CallLater(&ExcavatorBucketAnimation::StopAnimation, StopAfter);
}

void ExcavatorBucketAnimation::StopAnimation()
{
    if (excavatorBucketAnimation)
        excavatorBucketAnimation->Stop();
}

void DescribeExcavatorBucketAnimation(Engine::Types& types)
{
    types.Add<ExcavatorBucketAnimation>("ExcavatorBucketAnimation")
        .Base<Component>()
        .Operation("PlayAnimation", &ExcavatorBucketAnimation::PlayAnimation)
        .Operation("StopAnimation", &ExcavatorBucketAnimation::StopAnimation);
}
