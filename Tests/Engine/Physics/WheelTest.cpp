/*
 * Drives a four-wheeled car over boxes and compares its motion with figures worked out by hand.
 * Car builds one body with four wheel colliders on child objects; the tests set torque, brake and
 * steering on the wheels, let the world run, and read the result from the body. Most cases first
 * run for a second or more so that the springs come to rest before anything is measured.
 */
#include "Things.h"

#include "Engine/Physics/Colliders/WheelCollider.h"
#include "Engine/Physics/Physics.h"
#include "TestSupport/TestWorld.h"

#include <gtest/gtest.h>

#include <array>
#include <cmath>

using namespace Engine;
using namespace std::chrono_literals;

namespace {

// 1500 kg, 4.2 m long; front wheels first.
struct Car {
    // The crate comes first because the wheel mounts are made as children of its object.
    explicit Car(Vector3 position)
        : body(MakeCrate(position, {1.8f, 0.9f, 4.2f}, "Car"))
    {
        body.SetMass(1500);
        for (std::size_t i = 0; i < 4; i++) {
            SceneObject& mount = SceneObject::Create("Wheel", &body.Object());
            // Even wheels are on the left and odd ones on the right; 0 and 1 are in front. The
            // tests rely on this order.
            mount.SetLocalPosition({i % 2 ? 0.8f : -0.8f, -0.25f, i < 2 ? 1.3f : -1.3f});
            wheels[i] = &mount.AddComponent<WheelCollider>();
        }
    }
    // Sets both values on all four wheels, so a call without a brake also releases it.
    void Drive(float torque, float brake = 0)
    {
        for (WheelCollider* wheel : wheels) {
            wheel->motorTorque = torque;
            wheel->brakeTorque = brake;
        }
    }
    void Steer(float angle) { wheels[0]->steerAngle = wheels[1]->steerAngle = angle; }

    RigidBody& body;
    std::array<WheelCollider*, 4> wheels{};
};

} // namespace

TEST(Wheels, DriveSteerAndBrake)
{
    TestWorld world;
    MakeBox("Ground", {0, -0.5f, 0}, {1000, 1, 1000});
    Car car({0, 1, 0});
    // Time to settle. The body then rests at the mount's 0.25 m, the wheel's 0.35 m and the
    // spring's 0.2 m, less the 0.105 m it is pressed in: 0.695 m.
    world.Run(2s);
    // 3679 N press each spring by 0.105 m of its 0.2.
    EXPECT_NEAR(car.body.Object().Position().y, 0.25f + 0.35f + 0.2f - 0.105f, 0.01f);
    EXPECT_TRUE(car.wheels[0]->IsGrounded());

    // 4 x 500 N m on wheels of 0.35 m: 3.8 m/s2, less what the wheels' own mass takes.
    car.Drive(500);
    world.Run(1s);
    EXPECT_NEAR(car.body.Velocity().z, 3.71f, 0.05f);
    // A wheel that rolls without slipping turns at speed over radius: 3.71 / 0.35 is 10.6 radians,
    // or about 607 degrees, a second.
    EXPECT_NEAR(car.wheels[0]->SpinSpeed(), car.body.Velocity().z / 0.35f * RadiansToDegrees, 2);
    // Without torque or brake the car rolls on at the same speed.
    car.Drive(0);
    world.Run(1s);
    EXPECT_NEAR(car.body.Velocity().z, 3.71f, 0.05f);

    car.Steer(10);
    world.Run(1s);
    EXPECT_GT(car.body.Object().Position().x, 0.3f);
    // The turning radius is the wheelbase over the tangent of the steering angle: 2.6 / tan 10° is
    // 14.7 m. At 3.7 m/s that makes 0.25 radians, about 14 degrees, in the one second.
    EXPECT_NEAR(
        car.body.Object().EulerAngles().y, 3.7f / (2.6f / std::tan(10 * DegreesToRadians)) * RadiansToDegrees, 2);

    car.Drive(0, 9000);
    world.Run(1s);
    EXPECT_LT(car.body.Velocity().Length(), 0.05f);
    // A braked car must neither creep nor stay awake: the place is kept here and compared five
    // seconds later.
    const Vector3 stopped = car.body.Object().Position();
    world.Run(5s);
    EXPECT_LT(Distance(car.body.Object().Position(), stopped), 0.01f);
    EXPECT_TRUE(car.body.IsSleeping());
    // The body sleeps at this point, so the new torque has to wake it before the wheels can spin
    // backwards.
    car.Drive(-500);
    world.Run(1s);
    EXPECT_LT(car.wheels[0]->SpinSpeed(), -300);
}

