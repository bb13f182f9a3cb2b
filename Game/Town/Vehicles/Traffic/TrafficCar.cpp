#include "Game/Town/Vehicles/Traffic/TrafficCar.h"

#include "Engine/Animation/Animator.h"
#include "Engine/Physics/Colliders/Collider.h"
#include "Engine/Physics/Physics.h"
#include "Engine/Physics/RigidBody.h"
#include "Engine/Render/Renderer.h"
#include "Engine/Types/Types.h"
#include "Game/Base/GameLayers.h"
#include "Game/Town/People/PlayerAI.h"
#include "Game/Town/Shell/Character/Health.h"
#include "Game/Town/Shell/Character/Player.h"
#include "Game/Town/Shell/Placement/Spawn.h"
#include "Game/Town/Shell/Proximity/DestroyByDistance.h"
#include "Game/Town/Vehicles/Cars/CarController.h"
#include "Game/Town/Vehicles/Fittings/ClampSpeed.h"
#include "Game/Town/Vehicles/Seats/ButtonVehicle.h"
#include "Game/Town/Vehicles/Seats/VehicleEnter.h"
#include "Game/Town/Vehicles/Seats/VehicleSync.h"
#include "Game/Town/Vehicles/Traffic/RightOfWay.h"

namespace {

// Metres, measured from the middle of the car.
constexpr float HalfLength = 2.3f;
constexpr float Wheelbase = 2.6f;
constexpr float Headway = 4.5f;         // To what it stops for.
constexpr float StopLine = 4.5f;        // Before a junction, so that people can cross.
constexpr float PointOfNoReturn = 3.3f; // Before a junction. Who has come that far cannot wait there.
constexpr float AskingDistance = 20;    // Before a junction.
constexpr float ProbeSpacing = 1.5f;
constexpr float ProbeRadius = 1.2f;
constexpr float PassingHeadway = 7.5f; // Room to swing out.
constexpr float CarRoom = 7;           // That a car takes up in a queue.

constexpr float Deceleration = 4;     // Metres a second, each second.
constexpr float StandingSpeed = 0.3f; // Metres a second.
constexpr float KerbSpeed = 8;        // Kilometres an hour. Faster, it would knock over the lamps there.
constexpr float FullBend = 35;        // Degrees between its nose and the road ahead.
constexpr int StepsBetweenLooks = 8;
constexpr float SecondsBetweenHonks = 5;
constexpr float SecondsBeforePassing = 3;
constexpr float SecondsBeforeAnotherWay = 8;

// What is in the way at this point of the road. The dead would hold up the traffic for ever.
const SceneObject* ObstacleAt(Vector3 point, const SceneObject& self)
{
    constexpr LayerMask withLimbs{GameLayers::RoadUsers.bits | LayerMask::Of({GameLayers::PassesCharacters}).bits};
    for (const Collider* collider :
        Physics::OverlapSphere(point + Vector3::Up(), ProbeRadius, withLimbs, Triggers::Ignore)) {
        const SceneObject& object = collider->Body() ? collider->Body()->Object() : collider->Object();
        const auto* person = object.GetComponentInParents<Health>();
        if (person ? !person->isDeath : &object != &self && GameLayers::RoadUsers.Has(collider->Layer()))
            return &object;
    }
    return nullptr;
}

bool Stands(const SceneObject& vehicle)
{
    const auto* body = vehicle.GetComponent<RigidBody>();
    return !body || body->Velocity().Length() < StandingSpeed;
}

// It belongs to no queue that will move on.
bool IsLeftStanding(const SceneObject& obstacle)
{
    return !obstacle.GetComponent<Health>() && !obstacle.GetComponent<TrafficCar>() && Stands(obstacle);
}

// Pedestrians take their rests wherever they are, on a crossing too.
bool MoveOnDawdler(const SceneObject& obstacle)
{
    auto* brain = obstacle.GetComponent<PlayerAI>();
    if (!brain || brain->botType != PlayerAI::BotTypeEnum::Pedestrian || brain->forceIdle || !brain->currentWaypoint
        || brain->CurrentAction != PlayerAI::ActionsEnum::Idle)
        return false;
    brain->SetNextWaypoint(*brain->currentWaypoint, "Walking");
    return true;
}

template<class Kind>
void CopyLook(const SceneObject& from, const SceneObject& to)
{
    const auto* model = from.GetComponent<Kind>();
    if (auto* renderer = to.GetComponent<Kind>(); renderer && model) {
        renderer->mesh = model->mesh;
        renderer->materials = model->materials;
    }
}

void DressLike(const SceneObject& model, const SceneObject& figure)
{
    CopyLook<MeshRenderer>(model, figure);
    CopyLook<SkinnedMeshRenderer>(model, figure);
    for (int i = 0; i < figure.ChildCount(); i++) {
        if (const SceneObject* part = model.Find(figure.Child(i).Name()))
            DressLike(*part, figure.Child(i));
    }
}

} // namespace

