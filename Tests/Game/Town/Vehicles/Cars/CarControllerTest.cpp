/*
 * Drives the game's cars with pressed keys on a bare yard and measures what the physics makes of
 * it: speed, slip angle, lean, lights, sound and harm to people. A test builds a CarYard, usually
 * puts the player in the driver's seat, sets a speed or holds keys for a time, and then reads the
 * body and the controller. Bounds are ranges wherever the result comes from simulated motion. A
 * fresh yard for each case keeps damage and pose from leaking into the next one.
 */
#include "CarYard.h"
#include "Engine/Physics/Colliders/WheelCollider.h"
#include "Engine/Render/Camera.h"
#include "Engine/Sound/AudioSource.h"
#include "Game/Base/Economy/UpgradeController.h"

namespace {

// The pose is that of the box's middle, so the surface to drive on lies half of size.y above it
// along the slope's own up axis.
SceneObject& AddSlope(Vector3 middle, Vector3 degrees, Vector3 size)
{
    SceneObject& slope = SceneObject::Create("Slope");
    slope.SetPose(middle, Quaternion::Euler(degrees));
    slope.AddComponent<BoxCollider>().SetSize(size);
    return slope;
}

} // namespace

TEST(CarController, TorqueFallsWithSpeed)
{
    for (const auto [speed, factor] :
        {std::pair{0.0f, 2.0f}, {25.0f, 1.0f}, {75.0f, 0.75f}, {125.0f, 0.5f}, {160.0f, 0.5f}}) {
        CarYard yard;
        yard.GetIn();
        // Without the clamp the car can be put at 160. It hangs five metres up without gravity, so
        // no ground contact changes the speed that was set.
        yard.car.clampSpeed = false;
        yard.body.SetUsesGravity(false);
        yard.object.SetPosition({0, 5, 0});
        yard.SetSpeed(speed);
        yard.Hold({Key::W}, 0.1s);
        for (const auto& wheel : yard.car.wheelsCollider)
            EXPECT_NEAR(wheel->motorTorque, factor * yard.car.motorForce, 5) << speed;
    }
}

TEST(CarController, DrivesAlikeAtAnyFrameRate)
{
    std::vector<Vector3> ends;
    for (const double rate : {30.0, 144.0}) {
        CarYard yard;
        yard.GetIn();
        CarYard::Widen();
        // Set after boarding, so that only the drive itself differs between the two rates.
        yard.SetFrameSeconds(1 / rate);
        yard.Hold({Key::W}, 6s);
        EXPECT_NEAR(yard.Speed(), 70, 1);
        yard.Hold({Key::W, Key::D}, 1s);
        yard.Hold({Key::Space}, 3s);
        EXPECT_NEAR(yard.Speed(), 0, 0.1f);
        // The driver has to stay on his seat point after the bend and the hard stop, not lag
        // behind the car.
        EXPECT_LT(Distance(CarYard::Me().Object().Position(), yard.seats.seats[0].SeatPoint->Position()), 0.001f);
        ends.push_back(yard.object.Position());
    }
    EXPECT_GT(ends[0].x, 8);
    EXPECT_LT(Distance(ends[0], ends[1]), 2.5f);
}

TEST(CarController, EveryCarSlidesRoundABendAndStraightensOut)
{
    for (const char* make : {"Hatchback", "Coupe", "Van", "RaceCar"}) {
        for (const Key side : {Key::A, Key::D}) {
            SCOPED_TRACE(make);
            CarYard yard(make);
            CarYard::Widen();
            yard.GetIn();
            yard.Hold({Key::W}, 6s);
            // Degrees between the way the car moves and the way it points: 0 when it follows its
            // nose, 90 when it slides sideways.
            const auto slip = [&] { return Angle(yard.body.Velocity(), yard.object.Forward()); };
            float widest = 0;
            for (int i = 0; i < 25; i++) {
                yard.Hold({Key::W, side}, 0.1s);
                widest = std::max(widest, slip());
                // An up.y of 0.98 is a lean of about 11 degrees, so a car that tips in the bend
                // ends the test here.
                ASSERT_GT(yard.object.Up().y, 0.98f);
            }
            EXPECT_GT(widest, 8);
            EXPECT_LT(widest, 45);
            EXPECT_GT(yard.Speed(), 35);
            yard.Hold({Key::W}, 1.2s);
            EXPECT_LT(slip(), 2);
            EXPECT_NEAR(yard.body.AngularVelocity().y, 0, 5);
        }
    }
}

