#include "Engine/Navigation/NavigationRoom.h"

#include "Engine/Base/Clock.h"
#include "Engine/Base/Maths.h"
#include "Engine/Navigation/NavigationAgent.h"
#include "Engine/Navigation/NavigationMesh.h"
#include "Engine/Navigation/NavigationObstacle.h"
#include "Engine/Navigation/NavigationTiles.h"
#include "Engine/Objects/Scene.h"
#include "Engine/Objects/World.h"
#include "Engine/Physics/StillShapes.h"

#include <recastnavigation/DetourCommon.h>
#include <recastnavigation/DetourCrowd.h>

#include <algorithm>
#include <span>

namespace Engine {
namespace {

constexpr int MostAgents = 512;
constexpr int MostNodes = 8192; // Of a search for a way.
constexpr float LargestRadius = 1;
constexpr float HighestStep = 0.6f; // Metres up or down that the ground may lie from the mesh, which is coarse.
constexpr float SmallPush = 0.5f;   // An agent that was moved farther looks for its place anew.
constexpr float NewDestination = 0.05f;
constexpr double RestSeconds = 0.5; // Until an obstacle counts.
constexpr double RetrySeconds = 1;  // Until one who got no farther looks whether the way is free by now.
const dtQueryFilter Everywhere;
constexpr float Reaches[][3] = {{10, 3, 10}}; // How far from the mesh a destination may lie.
// Farther from the ground for vehicles there may be a wall in between. The second counts when the first finds nothing.
constexpr float VehicleReaches[][3] = {{1, 2, 1}, {4, 3, 4}};

Vector3 FromLibrary(const float* vector)
{
    return {vector[0], vector[1], vector[2]};
}

// Where the mesh is nearest to a place.
struct Footing {
    Footing(Vector3 wanted, const dtNavMeshQuery& query, std::span<const float[3]> reaches = Reaches)
    {
        for (std::size_t i = 0; i < reaches.size() && !ground; i++)
            query.findNearestPoly(&wanted.x, reaches[i], &Everywhere, &ground, place);
    }