void TrafficCar::OnWake()
{
    car = Object().GetComponent<CarController>();
    if (auto* sleeper = Object().GetComponentInChildren<VehicleSync>(true))
        Offer(*sleeper);
}

void TrafficCar::Offer(VehicleSync& sleeper)
{
    if (enterZone)
        enterZone->vehicleSync = sleeper;
    if (!buttonVehicle)
        return;
    buttonVehicle->vehicleSync = sleeper;
    sleeper.buttonVehicle = buttonVehicle;
}

void TrafficCar::KeepCopyOf(VehicleSync& sleeper)
{
    Offer(*Clone(sleeper.Object(), {.parent = &Object(), .isActive = false}).GetComponent<VehicleSync>());
}

PlayerAI* TrafficCar::CreateDriver() const
{
    if (!driver)
        return nullptr;
    SceneObject& bot = SpawnFor(*this, *driver, Object().Position(), Object().Rotation());
    bot.AddComponent<DestroyByDistance>();
    return bot.GetComponent<PlayerAI>();
}

void TrafficCar::StartDriving(AIWaypointSystem& from, float metres)
{
    route.Begin(from);
    const Vector3 place = route.At(metres);
    Object().SetPose(place, Quaternion::LookRotation(route.At(metres + 1) - place));
    Object().SetActive(true);
    EndTurn();
    standingSeconds = passedMark = 0;
    stepsUntilLook = 0;
    isHeldUp = false;
    isDriving = car && car->Body();
    driver = drivers.empty() ? nullptr : Random::Pick(drivers);
    if (driver && figure)
        StartRoutine(SeatFigure());
}

Routine TrafficCar::SeatFigure()
{
    DressLike(*driver, *figure);
    figure->SetLocalScale(driver->LocalScale());
    const Ref<Animator> animator = figure->GetComponent<Animator>();
    if (!animator)
        co_return;
    // He keeps the pose, which then costs nothing.
    animator->SetEnabled(true);
    animator->CrossFade("Seated1", 0);
    co_await Seconds(0.1f);
    animator->SetEnabled(false);
}

void TrafficCar::StopDriving()
{
    isDriving = false;
    EndTurn();
    if (!car)
        return;
    car->LetGo();
    car->brakingForceInput = 1;
}

void TrafficCar::EndTurn()
{
    claimed.reset();
    RightOfWay::Current().Release(*this);
}

void TrafficCar::OnPhysicsStep()
{
    if (!isDriving)
        return;
    const float speed = Dot(car->Body()->Velocity(), Object().Forward());
    standingSeconds = speed < StandingSpeed ? standingSeconds + Clock::PhysicsStep : 0;
    route.Follow(Object().Position());
    if (stepsUntilLook-- <= 0) {
        stepsUntilLook = StepsBetweenLooks;
        LookAhead();
    }
    Steer(speed);
    Pace(speed);
}

void TrafficCar::LookAhead()
{
    const float here = route.Progress();
    const float bend = Engine::Angle(Object().Forward().Flat(), route.At(here + 12) - route.At(here + 8));
    speedLimit = Lerp(cruisingSpeed, bendSpeed, bend / FullBend) / KilometresPerHour;
    if (here < passedMark && passingOffset < 0)
        speedLimit = KerbSpeed / KilometresPerHour;

    haltMark = std::min(AskForTurn(here + AskingDistance), route.End() - HalfLength);
    isHeldUp = false;
    const float speed = car->Body()->Velocity().Length();
    const float farthest = std::min(here + speed * speed / (2 * Deceleration) + 2 * ProbeSpacing, haltMark);
    const auto [obstacle, mark] = FindObstacle(here + HalfLength, farthest + PassingHeadway);
    if (!obstacle)
        return;
    const bool canPass = IsLeftStanding(*obstacle);
    if (canPass && (standingSeconds > SecondsBeforePassing || here < passedMark) && PlanToPass(mark))
        return;
    const float headway = canPass ? PassingHeadway : Headway;
    if (mark > farthest + headway)
        return;
    isHeldUp = true;
    haltMark = mark - headway;
    if (speed < speedLimit / 2 && (Player::IsPlayer(*obstacle) || MoveOnDawdler(*obstacle)))
        Honk();
}

