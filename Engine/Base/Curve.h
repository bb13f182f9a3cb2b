#pragma once

#include <vector>

namespace Engine {

// One point of a curve. The tangents are slopes (value per unit of time).
struct CurveKey {
    float time = 0;
    float value = 0;
    float inTangent = 0;
    float outTangent = 0;

    bool operator==(const CurveKey&) const = default;
};

// What a curve does before its first and after its last key.
enum class CurveWrap { Clamp, Loop, PingPong };

// A value over time, cubic Hermite between keys.
class Curve {
public:
    Curve() = default;
    explicit Curve(std::vector<CurveKey> keys);

    static Curve Linear(float fromTime, float fromValue, float toTime, float toValue);
    static Curve EaseInOut(float fromTime, float fromValue, float toTime, float toValue);

    // 0 for a curve without keys.
    float Evaluate(float time) const;
    // The time of the last key, 0 without keys.
    float Length() const;
    void AddKey(const CurveKey& key);

    bool operator==(const Curve&) const = default;

    std::vector<CurveKey> keys; // In order of time.
    CurveWrap before = CurveWrap::Clamp;
    CurveWrap after = CurveWrap::Clamp;
};

} // namespace Engine
