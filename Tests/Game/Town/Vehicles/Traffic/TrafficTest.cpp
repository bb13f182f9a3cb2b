/*
 * Tests single traffic cars and the pool at a crossroads centred on the origin: giving way, being
 * stolen or blasted, and coming and going with the density. Crossroads loads the scene and offers
 * AddCar for cars the pool does not manage, Cars for those under the controller, and Hold for key
 * presses. A traffic car that is stolen or blasted becomes inactive, and the tests then look for a
 * separate car with a VehicleSync or VehicleHealth in its place. What is needed from the traffic
 * car, such as its place and paint, is therefore read before that happens.
 */
#include "Engine/Input/Input.h"
#include "Engine/Render/Renderer.h"
#include "Game/Town/People/AIWaypointSystem.h"
#include "Game/Town/People/PlayerAI.h"
#include "Game/Town/Shell/Character/Health.h"
#include "Game/Town/Shell/Character/PlayerInteraction.h"
#include "Game/Town/Shell/Placement/MakeRoom.h"
#include "Game/Town/Shell/Weapons/Projectile.h"
#include "Game/Town/Vehicles/Cars/CarController.h"
#include "Game/Town/Vehicles/Damage/VehicleHealth.h"
#include "Game/Town/Vehicles/Seats/VehicleSync.h"
#include "Game/Town/Vehicles/Traffic/DensityController.h"
#include "Game/Town/Vehicles/Traffic/TrafficCar.h"
#include "Game/Town/Vehicles/Traffic/TrafficController.h"
#include "GameWorld.h"
#include "UI/Controls/Label.h"
#include "UI/Controls/Slider.h"

#include <gtest/gtest.h>

#include <algorithm>

using namespace std::chrono_literals;

namespace {

class Crossroads : public GameWorld {
public:
    Crossroads()
        : GameWorld("Crossroads")
    {
        Run(0.6s);
    }

    AIWaypointSystem& WaypointNear(Vector3 place) const
    {
        // Dereferences the result of min, so the scene must hold at least one waypoint below the
        // controller.
        return *std::ranges::min(traffic.Object().GetComponentsInChildren<AIWaypointSystem>(), {},
            [&](const AIWaypointSystem* waypoint) { return Distance(waypoint->Object().Position(), place); });
    }
    // Outside the pool, so that nobody takes it away.
    TrafficCar& AddCar(Vector3 near)
    {
        auto& car = *Spawn("Vehicles/Traffic/Hatchback").GetComponent<TrafficCar>();
        car.StartDriving(WaypointNear(near), 0);
        return car;
    }
    std::vector<TrafficCar*> Cars() const { return traffic.Object().GetComponentsInChildren<TrafficCar>(); }
    void Hold(Key key, std::chrono::duration<double> time)
    {
        Input::Press(key);
        Run(time);
        Input::Release(key);
        // One more frame lets the game see the key released before the test goes on.
        RunFrames(1);
    }

    // Members are set up after the base class, so the scene named in the constructor is loaded by
    // the time Instance is read here.
    TrafficController& traffic = *TrafficController::Instance;
};

// Right-hand lane, 28 south of the middle. Turning it about the origin gives the matching approach
// from each other side.
constexpr Vector3 SouthApproach{2.5f, 0, -28};

} // namespace

TEST(Traffic, StopsAndHonksForThePlayerAndQueuesBehind)
{
    Crossroads world;
    Player::Instance->Teleport({2.5f, 0.05f, -12});
    TrafficCar& first = world.AddCar(SouthApproach);
    TrafficCar& second = world.AddCar({-10, 0, -44});
    bool hasHonked = false;
    for (int i = 0; i < 120; i++) {
        world.Run(0.1s);
        hasHonked |= first.Object().Find("CarHornAudio") != nullptr;
        // Only the car that has the player before it may honk; the one behind waits for a car and
        // must stay silent in every sample.
        ASSERT_FALSE(second.Object().Find("CarHornAudio"));
    }
    EXPECT_TRUE(hasHonked);
    // About 5.5 short of the player at z -12.
    EXPECT_NEAR(first.Object().Position().z, -17.5f, 1.5f);
    EXPECT_NEAR(first.Object().Position().x, 2.5f, 0.3f);
    EXPECT_NEAR(Distance(first.Object().Position(), second.Object().Position()), 7, 1.6f);
    // He has not been pushed either.
    EXPECT_NEAR(Player::Instance->Object().Position().z, -12, 0.01f);

    Player::Instance->Teleport({20, 0.05f, 20});
    world.Run(3s);
    // Zero means that the car is moving again, not merely that the way is free.
    EXPECT_EQ(first.StandingSeconds(), 0);
    EXPECT_EQ(second.StandingSeconds(), 0);
}

