/*
 * Runs computer-driven cars and pooled traffic through the town and checks that they keep to the
 * road, get past obstacles and do not block one another. AddComputerCar makes an ordinary car that
 * CarAI drives, while SendOut starts a TrafficCar at the lane waypoint nearest to a place. The
 * tests advance the world in short steps and check between them, so that a brief lapse shows and
 * not just the final state. The LongTraffic tests let the game's own TrafficController fill the
 * streets instead of placing each traffic car by hand.
 */
#include "Engine/Physics/RigidBody.h"
#include "Game/Town/Grounds/Streets/Streets.h"
#include "Game/Town/People/AIWaypointSystem.h"
#include "Game/Town/Vehicles/Cars/CarController.h"
#include "Game/Town/Vehicles/Damage/VehicleHealth.h"
#include "Game/Town/Vehicles/Traffic/CarAI.h"
#include "Game/Town/Vehicles/Traffic/TrafficCar.h"
#include "Game/Town/Vehicles/Traffic/TrafficController.h"
#include "GameWorld.h"

#include <gtest/gtest.h>

#include <algorithm>

using namespace std::chrono_literals;

namespace {

// With all four wheels.
testing::AssertionResult IsOnTheRoad(const SceneObject& car, const Streets& streets)
{
    // The wheel places are in the car's own frame, so ToWorld turns and tilts them with it. An
    // Up().y below 0.95 is a tilt of more than about 18 degrees, which counts as off the road even
    // with every wheel above it.
    for (const Vector3 wheel : {Vector3{-0.8f, 0, 1.3f}, {0.8f, 0, 1.3f}, {-0.8f, 0, -1.3f}, {0.8f, 0, -1.3f}}) {
        if (!streets.IsRoad(car.ToWorld(wheel)) || car.Up().y < 0.95f)
            return testing::AssertionFailure() << "at " << car.Position().x << ", " << car.Position().z;
    }
    return testing::AssertionSuccess();
}

// Puts the car at a fixed place facing along positive x and lets it drive without anybody in the
// seat. The caller still has to give it a waypoint to head for.
CarAI& AddComputerCar(GameWorld& world, const char* make, float kilometresPerHour)
{
    SceneObject& car = world.Spawn(std::string("Vehicles/Cars/") + make, {20, 0, 47.5f});
    car.SetEulerAngles({0, 90, 0});
    car.GetComponent<CarController>()->isControlledByCarAi = true;
    auto& driver = *car.GetComponent<CarAI>();
    driver.desiredSpeed = kilometresPerHour;
    driver.AllowDriving();
    return driver;
}

TrafficCar& SendOut(GameWorld& world, const Streets& streets, const char* make, Vector3 near)
{
    auto& car = *world.Spawn(std::string("Vehicles/Traffic/") + make).GetComponent<TrafficCar>();
    // Picks the waypoint with the smallest distance to the wanted place, so the car starts there
    // and not exactly at near. The Lanes object must hold at least one waypoint, since the result
    // of min is dereferenced.
    car.StartDriving(*std::ranges::min(streets.Object().Find("Lanes")->GetComponentsInChildren<AIWaypointSystem>(), {},
                         [&](const auto* waypoint) { return Distance(waypoint->Object().Position(), near); }),
        0);
    return car;
}

// One who waits aslant in a bend may only be so to one of the two.
bool IsBeside(const SceneObject& car, const SceneObject& other)
{
    // Works in the frame of car, so the limits are across and along it. One offset beyond its
    // limit is enough: 3 to the side and level counts as beside, 2 to the side and 4 ahead does
    // not.
    const Vector3 apart = car.ToLocal(other.Position());
    return std::abs(apart.x) > 2.4f || std::abs(apart.z) > 4.6f;
}

} // namespace