Vector3 TrafficCar::Beside(float mark) const
{
    const Vector3 right = Cross(Vector3::Up(), route.At(mark + 1) - route.At(mark - 1)).Normalized();
    return route.At(mark) - right * passingOffset;
}

// With its mark. The probes keep their places on the road, or the halt would move along with the car.
std::pair<const SceneObject*, float> TrafficCar::FindObstacle(float from, float to) const
{
    for (int probe = RoundToInt(from / ProbeSpacing);; probe++) {
        const float mark = static_cast<float>(probe) * ProbeSpacing;
        const SceneObject* obstacle = mark > to ? nullptr : ObstacleAt(WayAt(mark), Object());
        if (obstacle || mark > to)
            return {obstacle, mark};
    }
}

// Around what stands at this mark, as far out as it takes, if there is room beside it and behind it.
bool TrafficCar::PlanToPass(float mark)
{
    constexpr float longest = 15;
    constexpr float swingsBack = 4;
    // Metres to the left. The first keeps to the kerb, the second leaves room for oncoming cars.
    constexpr float offsets[] = {-1.4f, 2.4f, 3, 3.6f, 4.2f, 4.8f};
    constexpr float leeway = 1.17f;
    float end = mark;
    while (end < mark + longest && ObstacleAt(route.At(end), Object()))
        end += ProbeSpacing;
    const auto before = std::tuple(passedMark, passingOffset);
    const float here = route.Progress();
    passedMark = end + HalfLength + swingsBack;
    const auto stretch = WithJunction({here, passedMark, route.At(here)});
    for (const float offset : offsets) {
        passingOffset = offset;
        const SceneObject* obstacle = FindObstacle(here + HalfLength, passedMark + HalfLength).first;
        if ((obstacle && IsLeftStanding(*obstacle)) || !HasRoomBehind(passedMark, stretch.exit))
            continue;
        // From the obstacle on, or those who must leave the oncoming lane by the junction behind it would wait for it.
        Claim(stretch, mark);
        if (!obstacle && !IsAnyoneComing() && RightOfWay::Current().MayGo(*this)) {
            RightOfWay::Current().GoFirst(*this);
            passingOffset *= leeway;
            return true;
        }
        std::tie(passedMark, passingOffset) = before;
        return false;
    }
    std::tie(passedMark, passingOffset) = before;
    EndTurn();
    return false;
}

// On the lane where it will pass, and perhaps too near to stop.
bool TrafficCar::IsAnyoneComing() const
{
    constexpr float foresight = 15; // Metres.
    for (float mark = passedMark; mark < passedMark + foresight; mark += ProbeSpacing) {
        const SceneObject* other = ObstacleAt(Beside(mark), Object());
        if (other && !Stands(*other))
            return true;
    }
    return false;
}

// A junction, or where somebody wants to come towards it on its lane. One who is there already drives on.
std::optional<TrafficRoute::Crossing> TrafficCar::NextCrossing() const
{
    const auto isOncoming = [&](float mark) {
        return RightOfWay::Current().IsOncoming(*this, route.At(mark), route.At(mark + 1) - route.At(mark));
    };
    const auto junction = route.NextCrossing();
    const float nearest = route.Progress() + HalfLength;
    const float farthest = std::min(nearest + AskingDistance, junction ? junction->entry : route.End());
    float entry = nearest;
    while (entry < farthest && !isOncoming(entry))
        entry += ProbeSpacing;
    if (entry == nearest || entry >= farthest)
        return junction;
    float exit = entry;
    while (exit < farthest && isOncoming(exit))
        exit += ProbeSpacing;
    return WithJunction({entry, exit, route.At(entry)});
}

// It must not have to wait at a junction there, in the face of those who come from it: it takes both or neither.
TrafficRoute::Crossing TrafficCar::WithJunction(TrafficRoute::Crossing stretch) const
{
    const auto junction = route.NextCrossing();
    if (junction && junction->entry - StopLine < stretch.exit + CarRoom)
        stretch.exit = junction->exit;
    return stretch;
}

