#pragma once

#include "Engine/Objects/SceneObject.h"

#include <string>
#include <string_view>

namespace Engine {

// The object of that name: the body itself or anything below it. None when there is no such joint.
SceneObject* FindJoint(SceneObject& body, std::string_view name);

// "LeftFoot" for "RightFoot" and back; any other name is its own.
std::string OtherSide(std::string_view joint);

// Bends the two joints above the end of a limb so that the end comes to the place (in the world), or as near as the
// limb is long. It keeps the side to which it bends now; a straight one bends about its own x axis, like a knee.
void Reach(SceneObject& end, Vector3 place);

} // namespace Engine
