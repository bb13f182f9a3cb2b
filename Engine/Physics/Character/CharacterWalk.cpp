/*
 * Takes a capsule through one displacement: up first, then forward in short strides, each followed
 * by its share of the fall. A blocked stride tries to climb and, failing that, slides along the
 * obstacle. Fall finds out whether there is ground to stand on and how high it is, which the next
 * Climb reads; the caller therefore sets both values before Go and fetches them afterwards. All
 * capsule casts use the one sweep gathered in the constructor, so its reach must cover wherever
 * these steps can lead.
 */
#include "Engine/Physics/Character/CharacterWalk.h"

#include "Engine/Physics/Colliders/Collider.h"
#include "Engine/Physics/RaycastPast.h"
#include "Engine/Physics/RigidBody.h"

#include <algorithm>
#include <cmath>

namespace Engine {
namespace {

constexpr float Skin = 0.01f;          // What is moved on trial is smaller than the capsule by this. Metres.
constexpr float LongestStride = 0.15f; // So that stairs are the same in long and short frames.
constexpr float Lift = 0.1f;           // Who has sunk into the ground by less comes up again.
constexpr float Tolerance = 0.001f;
constexpr Vector3 Down{0, -1, 0};

// Until the skin touches.
float FreeWay(const CapsuleSweep::Hit& hit, Vector3 direction)
{
    // The skin is measured along the normal, so a slanting approach stops sooner: 0.01 head-on,
    // 0.02 at a cosine of 0.5, and 0.1 at most. Negative if the capsule is already closer than
    // that.
    return hit.distance - Skin / std::max(-Dot(direction, hit.normal), 0.1f);
}

} // namespace

// The height of a unit normal is the cosine of the slope, so a limit of 45 degrees becomes 0.71,
// and flatter ground has more.
CharacterWalk::CharacterWalk(
    PhysicsRoom& room, const Collider& own, const Actor& actor, const Body& body, Vector3 center, Vector3 displacement)
    : center(center)
    , actor(actor)
    , body(body)
    , steepest(std::cos(body.slopeLimit * DegreesToRadians))
    , sweep(room, own, body.radius - Skin, body.halfHeight - Skin, center,
          // Walls and slopes may lead it to any side.
          Vector3::One() * (displacement.Flat().Length() + std::abs(displacement.y) + Lift + 2 * Skin)
              + Vector3::Up() * body.stepOffset)
{
}

void CharacterWalk::Go(Vector3 displacement)
{
    if (displacement.y > 0) {
        const auto ceiling = sweep.Cast(center, Vector3::Up(), displacement.y + Skin);
        center.y += ceiling ? std::clamp(FreeWay(*ceiling, Vector3::Up()), 0.0f, displacement.y) : displacement.y;
    }
    const Vector3 flat = displacement.Flat();
    // 0.4 metres make three strides. There is at least one, so that a move without any flat part
    // still falls and looks for ground.
    const float strides = std::max(1.0f, std::ceil(flat.Length() / LongestStride));
    for (int i = 0; i < static_cast<int>(strides); i++) {
        Stride(flat / strides);
        Fall(std::max(-displacement.y, 0.0f) / strides);
    }
}

void CharacterWalk::Stride(Vector3 flat)
{
    const float length = flat.Length();
    if (length < 1e-6f)
        return;
    // Looks two skins farther than it goes, since FreeWay takes off one or more: a wall at 0.155
    // leaves only 0.145 of a stride of 0.15.
    const auto hit = sweep.Cast(center, flat / length, length + 2 * Skin);
    if (!hit || FreeWay(*hit, flat / length) >= length)
        center += flat;
    else if (!Climb(flat))
        Slide(flat);
}

// Up, forward and down again, if there is ground to stand on that is not too high.
bool CharacterWalk::Climb(Vector3 flat)
{
    const Vector3 start = center;
    const std::size_t hitsBefore = hits.size();
    const float foot = center.y - body.halfHeight;
    // The round bottom may rest on an edge above the foot, so a stair is measured from the height
    // of that edge: 0.1 above the foot and a step of 0.3 allow a landing at 0.4. The clamp keeps
    // the height within the round bottom.
    const float ground = isGrounded ? std::clamp(groundHeight, foot, foot + body.radius) : foot;
    const auto ceiling = sweep.Cast(center, Vector3::Up(), body.stepOffset + Skin);
    const float up = ceiling ? std::clamp(FreeWay(*ceiling, Vector3::Up()), 0.0f, body.stepOffset) : body.stepOffset;
    center.y += up;
    Slide(flat);
    // Must get on by more than a hundredth of the stride, or standing still before a wall would
    // pass for a climb.
    if (Dot(center - start, flat) > 0.01f * flat.SquaredLength()) {
        const auto landing = sweep.Cast(center, Down, up + Skin);
        // Nothing below within the rise: back to the old height, and the Fall after this stride
        // does the rest.
        if (!landing) {
            center.y -= up;
            return true;
        }
        if (landing->point.y <= ground + body.stepOffset + Tolerance && IsWalkable(*landing)) {
            center.y -= FreeWay(*landing, Down);
            return true;
        }
    }
    // The raised Slide has moved the center and noted hits. Both are undone, so that the Slide
    // after a failed climb starts afresh.
    center = start;
    hits.resize(hitsBefore);
    return false;
}

// Along whatever stands in the way, at one height.
void CharacterWalk::Slide(Vector3 flat)
{
    const Vector3 wish = flat;
    for (int i = 0; i < 3; i++) {
        const float length = flat.Length();
        // Stops once the rest of the way no longer leads where he wished, so that a corner does
        // not send him back.
        if (length < 1e-5f || Dot(flat, wish) <= 0)
            return;
        const Vector3 direction = flat / length;
        const auto hit = sweep.Cast(center, direction, length + 2 * Skin);
        const float way = hit ? FreeWay(*hit, direction) : length;
        if (way >= length) {
            center += flat;
            return;
        }
        Note(*hit, direction, length);
        center += direction * std::max(way, 0.0f);
        flat = direction * (length - std::max(way, 0.0f));
        const Vector3 wall = hit->normal.Flat().Normalized();
        // Takes out the part that leads into the wall: (0.1, 0, 0.1) against a normal of (-1, 0,
        // 0) leaves (0, 0, 0.1).
        flat = flat - wall * Dot(flat, wall);
        // The way along an edge meets it again, and would hold him there for ever.
        if (i > 0)
            flat += wall * Skin;
    }
}

void CharacterWalk::Fall(float distance)
{
    // Starts higher by Lift, so that a capsule sunk into the ground meets it from above.
    const auto hit = sweep.Cast(center + Vector3::Up() * Lift, Down, Lift + distance + Skin + Tolerance);
    isGrounded = hit && IsWalkable(*hit);
    if (!hit) {
        center.y -= distance;
        return;
    }
    Note(*hit, Down, distance);
    // Counted from the true place again, so negative when sunk: a hit after 0.08 on level ground
    // gives -0.03, and he rises by 3 centimetres.
    const float way = FreeWay(*hit, Down) - Lift;
    if (isGrounded) {
        groundHeight = hit->point.y;
        // Smaller differences are left alone, so that rounding does not make a standing character
        // tremble.
        if (std::abs(way) > Tolerance)
            center.y -= std::min(way, distance);
        return;
    }
    const float fallen = std::clamp(way, 0.0f, distance);
    center.y -= fallen;
    // Too steep to stand on: what is left of the fall goes down along the slope, shortened by its
    // sine. At 60 degrees, 0.1 becomes 0.087.
    const Vector3 slope = Down - hit->normal * Dot(Down, hit->normal);
    const float rest = (distance - fallen) * slope.Length();
    if (rest < 1e-5f)
        return;
    const Vector3 direction = slope.Normalized();
    const auto next = sweep.Cast(center, direction, rest + 2 * Skin);
    center += direction * (next ? std::clamp(FreeWay(*next, direction), 0.0f, rest) : rest);
}

// An edge counts by the surface behind it.
bool CharacterWalk::IsWalkable(const CapsuleSweep::Hit& hit) const
{
    if (hit.normal.y >= steepest)
        return true;
    // The round bottom gets a slanting normal from the edge of a flat stair. A short ray down,
    // from 2 centimetres behind the edge and 5 above it, asks the surface itself.
    const Vector3 behind = hit.point - hit.normal.Flat().Normalized() * 0.02f + Vector3::Up() * 0.05f;
    const auto surface = RaycastPast(actor, behind, Down, 0.1f);
    return surface && surface->normal.y >= steepest;
}

void CharacterWalk::Note(const CapsuleSweep::Hit& hit, Vector3 direction, float length)
{
    // One entry for each collider: the first contact stays, though later strides may meet it
    // again.
    const auto isSame = [&](const ControllerHit& known) { return known.other == hit.collider; };
    if (std::none_of(hits.begin(), hits.end(), isSame))
        hits.push_back({hit.collider, hit.collider->Body(), hit.point, hit.normal, direction, length});
}

} // namespace Engine
