/*
 * Holds the small value types that positions, turns, colours and boxes are passed around in. They
 * are plain aggregates whose defaults are usable as they stand: zero vectors, the identity
 * rotation and matrix, opaque white. Operators return new values, and the compound ones are built
 * on them. Rotations and matrices both act on what stands to their right, so in a product the
 * rightmost factor comes first. Most of the arithmetic is constexpr; what needs a square root or
 * trigonometry is not.
 */
#pragma once

#include <algorithm>
#include <cmath>

// Vectors, rotations, colours and matrices. Left-handed: x right, y up, +z forward. Angles in degrees.
namespace Engine {

inline constexpr float DegreesToRadians = 0.01745329252f;
inline constexpr float RadiansToDegrees = 57.29577951f;

struct Vector2 {
    float x = 0;
    float y = 0;

    static constexpr Vector2 Zero() { return {}; }
    static constexpr Vector2 One() { return {1, 1}; }

    // Compares exactly, without a tolerance, so results of different calculations can differ in
    // the last bit. For those, compare a distance with a small limit.
    constexpr bool operator==(const Vector2&) const = default;
    constexpr Vector2 operator-() const { return {-x, -y}; }
    constexpr Vector2 operator+(Vector2 other) const { return {x + other.x, y + other.y}; }
    constexpr Vector2 operator-(Vector2 other) const { return {x - other.x, y - other.y}; }
    constexpr Vector2 operator*(float factor) const { return {x * factor, y * factor}; }
    // Multiplies part by part, as for a scale; Dot gives the scalar product.
    constexpr Vector2 operator*(Vector2 other) const { return {x * other.x, y * other.y}; }
    constexpr Vector2 operator/(float divisor) const { return {x / divisor, y / divisor}; }
    constexpr Vector2& operator+=(Vector2 other) { return *this = *this + other; }
    constexpr Vector2& operator-=(Vector2 other) { return *this = *this - other; }
    constexpr Vector2& operator*=(float factor) { return *this = *this * factor; }

    // Enough for comparing lengths, with the limit squared as well, and it saves the root.
    constexpr float SquaredLength() const { return x * x + y * y; }
    float Length() const { return std::sqrt(SquaredLength()); }
    // Zero when shorter than 1e-5.
    Vector2 Normalized() const
    {
        const float length = Length();
        return length > 1e-5f ? *this / length : Vector2();
    }
};

struct Vector3 {
    float x = 0;
    float y = 0;
    float z = 0;

    static constexpr Vector3 Zero() { return {}; }
    static constexpr Vector3 One() { return {1, 1, 1}; }
    static constexpr Vector3 Right() { return {1, 0, 0}; }
    static constexpr Vector3 Up() { return {0, 1, 0}; }
    static constexpr Vector3 Forward() { return {0, 0, 1}; }

    constexpr bool operator==(const Vector3&) const = default;
    constexpr Vector3 operator-() const { return {-x, -y, -z}; }
    constexpr Vector3 operator+(Vector3 other) const { return {x + other.x, y + other.y, z + other.z}; }
    constexpr Vector3 operator-(Vector3 other) const { return {x - other.x, y - other.y, z - other.z}; }
    constexpr Vector3 operator*(float factor) const { return {x * factor, y * factor, z * factor}; }
    constexpr Vector3 operator*(Vector3 other) const { return {x * other.x, y * other.y, z * other.z}; }
    constexpr Vector3 operator/(float divisor) const { return {x / divisor, y / divisor, z / divisor}; }
    constexpr Vector3& operator+=(Vector3 other) { return *this = *this + other; }
    constexpr Vector3& operator-=(Vector3 other) { return *this = *this - other; }
    constexpr Vector3& operator*=(float factor) { return *this = *this * factor; }

    constexpr float SquaredLength() const { return x * x + y * y + z * z; }
    float Length() const { return std::sqrt(SquaredLength()); }
    // Zero when shorter than 1e-5.
    Vector3 Normalized() const
    {
        const float length = Length();
        // The fallback avoids a division by zero, and gives exactly Zero(), so callers can test
        // for a missing direction with ==, as LookRotation does.
        return length > 1e-5f ? *this / length : Vector3();
    }
    // The same vector without its height.
    constexpr Vector3 Flat() const { return {x, 0, z}; }
};

struct Vector4 {
    float x = 0;
    float y = 0;
    float z = 0;
    float w = 0;

    constexpr bool operator==(const Vector4&) const = default;
};

constexpr Vector2 operator*(float factor, Vector2 vector)
{
    return vector * factor;
}
constexpr Vector3 operator*(float factor, Vector3 vector)
{
    return vector * factor;
}
constexpr float Dot(Vector2 a, Vector2 b)
{
    return a.x * b.x + a.y * b.y;
}
constexpr float Dot(Vector3 a, Vector3 b)
{
    return a.x * b.x + a.y * b.y + a.z * b.z;
}
// At right angles to both, and zero when they are parallel. The order matters: right with up gives
// forward, up with right gives its opposite.
constexpr Vector3 Cross(Vector3 a, Vector3 b)
{
    return {a.y * b.z - a.z * b.y, a.z * b.x - a.x * b.z, a.x * b.y - a.y * b.x};
}
inline float Distance(Vector2 a, Vector2 b)
{
    return (a - b).Length();
}
inline float Distance(Vector3 a, Vector3 b)
{
    return (a - b).Length();
}

// A rotation. Always of unit length.
struct Quaternion {
    float x = 0;
    float y = 0;
    float z = 0;
    // With the other parts at zero, this makes a default rotation the identity and not an invalid
    // one of length zero.
    float w = 1;