void TrafficCar::Claim(const TrafficRoute::Crossing& crossing, float from)
{
    std::vector<Vector3> way;
    for (float mark = from; mark < crossing.exit + CarRoom; mark += ProbeSpacing)
        way.push_back(WayAt(mark));
    claimed = crossing;
    RightOfWay::Current().Claim(*this, crossing.entryPlace, std::move(way));
}

float TrafficCar::AskForTurn(float farthestEntry)
{
    const float here = route.Progress();
    // One who cannot move anyway lets the others go first.
    const bool isQueuing = isHeldUp && standingSeconds > 0;
    if (claimed && isQueuing && here < claimed->entry - PointOfNoReturn)
        EndTurn();
    if (claimed && here > claimed->exit)
        claimed.reset();
    const auto crossing = claimed ? claimed : NextCrossing();
    if (!crossing || crossing->entry > farthestEntry) {
        EndTurn();
        return route.End();
    }
    // Only where somebody wants to pass behind a junction does it keep its turn: those who follow it out have theirs.
    if (const auto junction = route.NextCrossing(); !claimed && junction && crossing->entry == junction->entry)
        EndTurn();
    const bool isInIt = here > crossing->entry - PointOfNoReturn;
    if (!isInIt && !HasRoomBehind(crossing->entry, crossing->exit)) {
        EndTurn();
        if (standingSeconds > SecondsBeforeAnotherWay)
            route.ChooseAgain();
        return crossing->entry - StopLine;
    }
    if (claimed || !isQueuing)
        Claim(*crossing, std::max(crossing->entry, here));
    return isInIt || RightOfWay::Current().MayGo(*this) ? route.End() : crossing->entry - StopLine;
}

// Else it would stand in everybody's way. Whoever drives ahead of it will need room there too.
bool TrafficCar::HasRoomBehind(float entry, float exit) const
{
    float end = exit + CarRoom;
    const SceneObject* last = nullptr;
    for (float mark = entry; mark < end + PassingHeadway - Headway; mark += ProbeSpacing) {
        const SceneObject* obstacle = ObstacleAt(WayAt(mark), Object());
        if (!obstacle || obstacle == last || obstacle->GetComponent<Health>()
            || (mark >= end && !IsLeftStanding(*obstacle)))
            continue;
        if (Stands(*obstacle))
            return false;
        last = obstacle;
        end += CarRoom;
    }
    return true;
}

void TrafficCar::Honk()
{
    if (Clock::Time() < nextHonk)
        return;
    nextHonk = Clock::Time() + SecondsBetweenHonks;
    car->CmdHorn(car->CarHornID, Object().Position() + Object().Forward() * HalfLength, Object().Rotation());
}

// Along the circle that leads to a point of the route a little ahead.
void TrafficCar::Steer(float speed)
{
    const float lead = 4 + 0.25f * speed; // Metres.
    const Vector3 goal = Object().ToLocal(WayAt(route.Progress() + lead)).Flat();
    const float degrees = std::atan2(2 * Wheelbase * goal.x, goal.SquaredLength()) * RadiansToDegrees;
    car->horizontalInput = std::clamp(degrees / car->maxSteerAngle, -1.0f, 1.0f);
}

void TrafficCar::Pace(float speed)
{
    // Per metre a second that it is too slow, or too fast.
    constexpr float throttleRate = 0.3f;
    constexpr float brakeRate = 0.12f;
    constexpr float mostThrottle = 0.4f;
    const float room = std::max(haltMark - route.Progress(), 0.0f);
    const float wanted = std::min(speedLimit, std::sqrt(2 * Deceleration * room));
    const bool halts = wanted < 1;
    car->verticalInput = halts ? 0 : std::clamp((wanted - speed) * throttleRate, 0.0f, mostThrottle);
    car->brakingForceInput = Clamp01((halts ? 1 + std::abs(speed) : speed - wanted) * brakeRate);
    car->CmdSetBrakeLights(car->brakingForceInput > brakeRate / 4);
}

void DescribeTrafficCar(Engine::Types& types)
{
    types.Add<TrafficCar>("TrafficCar")
        .Base<Component>()
        .Field("cruisingSpeed", &TrafficCar::cruisingSpeed)
        .Field("bendSpeed", &TrafficCar::bendSpeed)
        .Field("enterZone", &TrafficCar::enterZone)
        .Field("buttonVehicle", &TrafficCar::buttonVehicle)
        .Field("figure", &TrafficCar::figure)
        .Field("drivers", &TrafficCar::drivers)
        .Operation("StopDriving", &TrafficCar::StopDriving);
}