TEST(Traffic, WaitsForOneWhoWasKnockedOverButNotForTheDead)
{
    // The smaller damage leaves the pedestrian alive on the ground, the larger one kills. The same
    // car must then wait or drive on.
    for (const float damage : {1.0f, 1000.0f}) {
        Crossroads world;
        auto& victim = *world.Spawn("Characters/Pedestrian", {2.5f, 0, -19}).GetComponent<Health>();
        world.RunFrames(2);
        victim.TakeDamage(damage, AttackType::Car, {}, false);
        const TrafficCar& car = world.AddCar(SouthApproach);
        world.Run(2.9s);
        // The victim lies at z -19, so being past -21 after 2.9 seconds means the car did not
        // stop. That must be so exactly when the victim is dead.
        EXPECT_EQ(car.Object().Position().z > -21, victim.isDeath) << damage;
    }
}

TEST(Traffic, FourWhoArriveTogetherAllCrossWithoutTouching)
{
    // Runs at 30 and at 144 frames a second, since who gives way to whom must not depend on the
    // length of a frame.
    for (const double frame : {1 / 30.0, 1 / 144.0}) {
        Crossroads world;
        world.SetFrameSeconds(frame);
        std::vector<TrafficCar*> cars;
        for (const float degrees : {0.0f, 90.0f, 180.0f, 270.0f})
            cars.push_back(&world.AddCar(Quaternion::Euler(0, degrees, 0) * SouthApproach));
        std::vector<bool> hasCrossed(cars.size());
        for (int i = 0; i < 200; i++) {
            world.Run(0.1s);
            for (std::size_t one = 0; one < cars.size(); one++) {
                const Vector3 place = cars[one]->Object().Position();
                // Stays true once the car has come within 8 of the middle, as it will have driven
                // on by the end.
                hasCrossed[one] = hasCrossed[one] || place.Length() < 8;
                // Comparing only with earlier cars looks at each of the six pairs once.
                for (std::size_t other = 0; other < one; other++)
                    ASSERT_GT(Distance(place, cars[other]->Object().Position()), 3.5f);
            }
        }
        EXPECT_EQ(std::ranges::count(hasCrossed, true), 4);
    }
}

TEST(Traffic, ThePlayerDragsADriverOutAndDrivesOffTwice)
{
    Crossroads world;
    TrafficCar& traffic = world.AddCar(SouthApproach);
    PlayerInteraction& me = *Player::Instance->playerInteraction;
    for (int theft = 0; theft < 2; theft++) {
        Player::Instance->Teleport({1.5f, 0.05f, -14});
        // The first theft leaves this same car inactive, so it has to be sent out anew for the
        // second.
        traffic.StartDriving(world.WaypointNear(SouthApproach), 0);
        world.Run(5s);
        const Vector3 place = traffic.Object().Position();
        const Ref<Material> paint = traffic.Object().Find("Body")->GetComponent<Renderer>()->materials[0];
        // Beside the front of the car, on its left: 1.3 to the side and 2.6 ahead of its origin.
        Player::Instance->Teleport(place + Vector3{-1.3f, 0.05f, 2.6f});
        world.Run(0.2s);
        world.Hold(Key::G, 0.04s);

        EXPECT_FALSE(traffic.Object().IsActive());
        // Exactly one may exist, so a theft must not leave a second car behind.
        ASSERT_EQ(Scenes::FindAll<VehicleSync>().size(), 1u);
        VehicleSync& car = *Scenes::FindFirst<VehicleSync>();
        EXPECT_LT(Distance(car.Object().Position(), place), 0.3f);
        EXPECT_EQ(car.Object().Find("Body")->GetComponent<Renderer>()->materials[0], paint);
        // Right after the key press the seat still belongs to the driver who is being dragged out,
        // not to the player.
        const Ref<PlayerInteraction> driver = car.seats[0].Player;
        ASSERT_TRUE(driver && driver != &me);

        world.Run(6s);
        EXPECT_EQ(me.myVehicle(), &car);
        EXPECT_FALSE(car.AI);
        world.Hold(Key::W, 2s);
        EXPECT_GT(car.Object().Position().z, place.z + 10);
        world.Run(2s);
        EXPECT_LT(Distance(driver->Object().Position(), {-20, 0, -20}), 8);
        // The player gets out before the car is destroyed under him. It has to go, as the next
        // round again expects to find a single VehicleSync.
        me.InstantExitVehicle();
        DestroyNow(&car.Object());
    }
}

TEST(Traffic, ATheftLeavesTheCarBehindOnTheRoad)
{
    Crossroads world;
    TrafficCar& stolen = world.AddCar(SouthApproach);
    // Close enough behind that clearing a place for the stolen car could take this one away too,
    // which must not happen.
    const TrafficCar& behind = world.AddCar(SouthApproach - Vector3{0, 0, 9});
    Player::Instance->Teleport(stolen.Object().Position() + Vector3{-1.3f, 0.05f, 2.6f});
    world.Run(0.2s);
    world.Hold(Key::G, 0.04s);
    EXPECT_FALSE(stolen.Object().IsActive());
    EXPECT_TRUE(behind.Object().IsActive());
}