    static constexpr Quaternion Identity() { return {}; }
    // Turns about z, then x, then y.
    static Quaternion Euler(Vector3 degrees);
    static Quaternion Euler(float x, float y, float z) { return Euler({x, y, z}); }
    // Positive angles turn forward towards right about up: 90 degrees takes (0, 0, 1) to (1, 0,
    // 0).
    static Quaternion AngleAxis(float degrees, Vector3 axis);
    // The identity when forward is zero.
    static Quaternion LookRotation(Vector3 forward, Vector3 up = Vector3::Up());
    // The shortest turn that brings the first direction onto the second; their lengths don't
    // matter.
    static Quaternion FromTo(Vector3 from, Vector3 to);

    constexpr bool operator==(const Quaternion&) const = default;
    // Applies the other rotation first, then this one. The product is not normalized, so rounding
    // adds up over a long chain; call Normalized now and then.
    constexpr Quaternion operator*(const Quaternion& other) const
    {
        return {w * other.x + x * other.w + y * other.z - z * other.y,
            w * other.y + y * other.w + z * other.x - x * other.z,
            w * other.z + z * other.w + x * other.y - y * other.x,
            w * other.w - x * other.x - y * other.y - z * other.z};
    }
    // The same as q * v * inverse(q), but with two cross products instead of two full quaternion
    // products. It holds only at unit length; otherwise the result is distorted.
    constexpr Vector3 operator*(Vector3 vector) const
    {
        const Vector3 axis{x, y, z};
        const Vector3 twice = Cross(axis, vector) * 2;
        return vector + twice * w + Cross(axis, twice);
    }

    // Negating the axis is enough at unit length; any other length would also need a division by
    // its square.
    constexpr Quaternion Inverse() const { return {-x, -y, -z, w}; }
    Quaternion Normalized() const;
    // Each angle in [0, 360).
    Vector3 EulerAngles() const;
};

// For unit quaternions, the cosine of half the angle between them. A negative value means that the
// negated form of one, which is the same rotation, lies nearer.
constexpr float Dot(const Quaternion& a, const Quaternion& b)
{
    return a.x * b.x + a.y * b.y + a.z * b.z + a.w * b.w;
}
// Degrees between two rotations, 0 to 180.
float Angle(const Quaternion& a, const Quaternion& b);
// The factor is held between 0 and 1.
Quaternion Lerp(const Quaternion& from, const Quaternion& to, float factor);
// Turns at an even speed, where Lerp is cheaper but runs faster in the middle of a wide turn.
Quaternion Slerp(const Quaternion& from, const Quaternion& to, float factor);
// Never goes past the target, so it can be called each frame with the degrees allowed for that
// frame.
Quaternion RotateTowards(const Quaternion& from, const Quaternion& to, float maximumDegrees);

// Red, green, blue and opacity, 0 to 1, as a screen shows them (not linear).
struct Color {
    float r = 1;
    float g = 1;
    float b = 1;
    float a = 1;

    constexpr bool operator==(const Color&) const = default;
    constexpr Color WithAlpha(float alpha) const { return {r, g, b, alpha}; }
};

// A rectangle whose position is its corner of smallest x and y.
struct Rect {
    float x = 0;
    float y = 0;
    float width = 0;
    float height = 0;

    constexpr bool operator==(const Rect&) const = default;
    constexpr Vector2 Center() const { return {x + width / 2, y + height / 2}; }
    constexpr bool Contains(Vector2 point) const
    {
        // The low edges belong to the rectangle and the high ones don't, so a point on the border
        // of two neighbours is in just one. With x = 0 and width = 10, 0 is inside and 10 is not;
        // a width of zero contains nothing.
        return point.x >= x && point.x < x + width && point.y >= y && point.y < y + height;
    }
};

// A box along the axes.
struct Bounds {
    Vector3 center;
    Vector3 extents; // Half the size.

    constexpr bool operator==(const Bounds&) const = default;
    constexpr Vector3 Minimum() const { return center - extents; }
    constexpr Vector3 Maximum() const { return center + extents; }
    // Each part of the minimum must not exceed that of the maximum, or the extents turn negative.
    static constexpr Bounds FromCorners(Vector3 minimum, Vector3 maximum)
    {
        return {(minimum + maximum) * 0.5f, (maximum - minimum) * 0.5f};
    }
    // Returns the grown box and leaves this one as it was. A box about zero with extents of 1,
    // including (3, 0, 0), gets the centre (1, 0, 0) and the extents (2, 1, 1). A default box is
    // the point zero, so begin with the first point, or zero will be included too.
    constexpr Bounds Including(Vector3 point) const
    {
        const Vector3 low = Minimum();
        const Vector3 high = Maximum();
        return FromCorners({std::min(low.x, point.x), std::min(low.y, point.y), std::min(low.z, point.z)},
            {std::max(high.x, point.x), std::max(high.y, point.y), std::max(high.z, point.z)});
    }
};

// Column-major, multiplies column vectors: m[column * 4 + row].
struct Matrix4x4 {
    // The identity. The position sits in m[12], m[13] and m[14].
    float m[16] = {1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1};

    static Matrix4x4 FromPose(Vector3 position, const Quaternion& rotation, Vector3 scale);
    // Applies the other matrix first: parent * child takes a child's points to the parent's space.
    Matrix4x4 operator*(const Matrix4x4& other) const;
    Vector3 TransformPoint(Vector3 point) const;
    // Leaves out the position, as is right for directions and offsets; their length still changes
    // with the scale.
    Vector3 TransformVector(Vector3 vector) const;
    // A matrix that flattens space, such as a scale with a zero in it, gives the identity, which
    // can't be told from a real result.
    Matrix4x4 Inverse() const;
};

} // namespace Engine
