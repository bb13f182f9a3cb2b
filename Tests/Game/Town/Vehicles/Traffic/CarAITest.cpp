/*
 * Seats a bot in the car of a CarYard, gives its CarAI a waypoint and checks how it drives: its
 * speed and heading, its braking for a wall, and its choice of the next waypoint. AddWaypoint
 * builds each waypoint as a trigger sphere, which the car sets off by driving into it; the last
 * test also calls OnTriggerEnter directly. Each yard stands still until Run or RunFrames moves it
 * on, so a waypoint and a bot must be in place before the car is expected to move.
 */
#include "Game/Town/Vehicles/Traffic/CarAI.h"

#include "../Cars/CarYard.h"
#include "Engine/Physics/Colliders/SphereCollider.h"
#include "Game/Town/People/AIWaypointSystem.h"

namespace {

AIWaypointSystem& AddWaypoint(Vector3 place)
{
    SceneObject& object = SceneObject::Create("Waypoint");
    object.SetPosition(place);
    auto& area = object.AddComponent<SphereCollider>();
    area.SetTrigger(true);
    area.SetRadius(2);
    return object.AddComponent<AIWaypointSystem>();
}

} // namespace

TEST(CarAI, DrivesAtItsSpeedWhileABotSitsAtTheWheel)
{
    CarYard yard;
    auto& driver = *yard.object.GetComponent<CarAI>();
    driver.desiredSpeed = 12;
    // The heading expected below follows from this place: atan(15 / 45) is about 18.4 degrees,
    // within 2 of 19.
    driver.SetWaypoint(&AddWaypoint({15, 0, 45}));
    yard.Run(1s);
    EXPECT_NEAR(yard.Speed(), 0, 0.1f);

    PlayerInteraction& bot = yard.SeatBot(0);
    yard.Run(4s);
    EXPECT_NEAR(yard.Speed(), 12, 0.5f);
    EXPECT_NEAR(yard.object.EulerAngles().y, 19, 2);

    yard.seats.RequestExiting(bot, false);
    yard.Run(1s);
    EXPECT_FALSE(driver.canDrive);
    EXPECT_NEAR(yard.Speed(), 0, 0.1f);
}

TEST(CarAI, BrakesForAWallAndHonksEveryTenSecondsUnlessItIgnoresObstacles)
{
    for (const bool ignores : {false, true}) {
        CarYard yard;
        auto& driver = *yard.object.GetComponent<CarAI>();
        driver.ignoreObstacles = ignores;
        driver.SetWaypoint(&AddWaypoint({0, 0, 45}));
        yard.BuildWall(20);
        yard.SeatBot(0);
        int blasts = 0;
        for (Ref<SceneObject> last; Clock::Time() < 17; yard.Run(0.1s)) {
            SceneObject* horn = yard.object.Find("CarHornAudio");
            // Counts a horn object once, however many samples it lasts, because last holds the one
            // seen before.
            blasts += horn && last != horn;
            last = horn;
        }
        EXPECT_EQ(blasts, ignores ? 0 : 2);
        // The tolerance keeps the two outcomes apart: 14.3 to 16.7 for a car that brakes, 16.8 to
        // 19.2 for one that does not.
        EXPECT_NEAR(yard.object.Position().z, ignores ? 18 : 15.5f, 1.2f);
    }
}

TEST(CarAI, ARoadWaypointNamesOneLivingSuccessorOnceWhenTheCarItselfArrives)
{
    CarYard yard;
    auto& driver = *yard.object.GetComponent<CarAI>();
    AIWaypointSystem& fork = AddWaypoint({0, 0, 12});
    AIWaypointSystem& gone = AddWaypoint({0, 0, 40});
    // Two empty entries and one that is destroyed below surround two living ones, at x -5 and 5,
    // so either may be chosen.
    fork.nextWaypoints = {nullptr, gone, AddWaypoint({-5, 0, 40}), nullptr, AddWaypoint({5, 0, 40})};
    DestroyNow(&gone.Object());
    driver.SetWaypoint(&fork);
    yard.SeatBot(0);
    // Goes frame by frame, so that the car's place is read as soon as the waypoint changes; the
    // time limit ends the loop if it never does.
    while (driver.currentWaypoint == &fork.Object() && Clock::Time() < 10)
        yard.RunFrames(1);
    EXPECT_NEAR(yard.object.Position().z, 8.2f, 0.5f); // Not its sensor.
    const Ref<SceneObject> chosen = driver.currentWaypoint;
    ASSERT_TRUE(chosen);
    EXPECT_EQ(std::abs(chosen->Position().x), 5);
    for (int part = 0; part < 10; part++) {
        fork.OnTriggerEnter(*yard.object.GetComponent<Collider>());
        EXPECT_EQ(driver.currentWaypoint, chosen);
    }

    AIWaypointSystem& oncoming = AddWaypoint({-3, 0, 20});
    oncoming.nextWaypoints = {AddWaypoint({-3, 0, -20})};
    oncoming.OnTriggerEnter(*yard.object.GetComponent<Collider>());
    EXPECT_EQ(driver.currentWaypoint, chosen) << "Another lane's waypoint does not turn it round.";
}