TEST(Traffic, ACarThatIsBlastedWakesAndCanBlowUpOnceItsDriverRuns)
{
    Crossroads world;
    const TrafficCar& traffic = world.AddCar(SouthApproach);
    world.Run(1s);
    const Vector3 place = traffic.Object().Position();
    Blast(place, 3, AttackType::Rockets);
    EXPECT_FALSE(traffic.Object().IsActive());
    const Ref<VehicleHealth> car = Scenes::FindFirst<VehicleHealth>();
    ASSERT_TRUE(car);
    // One blast leaves half of what a second one needs, so the car survives the first and is
    // destroyed by the next.
    EXPECT_EQ(car->currentHealth, 50);
    // Taken while he still sits at the wheel. Later he has run off and the seat no longer leads to
    // him.
    const Ref<Health> driver =
        car->Object().GetComponent<VehicleSync>()->seats[0].Player->Object().GetComponent<Health>();
    world.Run(8s);
    EXPECT_GT(Distance(driver->Object().Position(), place), 8);
    Blast(car->Object().Position(), 3, AttackType::Rockets);
    EXPECT_TRUE(car->isDestroyed);
    EXPECT_FALSE(driver->isDeath);
}

TEST(Traffic, ComesAndGoesUnnoticedWithinItsPoolAndMakesWayForARace)
{
    Crossroads world;
    Player::Instance->Teleport({48, 0.05f, 48});
    // The pool is smaller than the density asked for, so it sets the limit: 3 cars and not 20.
    world.traffic.poolSize = 3;
    world.traffic.density = 20;
    // Goes frame by frame and remembers the last count, so each new car is measured in the frame
    // in which it appears, before it can drive nearer to the player.
    for (std::size_t before = 0; before < 3 && Clock::Time() < 20; before = world.Cars().size()) {
        world.RunFrames(1);
        if (world.Cars().size() > before)
            EXPECT_GT(Distance(world.Cars().back()->Object().Position(), Player::Instance->Object().Position()), 30);
    }
    world.Run(2s);
    EXPECT_EQ(world.traffic.ActiveCarCount(), 3);

    world.traffic.DisableAllCars();
    world.Run(2s);
    EXPECT_TRUE(world.Cars().empty());
    world.traffic.EnableAllCars();
    world.Run(4s);
    EXPECT_EQ(world.Cars().size(), 3u);

    world.traffic.density = 1;
    // Lowering the density takes cars away over time, so the two that are too many get 10 seconds
    // to go.
    world.Run(10s);
    EXPECT_EQ(world.Cars().size(), 1u);
}

TEST(Traffic, MakesRoomForACarThatIsPutOnTheRoad)
{
    Crossroads world;
    world.traffic.density = 1;
    world.Run(10s);
    ASSERT_EQ(world.Cars().size(), 1u);
    // Put right on top of the traffic car, the worst case for MakeRoomFor.
    const SceneObject& van = world.Spawn("Vehicles/Cars/Van", world.Cars().front()->Object().Position());
    MakeRoomFor(van);
    EXPECT_TRUE(world.Cars().empty());
    world.Run(2s);
    // Still upright after 2 seconds, so the overlap has not thrown it over.
    EXPECT_GT(van.Up().y, 0.99f);
}

TEST(Traffic, ThePanelShowsAndSetsTheDensity)
{
    Crossroads world;
    world.StartServices();
    world.traffic.density = 2;
    auto& panel = *world.Spawn("Screens/DensityPanel").GetComponent<DensityController>();
    // Switched off while the labels are assigned, so that the panel finds them in place when it is
    // enabled again.
    panel.Object().SetActive(false);
    panel.poolSizeText = SceneObject::Create("Pool").AddComponent<Halvern::UI::Label>();
    panel.activeText = SceneObject::Create("Active").AddComponent<Halvern::UI::Label>();
    panel.Object().SetActive(true);
    world.Run(3.1s);
    EXPECT_EQ(panel.poolSizeText->Text(), "Cars In Pool: 8");
    EXPECT_EQ(panel.densityText->Text(), "Target Density: 2");
    EXPECT_EQ(panel.activeText->Text(), "Cars Active: 2");
    panel.densitySlider->SetValue(99);
    // The slider stops at the pool size of 8, so 99 ends there.
    EXPECT_EQ(world.traffic.density, 8);
    EXPECT_EQ(panel.densityText->Text(), "Target Density: 8");
    // The next world heeds it too.
    EXPECT_EQ(SceneObject::Create("Lanes").AddComponent<TrafficController>().density, 8);
}