TEST(CarController, KeysSteerGentlyAtSpeedAndTheBendEndsWithThem)
{
    for (const auto [speed, tapTurns] : {std::pair{50.0f, 8.5f}, {70.0f, 7.0f}}) {
        SCOPED_TRACE(speed);
        CarYard yard;
        CarYard::Widen();
        yard.GetIn();
        yard.SetSpeed(speed);
        yard.Hold({Key::W, Key::D}, 0.1s);
        yard.Hold({Key::W}, 1s);
        EXPECT_GT(yard.object.EulerAngles().y, 1);
        EXPECT_LT(yard.object.EulerAngles().y, tapTurns);

        yard.object.SetEulerAngles({});
        yard.SetSpeed(speed);
        // Steers in steps of 0.02 seconds, at most 4 seconds in all, and lets go at 70 degrees.
        // The heading must then settle between 65 and 95, so the turn may not run on long after
        // the key.
        for (int i = 0; i < 200 && yard.object.EulerAngles().y < 70; i++)
            yard.Hold({Key::W, Key::D}, 0.02s);
        yard.Hold({Key::W}, 1.5s);
        EXPECT_NEAR(yard.object.EulerAngles().y, 80, 15);
    }
}

TEST(CarController, TheBrakeSlidesTheTailRoundABendAndStopsTheCarOnAStraight)
{
    CarYard yard;
    CarYard::Widen();
    yard.GetIn();
    yard.SetSpeed(60);
    yard.Hold({Key::W, Key::D}, 0.3s);
    yard.Hold({Key::W, Key::D, Key::Space}, 0.5s);
    const auto slip = [&] { return Angle(yard.body.Velocity(), yard.object.Forward()); };
    EXPECT_GT(slip(), 12);
    EXPECT_GT(yard.object.EulerAngles().y, 45);
    EXPECT_GT(yard.Speed(), 30);
    yard.Hold({Key::W}, 0.7s);
    EXPECT_LT(slip(), 2);

    // SetSpeed points the velocity along the nose again, which makes the second half a straight
    // stop. From 60 km/h, or 16.7 m/s, stopping within 12 metres takes a mean deceleration of at
    // least 11.6 m/s².
    yard.SetSpeed(60);
    const Vector3 start = yard.object.Position();
    yard.Hold({Key::Space}, 2s);
    EXPECT_NEAR(yard.Speed(), 0, 0.1f);
    EXPECT_LT(Distance(yard.object.Position(), start), 12);
}

TEST(CarController, TheOtherGearBrakesFirstThenReversesWithItsLights)
{
    CarYard yard;
    yard.GetIn();
    yard.Hold({Key::W}, 2s);
    // While the car still rolls forwards, S means full brake with brake lights. Only when held on
    // does it become reverse, with the other pair of lights.
    yard.Hold({Key::S}, 0.2s);
    EXPECT_EQ(yard.car.currentbreakForce, yard.car.brakingForce);
    EXPECT_TRUE(yard.car.brakeLights->IsActive());
    EXPECT_FALSE(yard.car.driveBackwardsLights->IsActive());
    yard.Hold({Key::S}, 2.5s);
    EXPECT_LT(yard.Speed(), -10);
    EXPECT_FALSE(yard.car.brakeLights->IsActive());
    EXPECT_TRUE(yard.car.driveBackwardsLights->IsActive());

    yard.Run(0.1s);
    // With no key held a brake force of 300 slows the car. A steering key alone takes it away,
    // which other tests use to let a car roll freely.
    EXPECT_EQ(yard.car.currentbreakForce, 300);
    yard.Hold({Key::A}, 0.1s);
    EXPECT_EQ(yard.car.currentbreakForce, 0) << "Steering alone keeps it rolling.";
}

TEST(CarController, AnOverturnedCarComesBackOnItsWheels)
{
    for (const auto& [make, roll] : {std::pair{"Van", 90.0f}, {"Van", -90.0f}, {"Van", 180.0f}, {"RaceCar", 180.0f}}) {
        SCOPED_TRACE(make + std::to_string(roll));
        CarYard yard(make);
        yard.GetIn();
        // On its roof the car needs more height than on its side, hence 2.1 metres instead of 1.
        yard.object.SetPose({0, roll == 180 ? 2.1f : 1, 0}, Quaternion::Euler(0, 0, roll));
        yard.Run(2.5s);
        // It must still lie there after 2.5 seconds and stand by 5.5, so the car rights itself
        // after a wait and not at once. Being righted costs no health.
        ASSERT_LT(yard.object.Up().y, 0.1f);

        yard.Run(3s);
        EXPECT_GT(yard.object.Up().y, 0.99f);
        EXPECT_EQ(yard.health.currentHealth, 100);
        yard.Hold({Key::W}, 2s);
        EXPECT_GT(yard.object.Position().z, 5);
    }

    // Righting must not depend on a driver, so nobody gets into this one.
    CarYard empty("Van");
    empty.object.SetPose({5, 1, 0}, Quaternion::Euler(0, 0, 90));
    empty.Run(6s);
    EXPECT_GT(empty.object.Up().y, 0.99f);
}