TEST(CarAI, LapsTheRingCleanlyAtRacingSpeeds)
{
    constexpr float lap = 640; // Metres.
    GameWorld world;
    const auto& streets = *world.Spawn("Grounds/Town").Find("Streets")->GetComponent<Streets>();
    SceneObject& ring = world.Spawn("Worlds/RaceRing");
    struct Case {
        float speed;
        float motorForce;
    };
    for (const auto [speed, motorForce] : {Case{50, 500}, {60, 650}, {70, 800}}) {
        CarAI& driver = AddComputerCar(world, "RaceCar", speed);
        driver.carController->motorForce = motorForce;
        driver.route = ring;
        driver.currentWaypoint = ring.Find("First/In");
        driver.ignoreObstacles = true;
        SceneObject& car = driver.Object();
        float seconds = 0;
        // The car starts at x 20 and z 47.5, where both position tests already hold, so without
        // isHalfWay the loop would end before it began. The far side, beyond x -60, has to be
        // reached first.
        for (bool isHalfWay = false; !isHalfWay || car.Position().z < 0 || car.Position().x < 20; seconds += 0.1f) {
            world.Run(0.1s);
            isHalfWay |= car.Position().x < -60;
            ASSERT_TRUE(IsOnTheRoad(car, streets)) << speed;
            // Dividing by 3.6 gives metres a second. At 50 that is about 13.9, so 640 metres take
            // 46 seconds and the limit is about 50; at 70 it is about 37.
            ASSERT_LT(seconds, lap / (speed / 3.6f) + 4) << speed;
        }
        EXPECT_EQ(car.GetComponent<VehicleHealth>()->currentHealth, 100);
        // The next case spawns its car at the same place in the same world, close to where this
        // one has finished.
        DestroyNow(&car);
    }
}

TEST(TownTraffic, DrivesRoundWhateverWasLeftInItsLane)
{
    for (const auto& [vehicle, yaw] :
        {std::pair{"Cars/Hatchback", 0.0f}, {"Cars/Hatchback", 30.0f}, {"Machines/Crawler", 0.0f}}) {
        SCOPED_TRACE(vehicle);
        GameWorld world;
        const auto& streets = *world.Spawn("Grounds/Town").Find("Streets")->GetComponent<Streets>();
        SceneObject& left = world.Spawn(std::string("Vehicles/") + vehicle, {67.5f, 0, 18});
        left.SetEulerAngles({0, yaw, 0});
        const SceneObject& car = SendOut(world, streets, "Coupe", {67.5f, 0, 42}).Object();
        // Allows 15 seconds, but stops as soon as the car is past the obstacle at z 18 and down to
        // z 5.
        for (int i = 0; i < 150 && car.Position().z > 5; i++) {
            world.Run(0.1s);
            ASSERT_TRUE(IsOnTheRoad(car, streets));
        }
        EXPECT_LT(car.Position().z, 5);
        // Going round is not enough: the car must be back in its lane at x 67.5 by then.
        EXPECT_NEAR(car.Position().x, 67.5f, 1.5f);
        // Five centimetres at most, so the car may not get through by pushing the obstacle aside.
        EXPECT_LT(Distance(left.Position(), {67.5f, 0, 18}), 0.05f);
    }
}

TEST(TownTraffic, LeavesTheLampsStandingWhereItPassesAtTheKerb)
{
    GameWorld world;
    const auto& streets = *world.Spawn("Grounds/Town").Find("Streets")->GetComponent<Streets>();
    // Stands at z 49.3, beside the lane at 47.5, so that the room left to the car is towards
    // smaller z.
    world.Spawn("Vehicles/Machines/Excavator", {125.6f, 0, 49.3f}).SetEulerAngles({0, 90, 0});
    const SceneObject& car = SendOut(world, streets, "Coupe", {100, 0, 47.5f}).Object();
    for (int i = 0; i < 200 && car.Position().x < 140; i++) {
        world.Run(0.1s);
        // Keeps the car from swinging out to the other side of the machine, which would avoid the
        // kerb and the lamps altogether.
        ASSERT_LT(car.Position().z, 48);
    }
    EXPECT_GT(car.Position().x, 140);
    // A rigid body beneath Lamps is taken as the sign of a lamp that was knocked loose.
    EXPECT_TRUE(streets.Object().Find("Lamps")->GetComponentsInChildren<Engine::RigidBody>().empty());
}

