/*
 * Small numeric helpers that build on one another: Repeat wraps a value, DeltaAngle turns that
 * into the shortest signed turn, and the angle versions of lerp, move and damp apply this turn to
 * the start angle. Their results are not wrapped back into one circle. Nothing is kept between
 * calls; the damping functions carry their speed in the caller's velocity, which has to be passed
 * again on the next frame.
 */
#include "Engine/Base/Maths.h"

#include <array>
#include <charconv>
#include <cstdint>
#include <limits>

namespace Engine {

Color Lerp(const Color& from, const Color& to, float factor)
{
    return {
        Lerp(from.r, to.r, factor), Lerp(from.g, to.g, factor), Lerp(from.b, to.b, factor), Lerp(from.a, to.a, factor)};
}

bool ReadColor(std::string_view text, Color& color)
{
    if ((text.size() != 7 && text.size() != 9) || text[0] != '#')
        return false;
    std::uint32_t bits = 0;
    const char* end = text.data() + text.size();
    // Parsing must stop exactly at the end, so a character that is no hexadecimal digit fails
    // before color is touched.
    if (std::from_chars(text.data() + 1, end, bits, 16).ptr != end)
        return false;
    // Six digits get full opacity in the low byte, so both forms unpack alike: #D9C7A8 becomes
    // 0xD9C7A8FF.
    if (text.size() == 7)
        bits = bits << 8 | 0xFF;
    const auto part = [bits](int shift) { return static_cast<float>(bits >> shift & 0xFF) / 255; };
    color = {part(24), part(16), part(8), part(0)};
    return true;
}

float Repeat(float value, float length)
{
    if (length <= 0)
        return 0;
    const float rest = value - std::floor(value / length) * length;
    // Rounding can lift the rest onto the length itself: -1e-9 with a length of 360 gives 360,
    // which has to read as 0.
    return rest >= length || rest < 0 ? 0 : rest;
}

float PingPong(float value, float length)
{
    // With length 3 the value 4 is one past the turn: Repeat(4, 6) is 4, its distance from 3 is 1,
    // and the result is 2.
    return length - std::abs(Repeat(value, length * 2) - length);
}

float DeltaAngle(float from, float to)
{
    // From 350 to 10 the difference of -340 wraps to 20; from 10 to 350 it wraps to 340 and
    // becomes -20.
    const float delta = Repeat(to - from, 360);
    return delta > 180 ? delta - 360 : delta;
}

float LerpAngle(float from, float to, float factor)
{
    return from + DeltaAngle(from, to) * Clamp01(factor);
}

float MoveTowards(float from, float to, float maximumStep)
{
    return std::abs(to - from) <= maximumStep ? to : from + std::copysign(maximumStep, to - from);
}

float MoveTowardsAngle(float from, float to, float maximumStep)
{
    const float delta = DeltaAngle(from, to);
    // Arrival returns the target as it was given, so the number may jump by a full turn: from 350
    // to 10 a step of 5 gives 355, a step of 30 gives 10.
    return std::abs(delta) <= maximumStep ? to : from + std::copysign(maximumStep, delta);
}

Vector3 MoveTowards(Vector3 from, Vector3 to, float maximumStep)
{
    const Vector3 way = to - from;
    const float length = way.Length();
    // Zero length is tested apart because a negative step fails the first test and would then
    // divide by zero.
    return length <= maximumStep || length == 0 ? to : from + way * (maximumStep / length);
}

float SmoothDamp(float from, float to, float& velocity, float smoothTime, float frameTime, float maximumSpeed)
{
    if (frameTime <= 0)
        return from;
    // Keeps omega finite, and the limit too where it should be: an infinite maximum speed times 0
    // would be NaN.
    smoothTime = std::max(smoothTime, 0.0001f);
    // A critically damped spring; the polynomial stands for the exponential.
    const float omega = 2 / smoothTime;
    const float x = omega * frameTime;
    // For x = 1 this is 1 / 2.715, about 0.368, close to exp(-1).
    const float decay = 1 / (1 + x + 0.48f * x * x + 0.235f * x * x * x);
    const float limit = maximumSpeed * smoothTime;
    // A far target pulls no harder than one at the limit: from 0 to 100 with speed 10 and time 0.5
    // the spring aims at 5.
    const float change = std::clamp(from - to, -limit, limit);
    const float target = from - change;
    const float pull = (velocity + omega * change) * frameTime;
    velocity = (velocity - omega * pull) * decay;
    const float result = target + (change + pull) * decay;
    // True when the step has reached or passed the target. It then ends there and loses its speed,
    // so it cannot swing back.
    if ((to - from > 0) == (result > to)) {
        velocity = 0;
        return to;
    }
    return result;
}

float SmoothDampAngle(float from, float to, float& velocity, float smoothTime, float frameTime, float maximumSpeed)
{
    // The target is moved to within half a turn of the start: from 350 to 10 it damps towards 370.
    return SmoothDamp(from, from + DeltaAngle(from, to), velocity, smoothTime, frameTime, maximumSpeed);
}

// The axes are damped separately, so maximumSpeed applies to each axis and not to the length of
// the velocity.
Vector3 SmoothDamp(Vector3 from, Vector3 to, Vector3& velocity, float smoothTime, float frameTime, float maximumSpeed)
{
    return {SmoothDamp(from.x, to.x, velocity.x, smoothTime, frameTime, maximumSpeed),
        SmoothDamp(from.y, to.y, velocity.y, smoothTime, frameTime, maximumSpeed),
        SmoothDamp(from.z, to.z, velocity.z, smoothTime, frameTime, maximumSpeed)};
}

namespace {
template<class Vector>
float AngleBetween(Vector from, Vector to)
{
    const float lengths = std::sqrt(from.SquaredLength() * to.SquaredLength());
    // Rounding can carry the cosine of parallel vectors just past 1, where acos gives NaN.
    return lengths < 1e-15f ? 0.0f : std::acos(std::clamp(Dot(from, to) / lengths, -1.0f, 1.0f)) * RadiansToDegrees;
}
} // namespace

float Angle(Vector2 from, Vector2 to)
{
    return AngleBetween(from, to);
}

float Angle(Vector3 from, Vector3 to)
{
    return AngleBetween(from, to);
}

float SignedAngle(Vector3 from, Vector3 to, Vector3 axis)
{
    return std::copysign(Angle(from, to), Dot(axis, Cross(from, to)));
}

int RoundToInt(float value)
{
    // The default rounding mode takes halves to the even neighbour.
    return static_cast<int>(std::nearbyint(value));
}

bool Approximately(float a, float b)
{
    // The tolerance grows with the larger magnitude, about 0.001 at 1000. Against 0 it nearly
    // vanishes: 0 and 1e-7 count as different.
    return std::abs(b - a)
        < std::max(1e-6f * std::max(std::abs(a), std::abs(b)), std::numeric_limits<float>::denorm_min() * 8);
}

float PerlinNoise(float x, float y)
{
    const float left = std::floor(x);
    const float bottom = std::floor(y);
    const auto gradient = [&](float cellX, float cellY) {
        // The cell goes through a signed integer to unsigned, so negative cells hash as well and
        // the multiplication wraps without undefined behaviour.
        auto hash = static_cast<std::uint32_t>(static_cast<std::int32_t>(cellX)) * 0x9E3779B1u;
        hash ^= static_cast<std::uint32_t>(static_cast<std::int32_t>(cellY)) * 0x85EBCA77u;
        hash = (hash ^ (hash >> 15)) * 0x2C1B3C6Du;
        hash ^= hash >> 13;
        constexpr float d = 0.70710678f;
        constexpr std::array<Vector2, 8> directions{
            {{1, 0}, {-1, 0}, {0, 1}, {0, -1}, {d, d}, {-d, d}, {d, -d}, {-d, -d}}};
        return Dot(directions[hash & 7], Vector2{x - cellX, y - cellY});
    };
    // Its slope is 0 at both ends, so the noise runs smoothly across cell borders.
    const auto ease = [](float t) { return t * t * t * (t * (t * 6 - 15) + 10); };
    const float u = ease(x - left);
    const float v = ease(y - bottom);
    const float low = Lerp(gradient(left, bottom), gradient(left + 1, bottom), u);
    const float high = Lerp(gradient(left, bottom + 1), gradient(left + 1, bottom + 1), u);
    // Unit gradients reach at most about 0.707 either way, which the factor brings to 0.5. At
    // whole x and y the offset is zero and the result is 0.5.
    return Clamp01(Lerp(low, high, v) * 0.70710678f + 0.5f);
}

} // namespace Engine
