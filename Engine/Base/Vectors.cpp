/*
 * Builds rotations from angles, axes and directions, blends between them, and turns poses into
 * matrices that can be multiplied and inverted. The rotation builders end in a quaternion of unit
 * length, which the rotating and inverting code in the header relies on. Blending goes through the
 * dot product of two quaternions, whose sign tells which of the two equal forms is nearer.
 * Matrices are stored by column, so every index here is column * 4 + row.
 */
#include "Engine/Base/Vectors.h"

#include "Engine/Base/Maths.h"

namespace Engine {

// A quaternion holds half the angle, since it acts on a vector from both sides: 90 degrees about
// up gives y = w = 0.707. The axis may have any length but zero, as only the normalized one
// carries the sine.
Quaternion Quaternion::AngleAxis(float degrees, Vector3 axis)
{
    const float half = degrees * DegreesToRadians / 2;
    const Vector3 part = axis.Normalized() * std::sin(half);
    return {part.x, part.y, part.z, std::cos(half)};
}

Quaternion Quaternion::Euler(Vector3 degrees)
{
    // In a product the right factor turns first, so this order gives z, x, y. EulerAngles undoes
    // exactly this order and must change with it.
    return AngleAxis(degrees.y, Vector3::Up()) * AngleAxis(degrees.x, Vector3::Right())
        * AngleAxis(degrees.z, Vector3::Forward());
}

Quaternion Quaternion::LookRotation(Vector3 forward, Vector3 up)
{
    const Vector3 z = forward.Normalized();
    if (z == Vector3::Zero())
        return {};
    // The cross product vanishes when up and forward are parallel, and then another up has to be
    // chosen. For forward (0, 1, 0) it is (0, 0, -1), which gives x = (1, 0, 0); looking straight
    // down gives the same x.
    Vector3 x = Cross(up, z).Normalized();
    if (x == Vector3::Zero()) // Straight up or down.
        x = Cross(std::abs(z.y) > 0.9f ? Vector3::Forward() * -z.y : Vector3::Up(), z).Normalized();
    const Vector3 y = Cross(z, x);

    // From the matrix with the columns x, y, z; the largest part first keeps it exact.
    const float trace = x.x + y.y + z.z;
    Quaternion q;
    // In each branch s is four times the part that is written as s / 4, so the divisor stays well
    // away from zero. A half turn about y has a trace of -1, where the first formula would divide
    // by zero; the y branch gets s = 4 and y = 1.
    if (trace > 0) {
        const float s = std::sqrt(trace + 1) * 2;
        q = {(y.z - z.y) / s, (z.x - x.z) / s, (x.y - y.x) / s, s / 4};
    } else if (x.x > y.y && x.x > z.z) {
        const float s = std::sqrt(1 + x.x - y.y - z.z) * 2;
        q = {s / 4, (y.x + x.y) / s, (z.x + x.z) / s, (y.z - z.y) / s};
    } else if (y.y > z.z) {
        const float s = std::sqrt(1 + y.y - x.x - z.z) * 2;
        q = {(y.x + x.y) / s, s / 4, (z.y + y.z) / s, (z.x - x.z) / s};
    } else {
        const float s = std::sqrt(1 + z.z - x.x - y.y) * 2;
        q = {(z.x + x.z) / s, (z.y + y.z) / s, s / 4, (x.y - y.x) / s};
    }
    return q.Normalized();
}

Quaternion Quaternion::FromTo(Vector3 from, Vector3 to)
{
    const Vector3 a = from.Normalized();
    const Vector3 b = to.Normalized();
    const float cosine = Dot(a, b);
    // For opposite directions the cross product is nearly zero and gives no axis. Any axis at
    // right angles will do, so a is crossed with a base axis that it is not close to.
    if (cosine < -0.99999f) {
        const Vector3 axis = Cross(a, std::abs(a.x) < 0.9f ? Vector3::Right() : Vector3::Up());
        return AngleAxis(180, axis);
    }
    const Vector3 axis = Cross(a, b);
    // Adding 1 to the cosine halves the angle without trigonometry. From right to up this is (0,
    // 0, 1, 1), normalized to z = w = 0.707, a turn of 90 degrees. A zero vector on either side
    // gives the identity.
    return Quaternion{axis.x, axis.y, axis.z, 1 + cosine}.Normalized();
}

Quaternion Quaternion::Normalized() const
{
    const float length = std::sqrt(Dot(*this, *this));
    return length > 1e-10f ? Quaternion{x / length, y / length, z / length, w / length} : Quaternion();
}

Vector3 Quaternion::EulerAngles() const
{
    // Rounding can push the sine slightly past 1, where asin would give NaN.
    const float sine = std::clamp(2 * (w * x - y * z), -1.0f, 1.0f);
    Vector3 angles;
    angles.x = std::asin(sine);
    if (std::abs(sine) > 0.99999f) { // Straight up or down: the whole turn counts as y.
        angles.y = std::atan2(2 * (w * y - x * z), 1 - 2 * (y * y + z * z));
    } else {
        angles.y = std::atan2(2 * (w * y + x * z), 1 - 2 * (x * x + y * y));
        angles.z = std::atan2(2 * (w * z + x * y), 1 - 2 * (x * x + z * z));
    }
    angles *= RadiansToDegrees;
    return {Repeat(angles.x, 360), Repeat(angles.y, 360), Repeat(angles.z, 360)};
}

float Angle(const Quaternion& a, const Quaternion& b)
{
    // A quaternion and its negative are the same rotation, hence the absolute value. Angles below
    // about 0.16 degrees count as 0.
    const float cosine = std::min(std::abs(Dot(a, b)), 1.0f);
    return cosine > 0.999999f ? 0.0f : std::acos(cosine) * 2 * RadiansToDegrees;
}

Quaternion Lerp(const Quaternion& from, const Quaternion& to, float factor)
{
    factor = Clamp01(factor);
    // Flipping the sign of the target takes the shorter way round.
    const float sign = Dot(from, to) < 0 ? -factor : factor;
    const float rest = 1 - factor;
    return Quaternion{from.x * rest + to.x * sign, from.y * rest + to.y * sign, from.z * rest + to.z * sign,
        from.w * rest + to.w * sign}
        .Normalized();
}

Quaternion Slerp(const Quaternion& from, const Quaternion& to, float factor)
{
    factor = Clamp01(factor);
    float cosine = Dot(from, to);
    const float sign = cosine < 0 ? -1.0f : 1.0f;
    cosine *= sign;
    // Close together, the sine of the angle nears zero and the divisions below lose their
    // precision; a straight blend is as good there.
    if (cosine > 0.9995f)
        return Lerp(from, to, factor);
    const float angle = std::acos(cosine);
    const float a = std::sin((1 - factor) * angle) / std::sin(angle);
    const float b = std::sin(factor * angle) / std::sin(angle) * sign;
    return Quaternion{from.x * a + to.x * b, from.y * a + to.y * b, from.z * a + to.z * b, from.w * a + to.w * b}
        .Normalized();
}

Quaternion RotateTowards(const Quaternion& from, const Quaternion& to, float maximumDegrees)
{
    const float angle = Angle(from, to);
    // With 90 degrees to go and at most 30 allowed, the factor is 1/3. Equal rotations return
    // before the division by an angle of zero.
    return angle <= maximumDegrees ? to : Slerp(from, to, maximumDegrees / angle);
}

Matrix4x4 Matrix4x4::FromPose(Vector3 position, const Quaternion& rotation, Vector3 scale)
{
    // The columns are the turned and scaled axes, so a point is scaled first, then rotated, then
    // moved.
    const Vector3 x = rotation * Vector3::Right() * scale.x;
    const Vector3 y = rotation * Vector3::Up() * scale.y;
    const Vector3 z = rotation * Vector3::Forward() * scale.z;
    return {{x.x, x.y, x.z, 0, y.x, y.y, y.z, 0, z.x, z.y, z.z, 0, position.x, position.y, position.z, 1}};
}

Matrix4x4 Matrix4x4::operator*(const Matrix4x4& other) const
{
    Matrix4x4 result;
    for (int column = 0; column < 4; column++) {
        for (int row = 0; row < 4; row++) {
            float sum = 0;
            for (int i = 0; i < 4; i++)
                sum += m[i * 4 + row] * other.m[column * 4 + i];
            result.m[column * 4 + row] = sum;
        }
    }
    return result;
}

Vector3 Matrix4x4::TransformPoint(Vector3 p) const
{
    // The bottom row is not used and there is no division by w, so this suits poses but not
    // perspective.
    return {m[0] * p.x + m[4] * p.y + m[8] * p.z + m[12], m[1] * p.x + m[5] * p.y + m[9] * p.z + m[13],
        m[2] * p.x + m[6] * p.y + m[10] * p.z + m[14]};
}

Vector3 Matrix4x4::TransformVector(Vector3 v) const
{
    return {m[0] * v.x + m[4] * v.y + m[8] * v.z, m[1] * v.x + m[5] * v.y + m[9] * v.z,
        m[2] * v.x + m[6] * v.y + m[10] * v.z};
}

Matrix4x4 Matrix4x4::Inverse() const
{
    // Gauss-Jordan with the largest pivot; the identity when there is no inverse.
    double a[4][8];
    for (int row = 0; row < 4; row++) {
        for (int column = 0; column < 4; column++) {
            // The left half starts as this matrix, by row, and the right half as the identity. The
            // steps that turn the left into the identity turn the right into the inverse.
            a[row][column] = m[column * 4 + row];
            a[row][column + 4] = row == column;
        }
    }
    for (int i = 0; i < 4; i++) {
        int pivot = i;
        for (int row = i + 1; row < 4; row++)
            pivot = std::abs(a[row][i]) > std::abs(a[pivot][i]) ? row : pivot;
        if (std::abs(a[pivot][i]) < 1e-12)
            return {};
        std::swap_ranges(a[i], a[i] + 8, a[pivot]);
        const double divisor = a[i][i];
        for (double& value : a[i])
            value /= divisor;
        for (int row = 0; row < 4; row++) {
            // Copied first, because the loop overwrites a[row][i]. The pivot's own row is skipped
            // by the loop's condition.
            const double factor = a[row][i];
            for (int column = 0; row != i && column < 8; column++)
                a[row][column] -= factor * a[i][column];
        }
    }
    Matrix4x4 result;
    for (int row = 0; row < 4; row++) {
        for (int column = 0; column < 4; column++)
            result.m[column * 4 + row] = static_cast<float>(a[row][column + 4]);
    }
    return result;
}

} // namespace Engine
