/*
 * Computes values between keys that are sorted by time. The constructor and AddKey both keep that
 * order, and the binary search in Evaluate depends on it, so code that changes the public keys
 * directly must keep it too.
 */
#include "Engine/Base/Curve.h"

#include "Engine/Base/Maths.h"

#include <algorithm>

namespace Engine {
namespace {

bool IsEarlier(const CurveKey& a, const CurveKey& b)
{
    return a.time < b.time;
}

} // namespace

Curve::Curve(std::vector<CurveKey> keys)
    : keys(std::move(keys))
{
    // Stable, so keys of equal time stay as given; AddKey likewise inserts behind its equals. Two
    // keys at one time make a jump, and the later one supplies the value there.
    std::stable_sort(this->keys.begin(), this->keys.end(), IsEarlier);
}

Curve Curve::Linear(float fromTime, float fromValue, float toTime, float toValue)
{
    // Equal times would divide by zero.
    const float slope = toTime == fromTime ? 0 : (toValue - fromValue) / (toTime - fromTime);
    return Curve({{fromTime, fromValue, slope, slope}, {toTime, toValue, slope, slope}});
}

Curve Curve::EaseInOut(float fromTime, float fromValue, float toTime, float toValue)
{
    // The tangents stay 0, so the curve is flat at both ends: from (0, 0) to (1, 1) it gives
    // 0.15625 at time 0.25.
    return Curve({{fromTime, fromValue}, {toTime, toValue}});
}

float Curve::Length() const
{
    return keys.empty() ? 0 : keys.back().time;
}

void Curve::AddKey(const CurveKey& key)
{
    keys.insert(std::upper_bound(keys.begin(), keys.end(), key, IsEarlier), key);
}

float Curve::Evaluate(float time) const
{
    if (keys.empty())
        return 0;
    const float first = keys.front().time;
    const float last = keys.back().time;
    if (time < first || time > last) {
        const CurveWrap wrap = time < first ? before : after;
        const float length = last - first;
        if (wrap == CurveWrap::Clamp || length <= 0)
            return time < first ? keys.front().value : keys.back().value;
        time = first + (wrap == CurveWrap::Loop ? Repeat(time - first, length) : PingPong(time - first, length));
    }
    const auto next =
        std::upper_bound(keys.begin(), keys.end(), time, [](float t, const CurveKey& key) { return t < key.time; });
    // The search finds the first key strictly later than time, so there is none when time is that
    // of the last key.
    if (next == keys.end())
        return keys.back().value;
    if (next == keys.begin())
        return keys.front().value;
    const CurveKey& a = *(next - 1);
    const CurveKey& b = *next;
    // Here a.time <= time < b.time, so span is above 0. The tangents are multiplied by it below
    // because t runs from 0 to 1 instead of in units of time.
    const float span = b.time - a.time;
    const float t = (time - a.time) / span;
    const float t2 = t * t;
    const float t3 = t2 * t;
    return (2 * t3 - 3 * t2 + 1) * a.value + (t3 - 2 * t2 + t) * span * a.outTangent + (3 * t2 - 2 * t3) * b.value
        + (t3 - t2) * span * b.inTangent;
}

} // namespace Engine
