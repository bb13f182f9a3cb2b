/*
 * Finds joints by name in a tree of scene objects, swaps the side in a joint's name, and poses a
 * limb of two bones so that its end reaches a place.
 */
#include "Engine/Animation/Joints.h"

#include "Engine/Base/Maths.h"

#include <algorithm>

namespace Engine {

// Searches depth first, so of several objects with the same name the first in child order wins.
SceneObject* FindJoint(SceneObject& body, std::string_view name)
{
    if (body.Name() == name)
        return &body;
    for (int i = 0; i < body.ChildCount(); i++) {
        if (SceneObject* found = FindJoint(body.Child(i), name))
            return found;
    }
    return nullptr;
}

std::string OtherSide(std::string_view joint)
{
    if (joint.starts_with("Left"))
        return "Right" + std::string(joint.substr(4));
    if (joint.starts_with("Right"))
        return "Left" + std::string(joint.substr(5));
    return std::string(joint);
}

void Reach(SceneObject& end, Vector3 place)
{
    SceneObject* middle = end.Parent();
    SceneObject* upper = middle ? middle->Parent() : nullptr;
    if (!upper)
        return;
    const Vector3 upperBone = middle->Position() - upper->Position();
    const Vector3 lowerBone = end.Position() - middle->Position();
    const float a = upperBone.Length();
    const float b = lowerBone.Length();
    if (a == 0 || b == 0)
        return;
    // Staying just short of fully straight or folded keeps the triangle solvable and leaves a
    // slight bend, which shows the next call the side.
    const float distance = std::clamp(Distance(upper->Position(), place), std::abs(a - b) + 1e-4f, a + b - 1e-4f);

    Vector3 axis = Cross(upperBone, lowerBone).Normalized();
    if (axis == Vector3::Zero())
        axis = middle->Right();
    // By the law of cosines; 0 is a straight limb.
    const float wantedBend = std::acos(std::clamp((distance * distance - a * a - b * b) / (2 * a * b), -1.0f, 1.0f));
    // Only the difference from the present bend is turned. With bones of 1 and 1 and a distance of
    // 1.414 the wanted bend is 90 degrees; a limb bent by 30 turns by 60.
    const float bend = wantedBend * RadiansToDegrees - Angle(upperBone, lowerBone);
    middle->SetRotation(Quaternion::AngleAxis(bend, axis) * middle->Rotation());
    // This must follow the bend, which has moved the end: the whole limb now swings until the end
    // lies in the direction of the place.
    upper->SetRotation(
        Quaternion::FromTo(end.Position() - upper->Position(), place - upper->Position()) * upper->Rotation());
}

} // namespace Engine