    dtPolyRef ground = 0; // None within reach.
    float place[3]{};
};

// How much of the straight way there is free, 0 to 1.
float FreeShare(const Footing& start, Vector3 end, const dtNavMeshQuery& wayfinder)
{
    float free = 0;
    float edge[3];
    int crossed = 0;
    if (start.ground)
        wayfinder.raycast(start.ground, start.place, &end.x, &Everywhere, &free, edge, nullptr, &crossed, 0);
    return std::min(free, 1.0f);
}

// Whether the way is free up to what stands in the mesh itself, such as a parked car. The mesh may be nearest to that
// at its far side.
bool LeadsToIt(const Footing& start, const Footing& end, Vector3 goal, const dtNavMeshQuery& wayfinder)
{
    constexpr float besideACar = 3.2f; // Metres from its middle, with a margin as the mesh has it.
    constexpr float besideMesh = 0.5f;
    const Vector3 way = (goal - FromLibrary(start.place)).Flat();
    if ((goal - FromLibrary(end.place)).Flat().Length() < besideMesh)
        return false;
    return (1 - FreeShare(start, goal, wayfinder)) * way.Length() < besideACar;
}

// Whether nothing stands between the end of a road and a place for walkers.
bool IsOpen(const Footing& road, const Footing& place, const dtNavMeshQuery& walking)
{
    constexpr float almost = 0.95f;
    return FreeShare(Footing(FromLibrary(road.place), walking), FromLibrary(place.place), walking) > almost;
}

// From where the mesh is nearest, over the next turns, to the goal. Empty where no way leads there; or to as near as
// possible, for whoever takes a part of it.
std::vector<Vector3> FindWay(
    const Footing& start, const Footing& end, Vector3 goal, const dtNavMeshQuery& wayfinder, bool takesPart)
{
    constexpr int longest = 512;
    dtPolyRef way[longest];
    int length = 0;
    if (start.ground && end.ground)
        wayfinder.findPath(start.ground, end.ground, start.place, end.place, &Everywhere, way, &length, longest);
    if (length == 0 || (!takesPart && way[length - 1] != end.ground))
        return {};
    float turns[8][3];
    int count = 0;
    wayfinder.findStraightPath(start.place, end.place, way, length, *turns, nullptr, nullptr, &count, std::size(turns));
    std::vector<Vector3> places;
    for (int i = 0; i < count; i++)
        places.push_back(FromLibrary(turns[i]));
    if (Distance(places.back(), FromLibrary(end.place)) < 0.1f)
        places.back() = goal;
    return places;
}

} // namespace

NavigationRoom::NavigationRoom()
    : crowd(nullptr, dtFreeCrowd)
{
    World::Current().Animating.Subscribe(subscriptions, [this] { Step(); });
    Scenes::Loaded().Subscribe(subscriptions, [this](Scene&) { Rebuild(); });
}

NavigationRoom::~NavigationRoom() = default;

void NavigationRoom::Build()
{
    const NavigationMesh* authored = meshes.empty() ? nullptr : meshes.back();
    const NavigationSettings settings =
        authored ? static_cast<const NavigationSettings&>(*authored) : NavigationSettings();
    for (NavigationAgent* agent : agents)
        agent->number = -1;
    for (NavigationObstacle* obstacle : obstacles)
        std::ranges::fill(obstacle->cuts, 0);
    groundLayers = settings.layers;
    NavigationSettings forVehicles = settings;
    forVehicles.agentRadius = settings.vehicleRoom;
    forVehicles.slopeLimit = 20;
    forVehicles.stepHeight = 0.25f;
    forVehicles.cellSize *= 2;
    const std::vector<StillShape> shapes = FindStillShapes(settings.layers);
    const Vector3 center = authored ? authored->Object().Position() : Vector3();
    for (const Kind kind : {OnFoot, Driving}) {
        grounds[kind].reset(new Ground{
            {kind == OnFoot ? settings : forVehicles, shapes, center}, {dtAllocNavMeshQuery(), dtFreeNavMeshQuery}});
        grounds[kind]->wayfinder->init(&grounds[kind]->tiles.Mesh(), MostNodes);
    }
    crowd.reset(dtAllocCrowd());
    crowd->init(MostAgents, LargestRadius, &grounds[OnFoot]->tiles.Mesh());
}

void NavigationRoom::Step()
{
    if (agents.empty() && meshes.empty())
        return;
    if (std::exchange(isStale, false))
        Build();
    for (NavigationObstacle* obstacle : obstacles)
        Follow(*obstacle);
    for (const auto& ground : grounds)
        ground->tiles.Update();
    for (NavigationAgent* agent : agents)
        Instruct(*agent);
    crowd->update(Clock::FrameTime(), nullptr);
    for (NavigationAgent* agent : agents)
        Move(*agent);
}

void NavigationRoom::Follow(NavigationObstacle& obstacle)
{
    const SceneObject& object = obstacle.Object();
    const bool hasMoved =
        Distance(object.Position(), obstacle.position) > 0.1f || Angle(object.Rotation(), obstacle.rotation) > 3;
    if (hasMoved) {
        obstacle.position = object.Position();
        obstacle.rotation = object.Rotation();
        obstacle.stillSince = Clock::Time();
    }
    const bool rests = Clock::Time() - obstacle.stillSince >= RestSeconds;
    for (const Kind kind : {OnFoot, Driving}) {
        std::uint32_t& cut = obstacle.cuts[kind];
        const bool bars = rests && (kind == OnFoot || (obstacle.barsVehicles && driven.Get() != &object));
        if (!bars)
            GiveBack(cut, kind);
        else if (!cut)
            cut = grounds[kind]->tiles.Cut(
                object.ToWorld(obstacle.center), obstacle.size * object.Scale(), object.EulerAngles().y);
    }
}

void NavigationRoom::GiveBack(NavigationObstacle& obstacle)
{
    for (const Kind kind : {OnFoot, Driving})
        GiveBack(obstacle.cuts[kind], kind);
}

void NavigationRoom::GiveBack(std::uint32_t& cut, Kind kind)
{
    if (cut && grounds[kind])
        grounds[kind]->tiles.GiveBack(cut);
    cut = 0;
}

void NavigationRoom::Leave(NavigationAgent& agent)
{
    if (agent.number >= 0)
        crowd->removeAgent(agent.number);
    agent.number = -1;
    agent.isOnMesh = false;
}

void NavigationRoom::SetVelocity(const NavigationAgent& agent, Vector3 value)
{
    if (agent.number >= 0)
        dtVcopy(crowd->getEditableAgent(agent.number)->vel, &value.x);
}

void NavigationRoom::Enter(NavigationAgent& agent)
{
    Leave(agent);
    dtCrowdAgentParams settings{};
    settings.radius = std::min(agent.radius, LargestRadius);
    settings.height = agent.height;
    settings.maxSpeed = agent.speed;
    settings.maxAcceleration = agent.acceleration;
    settings.collisionQueryRange = settings.radius * 12;
    settings.pathOptimizationRange = settings.radius * 30;
    settings.separationWeight = 1;
    settings.updateFlags = DT_CROWD_ANTICIPATE_TURNS | DT_CROWD_OBSTACLE_AVOIDANCE | DT_CROWD_SEPARATION
        | DT_CROWD_OPTIMIZE_VIS | DT_CROWD_OPTIMIZE_TOPO;
    const Vector3 position = agent.Object().Position();
    agent.number = crowd->addAgent(&position.x, &settings);
    agent.left = position;
    agent.isUnderWay = false;
    SetVelocity(agent, agent.velocity);
}

void NavigationRoom::Instruct(NavigationAgent& agent)
{
    const Vector3 position = agent.Object().Position();
    const float moved = Distance(position, agent.left);
    if (agent.number < 0 || moved > SmallPush || !agent.isOnMesh)
        Enter(agent);
    if (agent.number < 0)
        return;
    dtCrowdAgent& walker = *crowd->getEditableAgent(agent.number);
    agent.isOnMesh = walker.state != DT_CROWDAGENT_STATE_INVALID;
    agent.wasPushed = moved > 0 && moved < SmallPush;
    if (moved > 0) {
        dtVcopy(walker.npos, &position.x);
        agent.left = position;
    }
    walker.params.maxSpeed = agent.speed;
    walker.params.maxAcceleration = agent.acceleration;

    const bool walks = agent.destination && !agent.isStopped
        && (*agent.destination - position).Flat().Length() > agent.stoppingDistance;
    if (!walks) {
        if (std::exchange(agent.isUnderWay, false))
            crowd->resetMoveTarget(agent.number);
        return;
    }
    const bool isHeld = agent.velocity.SquaredLength() < 0.01f && Clock::Time() - agent.requestedAt > RetrySeconds;
    if (agent.isUnderWay && !isHeld && Distance(agent.requested, *agent.destination) < NewDestination)
        return;
    const Footing footing(*agent.destination, *crowd->getNavMeshQuery());
    agent.requested = *agent.destination;
    agent.requestedAt = Clock::Time();
    agent.isUnderWay = footing.ground && crowd->requestMoveTarget(agent.number, footing.ground, footing.place);
}

bool NavigationRoom::IsCutOff(Vector3 from, Vector3 goal) const
{
    if (!grounds[OnFoot])
        return false;
    const dtNavMeshQuery& wayfinder = *grounds[OnFoot]->wayfinder;
    return FindWay(Footing(from, wayfinder), Footing(goal, wayfinder), goal, wayfinder, false).empty();
}

std::optional<Vector3> NavigationRoom::NextTurn(Vector3 from, Vector3 goal, float behind) const
{
    constexpr float aStep = 0.5f;
    if (!grounds[OnFoot])
        return std::nullopt;
    const dtNavMeshQuery& wayfinder = *grounds[OnFoot]->wayfinder;
    const Footing start(from, wayfinder);
    const Footing end(goal, wayfinder);
    if (start.ground && end.ground && LeadsToIt(start, end, goal, wayfinder))
        return goal;
    const std::vector<Vector3> way = FindWay(start, end, goal, wayfinder, true);
    if (way.empty())
        return std::nullopt;
    const auto next =
        std::find_if(way.begin() + 1, way.end(), [&](Vector3 turn) { return (turn - from).Flat().Length() > behind; });
    const Vector3 turn = next == way.end() ? goal : *next;
    const float stray = (way.front() - from).Flat().Length();
    const bool isAtWall = stray > 0.05f && stray < 0.4f;
    return isAtWall ? MoveTowards(way.front(), turn, aStep) : turn;
}

std::optional<Vector3> NavigationRoom::PlaceAhead(const SceneObject& vehicle, Vector3 goal, float distance)
{
    driven = vehicle;
    if (!grounds[Driving])
        return std::nullopt;
    // Its own corners are no turns: to walkers, it stands there.
    const auto* outline = vehicle.GetComponent<NavigationObstacle>();
    const float ownSize = outline ? outline->size.Flat().Length() / 2 + 0.6f : 0;
    const std::vector<Vector3> way = FindRoad(vehicle.Position(), goal, ownSize);
    if (way.empty())
        return NextTurn(vehicle.Position(), goal, ownSize);
    for (std::size_t i = 1; i < way.size(); i++) {
        const float part = Distance(way[i - 1], way[i]);
        if (distance < part)
            return MoveTowards(way[i - 1], way[i], distance);
        distance -= part;
    }
    return way.back();
}

Vector3 NavigationRoom::OverFreeShoulder(const SceneObject& vehicle, Vector3 place)
{
    constexpr float behind = 150; // Degrees from where it heads. Less far aside, one way round is much the shorter.
    constexpr float enough = 15;  // Metres.
    const Vector3 way = place - vehicle.Position();
    // Before a wall, whoever changes the side after each metre never gets round.
    const bool shunts = Distance(vehicle.Position(), turningPlace) < 5 && Angle(vehicle.Forward(), turningHeading) < 60;
    if (!grounds[Driving] || Angle(vehicle.Forward(), way) < (shunts ? 90 : behind))
        return place;
    if (!shunts) {
        const dtNavMeshQuery& wayfinder = *grounds[Driving]->wayfinder;
        const Footing start(vehicle.Position(), wayfinder, VehicleReaches);
        const auto roomTowards = [&](Vector3 side) {
            return FreeShare(start, FromLibrary(start.place) + side * enough, wayfinder);
        };
        const float more = roomTowards(vehicle.Right()) - roomTowards(-vehicle.Right());
        turnsRight = (more == 0 ? Dot(way, vehicle.Right()) : more) > 0;
        turningPlace = vehicle.Position();
        turningHeading = vehicle.Forward();
    }
    // Straight back would leave the side open.
    const Quaternion turn = Quaternion::Euler(0, turnsRight ? behind : -behind, 0);
    return vehicle.Position() + turn * vehicle.Forward() * way.Length();
}

std::vector<Vector3> NavigationRoom::FindRoad(Vector3 from, Vector3 goal, float ownSize) const
{
    const dtNavMeshQuery& driving = *grounds[Driving]->wayfinder;
    const dtNavMeshQuery& walking = *grounds[OnFoot]->wayfinder;
    const Footing start(from, driving, VehicleReaches);
    const Footing end(goal, driving, VehicleReaches);
    const Vector3 toRoad = FromLibrary(start.place) - from;
    if (!start.ground
        || RaycastStill(from + Vector3::Up() * HighestStep, toRoad.Normalized(), toRoad.Length(), groundLayers))
        return {};
    const Footing goalOnFoot(goal, walking);
    const std::vector<Vector3> straight = FindWay(start, end, goal, driving, false);
    if (!straight.empty() && IsOpen(end, goalOnFoot, walking))
        return straight;
    // Back from the goal, to where the way on foot first has room for vehicles.
    constexpr float step = 1;
    constexpr float onIt[][3] = {{0.1f, 2, 0.1f}, {0.5f, 2, 0.5f}};
    const std::vector<Vector3> back = FindWay(goalOnFoot, Footing(from, walking), from, walking, false);
    dtPolyRef tried = 0;
    for (std::size_t i = 1; i < back.size(); i++) {
        for (Vector3 place = back[i - 1]; place != back[i]; place = MoveTowards(place, back[i], step)) {
            if ((place - from).Flat().Length() < ownSize)
                return {};
            const Footing edge(place, driving, onIt);
            if (std::exchange(tried, edge.ground) == edge.ground)
                continue;
            if (std::vector<Vector3> way = FindWay(start, edge, place, driving, false); !way.empty()) {
                way.push_back(i == 1 ? goal : back[i - 1]);
                return way;
            }
        }
    }
    return straight;
}

std::optional<Vector3> NavigationRoom::PlaceWithinReach(Vector3 from, Vector3 goal) const
{
    if (!grounds[OnFoot])
        return std::nullopt;
    const dtNavMeshQuery& wayfinder = *grounds[OnFoot]->wayfinder;
    constexpr float fromARiverOrRoof[][3] = {{40, 20, 40}};
    constexpr float onHisLevelFirst[][3] = {{10, 0.3f, 10}, {10, 3, 10}}; // Not in the basin at whose rim he stood.
    // His wreck may stand there by now: from its free side, not from a nook behind it.
    constexpr float pastAWreck = 3;
    constexpr float kneeHeight = 0.5f;
    const Vector3 beside = MoveTowards(from, {goal.x, from.y, goal.z}, pastAWreck);
    const Vector3 step = beside - from;
    const bool isFree =
        !RaycastStill(from + Vector3::Up() * kneeHeight, step.Normalized(), step.Length(), groundLayers);
    const Footing start(isFree ? beside : from, wayfinder, onHisLevelFirst);
    if (!start.ground)
        return std::nullopt;
    const Footing end(goal, wayfinder, fromARiverOrRoof);
    dtPolyRef way[512];
    int length = 0;
    wayfinder.findPath(start.ground, end.ground, start.place, end.place, &Everywhere, way, &length, std::size(way));
    if (length == 0)
        return from;
    // The last piece of ground may be long, and its neighbour nearer: on along its edge.
    const dtPolyRef last = way[length - 1];
    Vector3 onIt;
    wayfinder.closestPointOnPoly(last, end.place, &onIt.x, nullptr);
    Vector3 place = onIt;
    dtPolyRef crossed[48];
    int count = 0;
    wayfinder.moveAlongSurface(
        last, &onIt.x, end.place, &Everywhere, &place.x, crossed, &count, static_cast<int>(std::size(crossed)));
    return place;
}

void NavigationRoom::Move(NavigationAgent& agent)
{
    if (agent.number < 0 || !agent.isOnMesh)
        return;
    const dtCrowdAgent& walker = *crowd->getAgent(agent.number);
    agent.velocity = FromLibrary(walker.vel);
    SceneObject& object = agent.Object();
    const float time = Clock::FrameTime();
    const float walked = agent.velocity.Flat().Length() * time;
    const bool walks = walked > 1e-5f;
    // Nobody is pushed through a fence either.
    if (agent.movesObject && (walks || agent.wasPushed)) {
        Vector3 place = FromLibrary(walker.npos);
        const auto ground =
            RaycastStill(place + Vector3::Up() * HighestStep, -Vector3::Up(), 2 * HighestStep, groundLayers);
        // Up and down a stair as on a ramp.
        place.y = MoveTowards(object.Position().y, ground.value_or(place).y, walked * 1.5f);
        object.SetPosition(place);
        agent.left = object.Position();
    }
    // Who is held up shuffles to and fro, and would turn with each of these steps.
    constexpr float stroll = 1.2f; // Metres a second.
    const float share = std::min(agent.velocity.Flat().Length() / stroll, 1.0f);
    if (agent.turnsObject && walks)
        object.SetRotation(RotateTowards(
            object.Rotation(), Quaternion::LookRotation(agent.velocity.Flat()), agent.angularSpeed * share * time));
}

} // namespace Engine
