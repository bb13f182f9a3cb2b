/*
 * Draws a hand towards the place and rotation of its target, by a weight, in each late update.
 */
#include "Engine/Animation/AimRig.h"

#include "Engine/Animation/Joints.h"
#include "Engine/Base/Maths.h"
#include "Engine/Types/Types.h"

namespace Engine {

void AimRig::OnLateUpdate()
{
    if (weight <= 0 || !hand || !target)
        return;
    // Taken before Reach bends the arm, which turns the hand along with it.
    const Quaternion rotation = Slerp(hand->Rotation(), target->Rotation(), weight);
    Reach(*hand, Lerp(hand->Position(), target->Position(), weight));
    hand->SetRotation(rotation);
}

void DescribeAimRig(Types& types)
{
    types.Add<AimRig>("AimRig")
        .Base<Component>()
        .Field("weight", &AimRig::weight)
        .Field("hand", &AimRig::hand)
        .Field("target", &AimRig::target);
}

} // namespace Engine
