/*
 * Fills the roads around the player with pooled car clones and takes them away again where he does
 * not look. OnWake reads the stored density; OnStart gathers the waypoints, sends out the first
 * cars and starts Tend, which every quarter of a second retires cars and then sends out at most
 * one. Whether a car drives or rests is told only by its object being active, so switching it off
 * is all it takes to pool it. Retire and later arrivals ask IsNoticed first; the first fill,
 * MakeRoomAt and DisableAllCars do not.
 */
#include "Game/Town/Vehicles/Traffic/TrafficController.h"

#include "Engine/Physics/Physics.h"
#include "Engine/Render/Camera.h"
#include "Engine/Types/Types.h"
#include "Game/Base/Economy/StoredValue.h"
#include "Game/Base/GameLayers.h"
#include "Game/Town/People/AIWaypointSystem.h"
#include "Game/Town/Shell/Character/Player.h"
#include "Game/Town/Vehicles/Traffic/TrafficCar.h"

#include <algorithm>

namespace {

constexpr float TendEvery = 0.25f; // Seconds.
constexpr float LongestWait = 20;
constexpr int TriesForAPlace = 12;
constexpr float ShortestLeg = 12;  // Metres between two waypoints; shorter ones are bends.
constexpr float FreeRoad = 14;     // Around a new car, so that the next one can brake for it.
constexpr float Earshot = 30;      // What is nearer to the player he notices, wherever he looks.
constexpr float FieldOfSight = 70; // Degrees to either side: the widest screen, and a little more.

// 0 without a player.
float FromPlayer(Vector3 place)
{
    return Player::Instance ? Distance(place, Player::Instance->Object().Position()) : 0;
}

// Near the player everything counts as noticed. Farther off, a place must lie within the camera's
// angle, and at least one of two raised points, 2.5 metres to either side of it, must have a clear
// line from the eye. Without a camera only nearness counts.
bool IsNoticed(Vector3 place)
{
    // FromPlayer gives 0 without a player, which would pass for very near and make every place
    // noticed, hence the separate check.
    if (Player::Instance && FromPlayer(place) < Earshot)
        return true;
    const Camera* camera = Camera::Main();
    if (!camera)
        return false;
    const Vector3 eye = camera->Object().Position();
    if (Engine::Angle(camera->Object().Forward(), place - eye) > FieldOfSight)
        return false;
    // A post hides one of these points, a house both.
    const Vector3 aside = Cross(Vector3::Up(), place - eye).Normalized() * 2.5f;
    return std::ranges::any_of(std::array{place - aside, place + aside}, [&](Vector3 end) {
        const Vector3 ray = end + Vector3::Up() * 2 - eye;
        return !Physics::Raycast(
            eye, ray.Normalized(), ray.Length(), LayerMask::Of({Layers::Default}), Triggers::Ignore);
    });
}

StoredValue<int> StoredDensity(int usual)
{
    return {.key = "TrafficDensity", .fallback = usual};
}

bool IsOnTheRoad(const Ref<TrafficCar>& car)
{
    return car && car->Object().IsActive();
}

} // namespace

void TrafficController::OnWake()
{
    Instance = this;
    // The value the field already holds becomes the fallback, so it stays in force until a choice
    // has been stored.
    density = StoredDensity(density).Get();
}

// A density that nobody has touched may change with the next version.
void TrafficController::ChooseDensity(int cars)
{
    // The exchange yields the old density, so choosing the present number again writes nothing.
    if (std::exchange(density, cars) != cars)
        StoredDensity(cars).Set(cars);
}

void TrafficController::OnStart()
{
    for (AIWaypointSystem* waypoint : Object().GetComponentsInChildren<AIWaypointSystem>()) {
        if (waypoint->isCarWaypoint)
            waypoints.emplace_back(waypoint);
    }
    // The world has only just come, so nobody has seen its roads empty.
    for (int i = 0; areCarsEnabled && i < std::min(density, poolSize); i++)
        SendOutCar(Sight::Ignored);
    CallLater(&TrafficController::Tend, TendEvery, TendEvery);
}

int TrafficController::ActiveCarCount() const
{
    return static_cast<int>(std::ranges::count_if(cars, IsOnTheRoad));
}

// Switching the object off also ends its drive, as TrafficCar::OnDisabled calls StopDriving. The
// list itself is not changed here, so callers may loop over it.
void TrafficController::MoveCarToPool(TrafficCar& car)
{
    car.Object().SetActive(false);
}