TEST(TownTraffic, TakesTurnsWhereSomethingBarsALane)
{
    GameWorld world;
    const auto& streets = *world.Spawn("Grounds/Town").Find("Streets")->GetComponent<Streets>();
    world.Spawn("Vehicles/Machines/Crawler", {67.5f, 0, 25});
    std::vector<TrafficCar*> cars;
    // Sends a pair every 9 seconds, one car from each side of the obstacle at z 25, so that both
    // directions want the same gap. The last pair has 29 seconds to clear it, counting the run
    // below.
    for (int i = 0; i < 4; i++) {
        cars.push_back(&SendOut(world, streets, "Coupe", {67.5f, 0, 42}));
        cars.push_back(&SendOut(world, streets, "Van", {72.5f, 0, 8}));
        world.Run(9s);
    }
    world.Run(20s);
    for (const TrafficCar* car : cars)
        EXPECT_GT(Distance(car->Object().Position(), {70, 0, 25}), 15);
}

TEST(TownTraffic, KeepsAJunctionClearWhenTheStreetBehindItIsFull)
{
    GameWorld world;
    const auto& streets = *world.Spawn("Grounds/Town").Find("Streets")->GetComponent<Streets>();
    // Three vans abreast, 3.5 apart, close the street at z 22, south of the junction whose middle
    // is at x 70 and z 50.
    for (const float x : {66.5f, 70.0f, 73.5f})
        world.Spawn("Vehicles/Cars/Van", {x, 0, 22});
    std::vector<TrafficCar*> cars;
    for (int i = 0; i < 10; i++) {
        cars.push_back(&SendOut(world, streets, "Hatchback", {40, 0, 47.5f}));
        world.Run(5s);
    }
    world.Run(10s);
    int waiting = 0;
    for (const TrafficCar* car : cars) {
        const Vector3 fromMiddle = car->Object().Position() - Vector3{70, 0, 50};
        // Both must hold for a failure: a car may cross the middle, and may wait further back, but
        // may not stand within 8 metres of the middle for more than 5 seconds.
        EXPECT_FALSE(car->StandingSeconds() > 5 && fromMiddle.Length() < 8);
        waiting += car->StandingSeconds() > 5;
    }
    // Without some cars held up, the junction would be clear for lack of a queue and the check
    // above would prove nothing.
    EXPECT_GE(waiting, 2); // The others have turned elsewhere.
}

TEST(LongTraffic, FlowsForTenMinutes)
{
    GameWorld world("Game");
    world.Run(3s);
    Player::Instance->Teleport({62, 0.2f, 41});
    TrafficController& traffic = *TrafficController::Instance;
    traffic.density = 30;
    traffic.range = 400;
    const auto& streets = *traffic.Object().GetComponentInParents<Streets>();
    world.Run(30s);
    int longWaits = 0;
    float speeds = 0;
    int samples = 0;
    // 1200 looks of half a second make the ten minutes.
    for (int look = 0; look < 1200; look++) {
        world.Run(0.5s);
        const auto cars = traffic.Object().GetComponentsInChildren<TrafficCar>();
        // The 30 seconds before the loop are for filling up to the density of 30. From then on a
        // car that is taken away must be replaced before the next look.
        ASSERT_EQ(cars.size(), 30u);
        for (const TrafficCar* car : cars) {
            ASSERT_TRUE(IsOnTheRoad(car->Object(), streets));
            for (const TrafficCar* other : cars) {
                ASSERT_TRUE(other == car || IsBeside(car->Object(), other->Object())
                    || IsBeside(other->Object(), car->Object()))
                    << look;
            }
            // Counts looks, not cars: one wait from 12 seconds until removal at 20 adds about 16.
            // With 30 cars in 1200 looks there are 36000 samples, so fewer than 360 may be long
            // waits.
            longWaits += car->StandingSeconds() > 12;
            speeds += car->Object().GetComponent<CarController>()->currentSpeed;
            samples++;
        }
    }
    // From 20 seconds on, a car is taken off the road.
    EXPECT_LT(longWaits, samples / 100) << "People cross all the time.";
    EXPECT_GT(speeds / static_cast<float>(samples), 15);
}

