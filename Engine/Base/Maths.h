#pragma once

#include "Engine/Base/Vectors.h"

#include <algorithm>
#include <cmath>
#include <string_view>

// Small helpers on numbers and vectors that many callers share.
namespace Engine {

constexpr float Clamp01(float value)
{
    return std::clamp(value, 0.0f, 1.0f);
}

// The factor is held between 0 and 1.
constexpr float Lerp(float from, float to, float factor)
{
    return from + (to - from) * Clamp01(factor);
}
constexpr Vector2 Lerp(Vector2 from, Vector2 to, float factor)
{
    return from + (to - from) * Clamp01(factor);
}
constexpr Vector3 Lerp(Vector3 from, Vector3 to, float factor)
{
    return from + (to - from) * Clamp01(factor);
}
Color Lerp(const Color& from, const Color& to, float factor);
// "#D9C7A8", or "#D9C7A880" with an opacity. False for anything else, which changes nothing.
bool ReadColor(std::string_view text, Color& color);

// Where value lies between from and to, held between 0 and 1; 0 when both are equal.
constexpr float InverseLerp(float from, float to, float value)
{
    return from == to ? 0.0f : Clamp01((value - from) / (to - from));
}

// The value in [0, length). 0 when the length is 0.
float Repeat(float value, float length);
// Runs to the length and back again.
float PingPong(float value, float length);

// The shortest way from one angle to another: in (-180, 180].
float DeltaAngle(float from, float to);
float LerpAngle(float from, float to, float factor);
float MoveTowards(float from, float to, float maximumStep);
float MoveTowardsAngle(float from, float to, float maximumStep);
Vector3 MoveTowards(Vector3 from, Vector3 to, float maximumStep);

// A spring without overshoot that reaches the target in about smoothTime seconds. With a frame time of 0 it returns
// its input and leaves the velocity alone.
float SmoothDamp(
    float from, float to, float& velocity, float smoothTime, float frameTime, float maximumSpeed = INFINITY);
float SmoothDampAngle(
    float from, float to, float& velocity, float smoothTime, float frameTime, float maximumSpeed = INFINITY);
Vector3 SmoothDamp(
    Vector3 from, Vector3 to, Vector3& velocity, float smoothTime, float frameTime, float maximumSpeed = INFINITY);

// Degrees between two vectors, 0 to 180; 0 when one of them is zero.
float Angle(Vector2 from, Vector2 to);
float Angle(Vector3 from, Vector3 to);
// Positive when the turn from one to the other is clockwise seen from the tip of the axis.
float SignedAngle(Vector3 from, Vector3 to, Vector3 axis);

// Halves go to the even neighbour.
int RoundToInt(float value);
bool Approximately(float a, float b);

// Gradient noise in [0, 1], the same for the same place on every run.
float PerlinNoise(float x, float y);

} // namespace Engine
