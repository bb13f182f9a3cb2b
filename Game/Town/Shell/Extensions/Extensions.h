#pragma once

#include "Engine/Base/Curve.h"
#include "Game/Base/Names.h"

#include <ctime>
#include <string>
#include <string_view>

namespace Engine {
class ClipPlayer;
class LayoutRect;
} // namespace Engine

// What the game adds to the engine's everyday types.
namespace Extensions {

// "2024-03-09-140507".
std::string ToFileName(const std::tm& time);

bool IsVectorZero(Vector3 vector);
// Negative components become 0 too.
Vector3 RoundZeroValues(Vector3 vector);
// Each component between its limits.
Vector2 Random(Vector2 minimum, Vector2 maximum);
Vector3 Random(Vector3 minimum, Vector3 maximum);
bool Equals(const Color& a, const Color& b, bool ignoreAlpha);

// The names from the root down, joined by "/". With a depth above 0, of only so many of the nearest parents.
std::string GetHierarchyPath(const SceneObject* object, bool includeSelf = true, int maxDepth = 0);
// Depth first; none when nothing has that name.
SceneObject* FindChildRecursively(SceneObject& object, std::string_view name, bool includeParent = false);
void CopyLocalValues(SceneObject& object, const SceneObject& from);
void ResetLocalValues(SceneObject& object);

// Impulse and velocity change act at once; acceleration and velocity change take no notice of the mass.
enum class ForceMode { Force, Acceleration, Impulse, VelocityChange };
// Relative: along the body's own axes.
void AddForce(RigidBody& body, Vector3 force, ForceMode mode = ForceMode::Force, bool relative = false);
// As a velocity change it is in radians a second.
void AddTorque(RigidBody& body, Vector3 torque, ForceMode mode = ForceMode::Force, bool relative = false);

bool HasAnimation(const Engine::ClipPlayer& player, std::string_view name);

// How many of its four corners are on the screen. Without a camera it lies on the screen's own canvas.
int IsVisibleCorners(const Engine::LayoutRect& rect, const Camera* camera = nullptr);
bool IsFullyVisible(const Engine::LayoutRect& rect, const Camera* camera = nullptr);

// Straight from key to key.
void MakeLinear(Engine::Curve& curve);
Engine::Curve AsLinear(Engine::Curve curve);
// Smooth, and never beyond its keys (Fritsch and Carlson).
void DoClampedAuto(Engine::Curve& curve);
Engine::Curve AsClampedAuto(Engine::Curve curve);

} // namespace Extensions
