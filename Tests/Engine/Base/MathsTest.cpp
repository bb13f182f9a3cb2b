/*
 * Checks the conventions of the maths on small examples worked out by hand: the left-handed axes
 * with z forwards, the order of the Euler angles, the short way between angles, and how helpers
 * and curves behave at and past their ends. The random numbers are checked for their ranges and
 * for repeating after the same seed.
 */
#include "Engine/Base/Maths.h"
#include "Engine/Base/Curve.h"
#include "Engine/Base/Random.h"

#include <gtest/gtest.h>

using namespace Engine;

namespace {

void ExpectNear(Vector3 a, Vector3 b)
{
    EXPECT_NEAR(Distance(a, b), 0, 1e-4f) << a.x << " " << a.y << " " << a.z;
}

} // namespace

TEST(Maths, RotationsFollowTheLeftHand)
{
    ExpectNear(Quaternion::Euler(0, 90, 0) * Vector3::Forward(), Vector3::Right());
    ExpectNear(Quaternion::Euler(90, 0, 0) * Vector3::Forward(), -Vector3::Up());
    ExpectNear(Quaternion::Euler(0, 0, 90) * Vector3::Right(), Vector3::Up());
    // About z first, then x, then y.
    ExpectNear(Quaternion::Euler(90, 90, 90) * Vector3::Right(), Quaternion::Euler(90, 90, 0) * Vector3::Up());

    // At 90 degrees about x the other two angles can't be told apart, so the test compares the
    // rotations and not the angles.
    for (const Vector3 angles : {Vector3(10, 20, 30), Vector3(-80, 200, 5), Vector3(90, 40, 0), Vector3(0, 0, 359)}) {
        const Quaternion rotation = Quaternion::Euler(angles);
        EXPECT_NEAR(Angle(Quaternion::Euler(rotation.EulerAngles()), rotation), 0, 0.1f);
        ExpectNear(Quaternion::LookRotation(rotation * Vector3::Forward(), rotation * Vector3::Up()) * Vector3::One(),
            rotation * Vector3::One());
    }
    // Between opposite directions there is no single axis to turn about; one has to be chosen all
    // the same.
    ExpectNear(Quaternion::FromTo(Vector3::Up(), -Vector3::Up()) * Vector3::Up(), -Vector3::Up());
    const Matrix4x4 pose = Matrix4x4::FromPose({1, 2, 3}, Quaternion::Euler(10, 20, 30), {1, 2, 3});
    ExpectNear(pose.Inverse().TransformPoint(pose.TransformPoint({4, 5, 6})), {4, 5, 6});
}

TEST(Maths, AnglesTakeTheShortWay)
{
    EXPECT_FLOAT_EQ(DeltaAngle(350, 10), 20);
    EXPECT_FLOAT_EQ(DeltaAngle(10, -10), -20);
    // Exactly half a turn counts as positive.
    EXPECT_FLOAT_EQ(DeltaAngle(0, 180), 180);
    // The result goes on from 350 and isn't wrapped back to 0.
    EXPECT_FLOAT_EQ(LerpAngle(350, 10, 0.5f), 360);
    EXPECT_FLOAT_EQ(MoveTowardsAngle(350, 10, 5), 355);
    EXPECT_FLOAT_EQ(SignedAngle(Vector3::Forward(), Vector3::Right(), Vector3::Up()), 90);
    EXPECT_FLOAT_EQ(SignedAngle(Vector3::Right(), Vector3::Forward(), Vector3::Up()), -90);
}

TEST(Maths, HelpersHoldTheirEnds)
{
    // A vector this short gives zero, not a direction made of rounding errors.
    EXPECT_EQ(Vector3(9e-6f, 0, 0).Normalized(), Vector3::Zero());
    // Halves go to the even neighbour: 2.5 to 2, -3.5 to -4.
    EXPECT_EQ(RoundToInt(2.5f), 2);
    EXPECT_EQ(RoundToInt(-3.5f), -4);
    EXPECT_EQ(MoveTowards(0, 10, 3), 3);
    EXPECT_EQ(MoveTowards(9, 10, 3), 10);
    // Also below zero the result stays from 0 up to the length: -1 + 3 = 2. PingPong turns back at
    // 3, so 4 comes out as 2.
    EXPECT_EQ(Repeat(-1, 3), 2);
    EXPECT_EQ(PingPong(4, 3), 2);

    float velocity = 0;
    float value = 0;
    for (int frame = 0; frame < 100; frame++) {
        // The velocity is carried from call to call. The value may neither turn back nor overshoot
        // on its way.
        const float next = SmoothDamp(value, 10, velocity, 0.3f, 0.02f);
        EXPECT_GE(next, value);
        EXPECT_LE(next, 10);
        value = next;
    }
    EXPECT_NEAR(value, 10, 0.01f);
}

TEST(Curve, RunsThroughItsKeysAndWrapsAtBothEnds)
{
    Curve curve({{1, 0, 0, 2}, {2, 1, 0, 0}, {4, 5, 2, 0}});
    // A key holds time, value and the slopes in and out. Halfway between the first two keys the
    // values give 0.5, and the slope of 2 out of the first adds 2 / 8 = 0.25.
    EXPECT_FLOAT_EQ(curve.Evaluate(1.5f), 0.75f);
    EXPECT_FLOAT_EQ(curve.Evaluate(2), 1);
    EXPECT_FLOAT_EQ(curve.Evaluate(9), 5);
    EXPECT_FLOAT_EQ(curve.Evaluate(0), 0);
    curve.before = CurveWrap::Loop;
    curve.after = CurveWrap::PingPong;
    // The keys span 1 to 4. PingPong mirrors 5 at the end to 3; Loop moves 0.5 on by the length of
    // 3 to 3.5.
    EXPECT_FLOAT_EQ(curve.Evaluate(5), curve.Evaluate(3));
    EXPECT_FLOAT_EQ(curve.Evaluate(0.5f), curve.Evaluate(3.5f));
    EXPECT_FLOAT_EQ(Curve::Linear(0, 0, 2, 1).Evaluate(0.5f), 0.25f);
    EXPECT_FLOAT_EQ(Curve().Evaluate(1), 0);
}

TEST(Random, StaysInItsRangesAndRepeats)
{
    Random::SetSeed(7);
    const float first = Random::Value();
    bool isLowSeen = false;
    for (int i = 0; i < 1000; i++) {
        // The upper end is left out, so -1, 0 and 1 can come.
        const int number = Random::Range(-1, 2);
        EXPECT_TRUE(number >= -1 && number < 2);
        isLowSeen |= number == -1;
        EXPECT_LE(Random::InsideUnitSphere().Length(), 1);
        EXPECT_NEAR(Random::OnUnitSphere().Length(), 1, 1e-5f);
        const float noise = PerlinNoise(Random::Range(-50.0f, 50.0f), Random::Range(-50.0f, 50.0f));
        EXPECT_TRUE(noise >= 0 && noise <= 1);
    }
    EXPECT_TRUE(isLowSeen);
    EXPECT_EQ(Random::Range(5, 5), 5);
    // At whole coordinates this kind of noise has its middle value, whatever the gradients are.
    EXPECT_FLOAT_EQ(PerlinNoise(3, 4), 0.5f);
    EXPECT_NEAR(PerlinNoise(3.2f, 4.7f), PerlinNoise(3.2001f, 4.7f), 1e-3f);
    Random::SetSeed(7);
    EXPECT_EQ(Random::Value(), first);
}
