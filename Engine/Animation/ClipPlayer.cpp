/*
 * Samples a clip once per Animating event and writes the result to joints looked up when it began.
 * Play finds clip and joints and subscribes; Animate moves on, poses the joints, then sends the
 * clip's events; Stop ends the subscription and leaves the joints as they stand.
 */
#include "Engine/Animation/ClipPlayer.h"

#include "Engine/Animation/Joints.h"
#include "Engine/Base/Clock.h"
#include "Engine/Objects/World.h"
#include "Engine/Types/Types.h"

#include <algorithm>
#include <utility>

namespace Engine {

void ClipPlayer::OnEnabled()
{
    if (playsAtStart)
        Play();
}

AnimationClip* ClipPlayer::Find(std::string_view name) const
{
    const auto found = std::find_if(clips.begin(), clips.end(), [&](const Ref<AnimationClip>& clip) {
        // Without a slash rfind gives npos, and npos + 1 wraps to 0, so the whole path counts as
        // the name.
        return clip && (name.empty() || clip->Path().substr(clip->Path().rfind('/') + 1) == name);
    });
    return found == clips.end() ? nullptr : found->Get();
}

bool ClipPlayer::Play(std::string_view name)
{
    AnimationClip* clip = Find(name);
    if (!clip || !IsActiveAndEnabled())
        return false;
    playing = clip;
    passes = speed < 0 && !clip->Loops() ? 1 : 0;
    isNew = true;
    joints.clear();
    pose.clear();
    places.clear();
    // One index serves the clip's joints, joints and pose, so a joint that is not found keeps its
    // slot and Animate skips it.
    for (const AnimationClip::Joint& joint : clip->Joints()) {
        places.push_back(static_cast<int>(joints.size()));
        joints.emplace_back(FindJoint(Object(), joint.name));
        pose.emplace_back();
    }
    animating = World::Current().Animating.Subscribe([this] { Animate(); });
    return true;
}

void ClipPlayer::Stop()
{
    animating.End();
}

void ClipPlayer::Animate()
{
    const double before = std::exchange(isNew, false) ? AnimationClip::Unplayed : passes;
    // Counted in clip lengths: 0.5 seconds at speed 2 in a clip of 4 seconds add 0.25.
    passes += Clock::FrameTime() * speed / playing->Length();
    playing->Sample(passes, places, pose);
    for (std::size_t i = 0; i < joints.size(); i++) {
        if (joints[i] && playing->Joints()[i].isTurned)
            joints[i]->SetLocalRotation(pose[i].rotation);
        if (joints[i] && playing->Joints()[i].isMoved)
            joints[i]->SetLocalPosition(pose[i].position);
    }
    const bool isCompleted = !playing->Loops() && (speed < 0 ? passes <= 0 : passes >= 1);
    // Comes before the calls below, so that a Play made by a receiver is not ended here.
    if (isCompleted)
        Stop();
    // Collected first, since a call may start another clip and so change playing and passes.
    std::vector<const ClipEvent*> due;
    if (speed > 0)
        playing->ForEachEvent(before, passes, [&](const ClipEvent& event) { due.push_back(&event); });
    SceneObject& object = Object();
    for (const ClipEvent* event : due)
        object.Send(event->call, event->text);
    if (isCompleted)
        onCompleted.Raise();
}

void DescribeClipPlayer(Types& types)
{
    types.Add<ClipPlayer>("ClipPlayer")
        .Base<Component>()
        .Field("clips", &ClipPlayer::clips)
        .Field("playsAtStart", &ClipPlayer::playsAtStart)
        .Field("speed", &ClipPlayer::speed)
        .Field("onCompleted", &ClipPlayer::onCompleted);
}

} // namespace Engine
