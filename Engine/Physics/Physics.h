#pragma once

#include "Engine/Base/Vectors.h"
#include "Engine/Objects/Layers.h"

#include <limits>
#include <optional>
#include <vector>

namespace Engine {

class Collider;
class RigidBody;
class SceneObject;

enum class Triggers { Ignore, Include };

struct RayHit {
    Collider* collider = nullptr;
    RigidBody* body = nullptr;     // None for a collider without a body.
    SceneObject* object = nullptr; // The collider's.
    Vector3 point;
    Vector3 normal;
    float distance = 0;
};

// Questions to the physics of the current world. They see objects where they stand now, moved by code or not.
namespace Physics {

inline constexpr float Endless = std::numeric_limits<float>::infinity();

// What queries take when they name no layers: everything that is not on "Ignore Raycast".
inline constexpr LayerMask QueryLayers{~(1u << Layers::IgnoreRaycast)};

// The nearest hit. Colliders that contain the origin are left out.
std::optional<RayHit> Raycast(Vector3 origin, Vector3 direction, float distance = Endless,
    LayerMask layers = QueryLayers, Triggers triggers = Triggers::Include);
// All hits, the nearest first; each collider once.
std::vector<RayHit> RaycastAll(Vector3 origin, Vector3 direction, float distance = Endless,
    LayerMask layers = QueryLayers, Triggers triggers = Triggers::Include);
std::vector<Collider*> OverlapSphere(
    Vector3 center, float radius, LayerMask layers = QueryLayers, Triggers triggers = Triggers::Include);
bool CheckSphere(Vector3 center, float radius, LayerMask layers = QueryLayers, Triggers triggers = Triggers::Include);
bool CheckBox(Vector3 center, Vector3 halfExtents, const Quaternion& rotation, LayerMask layers = QueryLayers,
    Triggers triggers = Triggers::Include);

// The two pass through each other and report nothing, for good or until told otherwise; also while switched off.
void Ignore(Collider& one, Collider& other);
void StopIgnoring(Collider& one, Collider& other);

Vector3 Gravity();
void SetGravity(Vector3 value);

} // namespace Physics

} // namespace Engine