// A queue that reaches into the next junction would hold up the whole town.
TEST(LongTraffic, GetsPastAVanThatWasLeftNearAJunctionOrInABend)
{
    struct Case {
        Vector3 place;
        float yaw;
    };
    // Goes up by one for each case, so every place has its own traffic, and the same one in each
    // run.
    int seed = 0;
    for (const auto& [place, yaw] : {Case{{49.6f, 0, -51.9f}, 90}, {{72.1f, 0, 30}, 0}, {{55, 0, -48}, -90},
             {{47.1f, 0, -47.8f}, -124}, {{42.6f, 0, -52.1f}, 117}, {{72.3f, 0, 37.1f}, -2}, {{162.8f, 0, -47.5f}, -90},
             {{167.5f, 0, 42.8f}, 180}, {{-62.8f, 0, 47.1f}, 90}}) {
        GameWorld world("Game");
        world.Run(2s);
        Random::SetSeed(++seed); // The same traffic, whatever the world has drawn before.
        TrafficController& traffic = *TrafficController::Instance;
        // They come once it stands. One that is just crossing towards it may have no way out.
        traffic.DisableAllCars();
        world.Spawn("Vehicles/Cars/Van", place).SetEulerAngles({0, yaw, 0});
        traffic.EnableAllCars();
        // Turning the offset by the van's yaw puts the player 12 metres to its right. For the
        // first case, at yaw 90, that is towards negative z, from -51.9 to -63.9. The traffic is
        // then kept around him by the range of 70.
        Player::Instance->Teleport(place + Quaternion::Euler(0, yaw, 0) * Vector3{12, 0.3f, 0});
        traffic.density = 16;
        traffic.range = 70;
        // Watches for two minutes, so a car stuck behind the van has time to go past the 60
        // seconds allowed.
        for (int i = 0; i < 240; i++) {
            world.Run(0.5s);
            for (const TrafficCar* car : traffic.Object().GetComponentsInChildren<TrafficCar>())
                ASSERT_LT(car->StandingSeconds(), 60) << place.x << ", " << place.z;
        }
    }
}

TEST(LongTraffic, ABotsVanFollowsTheLanesAmongIt)
{
    GameWorld world("Town");
    const auto& streets = *Scenes::FindFirst<TrafficController>()->Object().GetComponentInParents<Streets>();
    CarAI& driver = AddComputerCar(world, "Van", 25);
    // A bare object without an AIWaypointSystem, straight ahead of the car's start at x 20. It
    // only gives a first direction; no route is set, so the car has to find the lanes from there.
    driver.currentWaypoint = SceneObject::Create("Ahead");
    driver.currentWaypoint->SetPosition({60, 0, 47.5f});
    float metres = 0;
    for (int look = 0; look < 1200; look++) {
        const Vector3 before = driver.Object().Position();
        world.Run(0.25s);
        metres += Distance(before, driver.Object().Position());
        ASSERT_TRUE(streets.IsRoad(driver.Object().Position())); // A wheel may clip a kerb in a turn.
    }
    // 1200 looks of a quarter second are 300 seconds. At 25 km/h that gives about 2080 metres, so
    // 1800 leaves some room for bends and waiting but none for a long standstill.
    EXPECT_GT(metres, 1800);
}