TEST(CarController, ComesDownOnItsWheelsWhenOneSideIsThrownUp)
{
    for (const char* make : {"Hatchback", "Coupe", "Van", "RaceCar"}) {
        SCOPED_TRACE(make);
        CarYard yard(make);
        CarYard::Widen();
        yard.GetIn();
        // The ramp spans x from 0.8 to 4.8 while the car drives along x = 0, so only its right
        // side is thrown up.
        AddSlope({2.8f, 0, 12}, {-12, 0, 0}, {4, 0.6f, 8});
        yard.SetSpeed(70);
        float mostLean = 0;
        for (int i = 0; i < 40; i++) {
            yard.Hold({Key::W}, 0.1s);
            mostLean = std::max(mostLean, Angle(yard.object.Up(), Vector3::Up()));
        }
        EXPECT_GT(mostLean, 20);
        EXPECT_LT(mostLean, 60);
        EXPECT_GT(yard.Speed(), 60);
    }
}

TEST(CarController, SlipsOffAWallInsteadOfBalancingOnIt)
{
    CarYard yard;
    yard.GetIn();
    // The wall reaches from the ground to 1.5 metres and is only 0.3 wide. The car starts above
    // it, tilted by 25 degrees, and has to end with its origin at ground level.
    AddSlope({0, 0.75f, 0}, {}, {0.3f, 1.5f, 12});
    yard.object.SetPose({0.3f, 1.7f, 0}, Quaternion::Euler(0, 0, 25));
    yard.Run(7s);
    EXPECT_NEAR(yard.object.Position().y, 0, 0.1f);
}

TEST(CarController, KeepsToASteepSlopeThatItCrosses)
{
    CarYard yard;
    yard.GetIn();
    const SceneObject& slope = AddSlope({0, 100, 0}, {0, 0, 35}, {100, 1, 100});
    // The slab is one metre thick, so 0.5 along its own up axis is the surface. It tilts about z,
    // the axis the car drives along, so the car crosses the slope. Starting at -40 leaves room for
    // the 22 metres that 40 km/h covers in two seconds.
    yard.object.SetPose(slope.ToWorld({0, 0.5f, -40}), slope.Rotation());
    yard.Run(0.1s);
    yard.SetSpeed(40);
    for (int i = 0; i < 20; i++) {
        yard.Hold({Key::W}, 0.1s);
        EXPECT_LT(Angle(yard.object.Up(), slope.Up()), 4);
    }
}

TEST(CarController, AParkedCarHoldsOnASlope)
{
    CarYard yard;
    // Nobody gets in, so what holds the car on the 12 degrees is its parked state. It starts 0.1
    // from the slope's middle and may creep about 0.2 metres in ten seconds.
    const SceneObject& slope = AddSlope({50, 10, 0}, {12, 0, 0}, {20, 0.1f, 40});
    yard.object.SetPose({50, 10.1f, 0}, slope.Rotation());
    yard.Run(10s);
    EXPECT_LT(Distance(yard.object.Position(), slope.Position()), 0.3f);
}

TEST(CarController, UpgradesRaiseTheSpeedCapUntilSomebodySetsIt)
{
    CarYard yard;
    auto& fresh = *yard.Spawn("Vehicles/Cars/Coupe", {20, 0, 0}).GetComponent<CarController>();
    // Its cap is set before any frame has run for it, so its own start-up must not overwrite the
    // 12.
    fresh.SetSpeedCap(12);
    // The caps are those expected after each further step on the same car. The last row takes 100
    // away and still expects 100, so a cap once gained is not lost.
    for (const auto [more, cap] : {std::pair{10, 70.0f}, {15, 77.5f}, {75, 100.0f}, {-100, 100.0f}}) {
        for (int upgrade = 0; upgrade < 3; upgrade++)
            UpgradeController::Instance->IncreaseUpgrade(upgrade, more);
        yard.Run(3.1s);
        EXPECT_FLOAT_EQ(yard.car.maxSpeedKMH, cap);
    }
    yard.car.SetSpeedCap(12);
    for (int upgrade = 0; upgrade < 3; upgrade++)
        UpgradeController::Instance->IncreaseUpgrade(upgrade, 50);
    yard.Run(3.1s);
    EXPECT_EQ(yard.car.maxSpeedKMH, 12);
    EXPECT_EQ(fresh.maxSpeedKMH, 12) << "Set before its first frame.";
}