TEST(Wheels, HoldOnASlopeOnlyByTheBrake)
{
    for (const bool isBraked : {true, false}) {
        TestWorld world;
        MakeBox("Hill", {0, -0.5f, 0}, {100, 1, 100}).SetEulerAngles({15, 0, 0});
        Car car({0, 1, 0});
        // Tilted like the hill, so that all four wheels meet it together.
        car.body.SetRotation(Quaternion::Euler(15, 0, 0));
        car.Drive(0, isBraked ? 3000.0f : 0.0f);
        world.Run(1s);
        // Measured after one second, so that the drop onto the springs does not count as rolling.
        const Vector3 start = car.body.Object().Position();
        world.Run(2s);
        const float way = Distance(car.body.Object().Position(), start);
        if (isBraked)
            EXPECT_LT(way, 0.005f);
        else
            EXPECT_GT(way, 5);
    }
}

TEST(Wheels, FollowTheGroundOfASleepingCar)
{
    TestWorld world;
    MakeBox("Ground", {0, -0.5f, 0}, {100, 1, 100});
    RigidBody& ferry = MakeCrate({0, 0.5f, 0}, {4, 1, 8}, "Ferry");
    // Kinematic, so the ferry moves only where the loop below puts it and does not sink under the
    // car.
    ferry.SetKinematic(true);
    Car car({0, 2, 0});
    car.Drive(0, 3000);
    world.Run(5s);
    ASSERT_TRUE(car.body.IsSleeping());
    // A hundred steps of 0.02 m carry the ferry 2 m, and the car that slept on it has to come
    // along.
    for (int i = 0; i < 100; i++) {
        ferry.SetPosition(ferry.Position() + Vector3(0.02f, 0, 0));
        world.RunFrames(1);
    }
    EXPECT_NEAR(car.body.Object().Position().x, 2, 0.2f);
    world.Run(5s);
    ASSERT_TRUE(car.body.IsSleeping());
    // The ferry's top is at 1 m, so the car rested at about 1.7 m. It has to wake and drop to
    // about 0.7 m on the ground.
    DestroyNow(&ferry.Object());
    world.Run(2s);
    EXPECT_LT(car.body.Object().Position().y, 1.2f);
}

TEST(Wheels, ShowWhereTheWheelIs)
{
    TestWorld world;
    Car car({0, 10, 0}); // In the air the wheels hang down.
    car.body.SetKinematic(true);
    car.Steer(30);
    Vector3 position;
    Quaternion rotation;
    car.wheels[1]->GetWorldPose(position, rotation);
    // The mount is at 10 - 0.25 m and the spring hangs out its full 0.2 m, which gives 9.55 m.
    // Steered by 30 degrees, the wheel's forward has an x of sin 30° = 0.5.
    EXPECT_LT(Distance(position, {0.8f, 9.55f, 1.3f}), 0.001f);
    EXPECT_NEAR((rotation * Vector3::Forward()).x, 0.5f, 0.001f);
}

TEST(Wheels, TurnOnTheSpotWhenTheSidesPullAgainstEachOther)
{
    TestWorld world;
    MakeGround();
    Car car({0, 0.8f, 0});
    world.Run(1s);
    for (std::size_t i = 0; i < car.wheels.size(); i++) {
        // With less grip sideways the wheels can slide round while the left side pulls forwards
        // and the right side backwards.
        car.wheels[i]->sidewaysFriction = 0.3f;
        car.wheels[i]->motorTorque = i % 2 ? -1200 : 1200;
    }
    world.Run(1s);
    EXPECT_GT(car.body.AngularVelocity().y, 45);
    EXPECT_LT(car.body.Position().Flat().Length(), 0.3f);
}

TEST(Wheels, PassThroughLightThingsAndWhatTheBodyPasses)
{
    TestWorld world;
    MakeGround();
    // In the track of the right wheels, yet only 0.1 m high, so it fits under the body.
    RigidBody& brick = MakeCrate({0.8f, 0.05f, 4}, {0.3f, 0.1f, 0.3f});
    SceneObject& ramp = MakeBox("Ignored", {0, 0.1f, 8}, {4, 0.2f, 4});
    Car car({0, 0.7f, 0});
    Physics::Ignore(*car.body.Object().GetComponent<Collider>(), *ramp.GetComponent<Collider>());
    world.Run(1s);
    const float height = car.body.Position().y;
    car.body.SetVelocity({0, 0, 5});
    // Checked after each frame, because a bump or a push could be over by the end of the drive.
    for (int step = 0; step < 100; step++) {
        world.RunFrames(1);
        ASSERT_LT(brick.Velocity().Length(), 1);
        ASSERT_NEAR(car.body.Position().y, height, 0.03f);
    }
    EXPECT_GT(car.body.Position().z, 8);
}