void TrafficController::MakeRoomAt(Vector3 place)
{
    for (const Ref<TrafficCar>& car : cars) {
        if (IsOnTheRoad(car) && Distance(car->Object().Position(), place) < FreeRoad)
            MoveCarToPool(*car);
    }
}

void TrafficController::DisableAllCars()
{
    // Keeps Tend from refilling the roads. Enabling only lifts this flag, so the cars come back
    // one per call of Tend: six of them need at least 1.5 seconds.
    areCarsEnabled = false;
    for (const Ref<TrafficCar>& car : cars) {
        if (car)
            MoveCarToPool(*car);
    }
}

void TrafficController::Tend()
{
    if (!areCarsEnabled || !IsActiveAndEnabled())
        return;
    // Comes first, so that a car retired now lowers the count and can be sent out again in the
    // same call.
    Retire();
    if (ActiveCarCount() < density)
        SendOutCar(Sight::Matters);
}

void TrafficController::Retire()
{
    constexpr float leeway = 1.2f; // A car that was sent out at the rim may stay a while.
    for (const Ref<TrafficCar>& car : cars) {
        if (!IsOnTheRoad(car))
            continue;
        const Vector3 place = car->Object().Position();
        // The count is taken anew for each car, so a surplus shrinks only as far as needed: with 8
        // driving and a density of 6, the first two unnoticed ones go and the others stay. A spare
        // car that is noticed gets its next chance at the next call.
        const bool isSpare =
            FromPlayer(place) > range * leeway || car->StandingSeconds() > LongestWait || ActiveCarCount() > density;
        if (isSpare && !IsNoticed(place))
            MoveCarToPool(*car);
    }
}

void TrafficController::SendOutCar(Sight sight)
{
    for (int i = 0; i < TriesForAPlace && !waypoints.empty(); i++) {
        AIWaypointSystem* from = Random::Pick(waypoints).Get();
        // With exactly one successor, the leg measured here is the one the car will drive. At a
        // fork its route would draw again and might take another.
        if (!from || from->nextWaypoints.size() != 1)
            continue;
        const Vector3 leg = from->GetNextAIWaypoint({}).Object().Position() - from->Object().Position();
        // The car appears in the middle of the leg, so on the shortest one allowed, 12 metres, it
        // still has 6 metres to the next waypoint.
        const Vector3 place = from->Object().Position() + leg / 2;
        if (leg.Length() < ShortestLeg || FromPlayer(place) > range || (sight == Sight::Matters && IsNoticed(place))
            || Physics::CheckSphere(place, FreeRoad, GameLayers::RoadUsers, Triggers::Ignore))
            continue;
        if (TrafficCar* car = TakeFromPool())
            car->StartDriving(*from, leg.Length() / 2);
        // Ends the search even if the pool had no car to give, since another place would not help.
        return;
    }
}

TrafficCar* TrafficController::TakeFromPool()
{
    // Empty references go first: IsOnTheRoad is false for them too, so they would pass for resting
    // cars, and they would count against poolSize.
    std::erase(cars, nullptr);
    if (const auto resting = std::ranges::find_if_not(cars, IsOnTheRoad); resting != cars.end())
        return resting->Get();
    if (std::ssize(cars) >= poolSize || carTemplates.empty())
        return nullptr;
    // With three templates and four cars in the list, the next clone is made from template 1.
    const Ref<SceneObject>& original = carTemplates[cars.size() % carTemplates.size()];
    if (!original || !original->GetComponent<TrafficCar>())
        return nullptr;
    // Cloned switched off, so the caller gets a car in the same state whether it is new or was
    // resting.
    return cars.emplace_back(Clone(*original, {.parent = &Object(), .isActive = false}).GetComponent<TrafficCar>())
        .Get();
}

void DescribeTrafficController(Engine::Types& types)
{
    types.Add<TrafficController>("TrafficController")
        .Base<Component>()
        .Field("carTemplates", &TrafficController::carTemplates)
        .Field("poolSize", &TrafficController::poolSize)
        .Field("density", &TrafficController::density)
        .Field("range", &TrafficController::range)
        .Operation("DisableAllCars", &TrafficController::DisableAllCars)
        .Operation("EnableAllCars", &TrafficController::EnableAllCars);
}
