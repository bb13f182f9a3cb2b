/*
 * Turns a number of passes into a pose between two stored frames, and into how often an event has
 * come due.
 */
#include "Engine/Animation/AnimationClip.h"

#include "Engine/Base/Maths.h"

#include <cmath>

namespace Engine {

void AnimationClip::Sample(double passes, std::span<const int> places, std::span<JointPose> pose) const
{
    if (!std::isfinite(passes))
        return;
    // A loop takes up negative passes too: -0.25 becomes 0.75.
    const double part = loops ? passes - std::floor(passes) : std::clamp(passes, 0.0, 1.0);
    const double place = part * (frameCount - 1);
    // Leaves a next frame to blend with: at the end of 11 frames, place 10 is frame 9 with factor
    // 1.
    const int frame = std::min(static_cast<int>(place), frameCount - 2);
    const float factor = static_cast<float>(place - frame);
    const JointPose* from = frames.data() + static_cast<std::size_t>(frame) * joints.size();
    const JointPose* to = from + joints.size();
    for (std::size_t i = 0; i < joints.size(); i++) {
        JointPose& joint = pose[static_cast<std::size_t>(places[i])];
        if (joints[i].isTurned)
            joint.rotation = Lerp(from[i].rotation, to[i].rotation, factor);
        if (joints[i].isMoved)
            joint.position = Lerp(from[i].position, to[i].position, factor);
    }
}

int AnimationClip::TimesDue(const ClipEvent& event, double passes) const
{
    if (!std::isfinite(passes))
        return 0;
    const double counted = loops ? passes : std::min(passes, 1.0);
    // An event at 0.5 s of 2 s is due twice after 1.3 passes: floor(1.05) + 1.
    return std::max(0, static_cast<int>(std::floor(counted - event.at / length)) + 1);
}

} // namespace Engine
