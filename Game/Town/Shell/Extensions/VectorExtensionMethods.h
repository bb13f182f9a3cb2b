/*
 * Small value helpers for vectors: copies with one component replaced, a random point in a box,
 * and projections onto an axis or a line. They take vectors by value, so the caller's own stay
 * unchanged.
 */
#pragma once

#include "Game/Base/Names.h"

namespace VectorExtensionMethods {

constexpr Vector2 xy(Vector3 v)
{
    return {v.x, v.y};
}
constexpr Vector3 WithX(Vector3 v, float x)
{
    return {x, v.y, v.z};
}
constexpr Vector3 WithY(Vector3 v, float y)
{
    return {v.x, y, v.z};
}
constexpr Vector3 WithZ(Vector3 v, float z)
{
    return {v.x, v.y, z};
}
constexpr Vector2 WithX(Vector2 v, float x)
{
    return {x, v.y};
}
constexpr Vector2 WithY(Vector2 v, float y)
{
    return {v.x, y};
}
constexpr Vector3 WithZ(Vector2 v, float z)
{
    return {v.x, v.y, z};
}

// In the box between two corners.
inline Vector3 RandomVector3(Vector3 a, Vector3 b)
{
    return {Random::Range(a.x, b.x), Random::Range(a.y, b.y), Random::Range(a.z, b.z)};
}

// The axis goes through the origin.
inline Vector3 NearestPointOnAxis(Vector3 axis, Vector3 point, bool isNormalized = false)
{
    const Vector3 unit = isNormalized ? axis : axis.Normalized();
    // The dot product is the length along the axis only when the axis has length 1. With
    // isNormalized wrongly set, axis (2, 0, 0) and point (3, 1, 0) give 6 * (2, 0, 0) = (12, 0, 0)
    // instead of (3, 0, 0).
    return unit * Dot(point, unit);
}

inline Vector3 NearestPointOnLine(Vector3 direction, Vector3 point, Vector3 pointOnLine, bool isNormalized = false)
{
    return pointOnLine + NearestPointOnAxis(direction, point - pointOnLine, isNormalized);
}

} // namespace VectorExtensionMethods
