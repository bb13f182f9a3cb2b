/*
 * Independent helpers for vectors, colours, the object tree, rigid bodies, screen visibility and
 * animation curves. They keep no state between calls; what they change is the object, body or
 * curve they are given. The curve functions share SlopesOf: it measures the slope between
 * neighbouring keys, from which the tangents are then set, either straight or smoothed without
 * overshoot.
 */
#include "Game/Town/Shell/Extensions/Extensions.h"

#include "Engine/Animation/ClipPlayer.h"
#include "Engine/Animation/Joints.h"
#include "Engine/Application/Application.h"
#include "Engine/Canvas/Layout/LayoutRect.h"
#include "Engine/Physics/RigidBody.h"
#include "Engine/Render/Camera.h"
#include "Game/Town/Shell/Extensions/VectorExtensionMethods.h"

#include <fmt/chrono.h>

#include <algorithm>
#include <cmath>

namespace Extensions {
namespace {

// From each key to the next.
std::vector<float> SlopesOf(const Engine::Curve& curve)
{
    // One fewer than there are keys, and none for a curve with fewer than two.
    std::vector<float> slopes;
    for (std::size_t i = 1; i < curve.keys.size(); i++) {
        const float time = curve.keys[i].time - curve.keys[i - 1].time;
        // Two keys at the same time would divide by 0 and count as flat instead. Keys (0, 0) and
        // (2, 4) give 2.
        slopes.push_back(time == 0 ? 0 : (curve.keys[i].value - curve.keys[i - 1].value) / time);
    }
    return slopes;
}

} // namespace

std::string ToFileName(const std::tm& time)
{
    // Hours, minutes and seconds are run together because Windows allows no colon in file names.
    return fmt::format("{:%Y-%m-%d-%H%M%S}", time);
}

bool IsVectorZero(Vector3 vector)
{
    return Engine::Approximately(vector.x, 0) && Engine::Approximately(vector.y, 0)
        && Engine::Approximately(vector.z, 0);
}

Vector3 RoundZeroValues(Vector3 vector)
{
    // Raises negative parts to 0 and leaves the others alone: (-2, 0.5, 3) becomes (0, 0.5, 3).
    return {std::max(vector.x, 0.0f), std::max(vector.y, 0.0f), std::max(vector.z, 0.0f)};
}

Vector2 Random(Vector2 minimum, Vector2 maximum)
{
    return {Engine::Random::Range(minimum.x, maximum.x), Engine::Random::Range(minimum.y, maximum.y)};
}

Vector3 Random(Vector3 minimum, Vector3 maximum)
{
    return VectorExtensionMethods::RandomVector3(minimum, maximum);
}

bool Equals(const Color& a, const Color& b, bool ignoreAlpha)
{
    // To ignore alpha, b is given the alpha of a, so that part always matches.
    return a == Color{b.r, b.g, b.b, ignoreAlpha ? a.a : b.a};
}

std::string GetHierarchyPath(const SceneObject* object, bool includeSelf, int maxDepth)
{
    if (!object)
        return {};
    std::string path = includeSelf ? object->Name() : "";
    int depth = 0;
    // Puts parents in front, nearest first; a maxDepth of 0 or less means up to the root. For C
    // below B below A it gives "A/B/C", with a depth of 1 "B/C", and without the object itself
    // "A/B". In that last case the first parent gets no slash, as nothing follows it.
    for (const SceneObject* parent = object->Parent(); parent && (maxDepth <= 0 || depth < maxDepth);
        parent = parent->Parent(), depth++)
        path.insert(0, parent->Name() + (includeSelf || depth > 0 ? "/" : ""));
    return path;
}

SceneObject* FindChildRecursively(SceneObject& object, std::string_view name, bool includeParent)
{
    if (includeParent && object.Name() == name)
        return &object;
    // The children are tried in order, and the first hit wins when several objects bear the name.
    for (int i = 0; i < object.ChildCount(); i++) {
        if (SceneObject* found = Engine::FindJoint(object.Child(i), name))
            return found;
    }
    return nullptr;
}

void CopyLocalValues(SceneObject& object, const SceneObject& from)
{
    // Only values relative to the parent are copied, so under different parents the two objects
    // can still stand in different places.
    object.SetLocalPosition(from.LocalPosition());
    object.SetLocalRotation(from.LocalRotation());
    object.SetLocalScale(from.LocalScale());
}

void ResetLocalValues(SceneObject& object)
{
    object.SetLocalPosition({});
    object.SetLocalRotation({});
    // Scale needs ones, since a scale of 0 would make the object vanish.
    object.SetLocalScale(Vector3::One());
}

void AddForce(RigidBody& body, Vector3 force, ForceMode mode, bool relative)
{
    const bool ignoresMass = mode == ForceMode::Acceleration || mode == ForceMode::VelocityChange;
    // Multiplying by the mass cancels the division by it in the body: an acceleration of 2 at a
    // mass of 5 becomes a force of 10, and 10 / 5 is 2 again.
    const Vector3 push = (relative ? body.Rotation() * force : force) * (ignoresMass ? body.Mass() : 1);
    if (mode == ForceMode::Force || mode == ForceMode::Acceleration)
        body.AddForce(push);
    else
        body.AddImpulse(push);
}

void AddTorque(RigidBody& body, Vector3 torque, ForceMode mode, bool relative)
{
    const Vector3 twist = relative ? body.Rotation() * torque : torque;
    const float step = Clock::PhysicsStep;
    // An impulse is turned into the torque that does the same within one physics step: with a step
    // of 0.02 seconds, 1 becomes 50.
    if (mode == ForceMode::Force || mode == ForceMode::Impulse)
        body.AddTorque(mode == ForceMode::Force ? twist : twist / step);
    else
        body.SetAngularVelocity(
            body.AngularVelocity() + twist * (RadiansToDegrees * (mode == ForceMode::Acceleration ? step : 1)));
}

bool HasAnimation(const Engine::ClipPlayer& player, std::string_view name)
{
    return !name.empty() && player.Find(name);
}

int IsVisibleCorners(const Engine::LayoutRect& rect, const Camera* camera)
{
    const Engine::ScreenInfo& screen = Engine::Application::Screen();
    const Engine::Rect area = rect.Rectangle();
    int seen = 0;
    for (const float x : {area.x, area.x + area.width}) {
        for (const float y : {area.y, area.y + area.height}) {
            // Without a camera the world position is taken as the place on the screen in pixels.
            const Vector3 corner = rect.Object().ToWorld({x, y, 0});
            const Vector3 point = camera ? camera->WorldToScreen(corner) : corner;
            // Adds 1 for a corner on the screen. The lower bounds belong to it and the upper do
            // not: at a width of 1920, x may be 0 but not 1920.
            seen += point.x >= 0 && point.x < static_cast<float>(screen.width) && point.y >= 0
                && point.y < static_cast<float>(screen.height);
        }
    }
    return seen;
}

bool IsFullyVisible(const Engine::LayoutRect& rect, const Camera* camera)
{
    // The corners are counted even for an inactive object, so that has to be asked separately.
    return rect.Object().IsActiveInTree() && IsVisibleCorners(rect, camera) == 4;
}

void MakeLinear(Engine::Curve& curve)
{
    const std::vector<float> slopes = SlopesOf(curve);
    // There is one slope fewer than keys, so i + 1 stays in range. The outer tangents of the first
    // and last key are left as they were.
    for (std::size_t i = 0; i < slopes.size(); i++)
        curve.keys[i].outTangent = curve.keys[i + 1].inTangent = slopes[i];
}

// Changes its own copy and leaves the caller's curve alone.
Engine::Curve AsLinear(Engine::Curve curve)
{
    MakeLinear(curve);
    return curve;
}

void DoClampedAuto(Engine::Curve& curve)
{
    const std::vector<float> slopes = SlopesOf(curve);
    // With fewer than two keys there is no slope, and front() below must not be called on an empty
    // list.
    if (slopes.empty())
        return;
    std::vector<float> tangents{slopes.front()};
    // A key between slopes 1 and 3 gets 2. Where the direction turns, as between 1 and -1, it gets
    // 0, so the curve does not rise above a peak.
    for (std::size_t i = 1; i < slopes.size(); i++)
        tangents.push_back(slopes[i - 1] * slopes[i] < 0 ? 0 : (slopes[i - 1] + slopes[i]) / 2);
    tangents.push_back(slopes.back());
    for (std::size_t i = 0; i < slopes.size(); i++) {
        // Keeps the curve from overshooting between two keys. For slopes 7, 1 and 5 the middle
        // span has tangents 4 and 3: their length 5 exceeds 3 * 1, so both are multiplied by 0.6
        // and become 2.4 and 1.8.
        const float steepest = 3 * std::abs(slopes[i]);
        const float length = std::hypot(tangents[i], tangents[i + 1]);
        // Also catches a flat span with tangents of 0, which would otherwise divide 0 by 0.
        if (length <= steepest)
            continue;
        // Tangents only ever shrink here, so a span that was already within its limit stays there
        // when the next one is corrected.
        tangents[i] *= steepest / length;
        tangents[i + 1] *= steepest / length;
    }
    // One tangent for each key: the first slope, those between and the last slope.
    for (std::size_t i = 0; i < tangents.size(); i++)
        curve.keys[i].inTangent = curve.keys[i].outTangent = tangents[i];
}

// As with AsLinear, the caller's curve stays as it is.
Engine::Curve AsClampedAuto(Engine::Curve curve)
{
    DoClampedAuto(curve);
    return curve;
}

} // namespace Extensions