TEST(CarController, TheEngineIsHeardOnlyWithADriverAndRisesThroughItsGears)
{
    CarYard yard;
    // Counts the sources on the car itself that are sounding now: none while it is empty, four
    // with a driver.
    const auto playing = [&] {
        return std::ranges::count_if(yard.object.GetComponents<AudioSource>(), &AudioSource::IsPlaying);
    };
    EXPECT_EQ(playing(), 0);
    yard.GetIn();
    EXPECT_EQ(playing(), 4);
    CarYard::Widen();
    const float idling = yard.object.GetComponent<AudioSource>()->pitch;
    yard.Hold({Key::W}, 6s);
    EXPECT_EQ(yard.car.engineSound.Gear(), 2);
    EXPECT_GT(yard.object.GetComponent<AudioSource>()->pitch, 2 * idling);

    // Stopping the car silences it and also outranks the key: W is held for three seconds and the
    // car still comes to rest.
    yard.car.StopCar(true);
    yard.Hold({Key::W}, 3s);
    EXPECT_EQ(playing(), 0);
    EXPECT_NEAR(yard.Speed(), 0, 0.1f);
}

TEST(CarController, HurtsPeopleFromElevenKilometresAnHour)
{
    // Damage is the speed in whole km/h, with the fraction dropped: 11.5 costs 11 and 40.5 costs
    // 40. Below 11 nobody is hurt or knocked over, so 10.5 costs nothing.
    for (const auto [speed, damage] : {std::pair{10.5f, 0.0f}, {11.5f, 11.0f}, {40.5f, 40.0f}}) {
        CarYard yard;
        yard.GetIn();
        const Health& victim = *yard.Spawn("Characters/Pedestrian", {0, 0, 8}).GetComponent<Health>();
        // Holding A releases the brake, and with no steering left the car still runs straight at
        // the victim.
        yard.car.artificialSteerStrength = yard.car.maxSteerAngle = 0;
        yard.Hold({Key::A}, 0.1s); // So that it rolls freely.
        // The speed is set anew every 0.02 seconds so that the blow lands at exactly that speed.
        // The car losing its first point of health is the sign of contact and ends the loop.
        for (int i = 0; i < 300 && yard.health.currentHealth == 100; i++) {
            yard.SetSpeed(speed);
            yard.Hold({Key::A}, 0.02s);
        }
        EXPECT_EQ(victim.maxHealth - victim.currentHealth, damage) << speed;
        EXPECT_EQ(victim.isKnockedOver, damage > 0);
        // The car pays one point for the person whatever the speed, even when he is unhurt.
        EXPECT_EQ(yard.health.currentHealth, 99);
    }
}

TEST(CarController, ACrowdDentsTheCarByOneBlowForEachPerson)
{
    CarYard yard;
    yard.GetIn();
    for (int i = 0; i < 10; i++)
        yard.Spawn("Characters/Pedestrian", {static_cast<float>(i % 3) - 1, 0, 8 + 1.2f * static_cast<float>(i)});
    yard.SetSpeed(50);
    yard.Hold({Key::W}, 2s);
    EXPECT_NEAR(yard.health.currentHealth, 90, 5);
}

TEST(CameraFollow, LooksBackWithoutEnteringTheWallInFrontOfTheCar)
{
    CarYard yard;
    yard.GetIn();
    yard.BuildWall(2.1f);
    // A cap of 3 km/h allows at most 2.9 metres in 3.5 seconds, so the wall stays close when the
    // camera swings to the front to look back.
    yard.car.maxSpeedKMH = 3;
    const SceneObject& camera = Camera::Main()->Object();
    EXPECT_NEAR(camera.Position().z, -5.3f * 1.2f, 0.2f);
    yard.Hold({Key::S}, 3.5s);
    EXPECT_LT(camera.Forward().z, -0.5f);
    EXPECT_LT(camera.Position().z, 2.1f);
}
