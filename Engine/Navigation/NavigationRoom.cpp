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
// How far from the mesh a destination may lie; the second counts when the first finds nothing.
constexpr float Reaches[][3] = {{1, 2, 1}, {10, 3, 10}};

Vector3 FromLibrary(const float* vector)
{
    return {vector[0], vector[1], vector[2]};
}

// Where the mesh is nearest to a place.
struct Footing {
    Footing(Vector3 wanted, const dtCrowd& crowd)
    {
        for (std::size_t i = 0; i < std::size(Reaches) && !ground; i++)
            crowd.getNavMeshQuery()->findNearestPoly(&wanted.x, Reaches[i], crowd.getFilter(0), &ground, place);
    }

    dtPolyRef ground = 0; // None within reach.
    float place[3]{};
};

// Whether the way is free up to what stands in the mesh itself, such as a parked car. The mesh may be nearest to that
// at its far side.
bool LeadsToIt(const Footing& start, const Footing& end, Vector3 goal, const dtNavMeshQuery& wayfinder)
{
    constexpr float besideACar = 4; // Metres from its middle, with a margin as the mesh has it.
    constexpr float besideMesh = 0.5f;
    const Vector3 way = (goal - FromLibrary(start.place)).Flat();
    if ((goal - FromLibrary(end.place)).Flat().Length() < besideMesh)
        return false;
    const dtQueryFilter everywhere;
    float free = 0;
    float edge[3];
    int crossed = 0;
    wayfinder.raycast(start.ground, start.place, &goal.x, &everywhere, &free, edge, nullptr, &crossed, 0);
    return (1 - free) * way.Length() < besideACar;
}

} // namespace

NavigationRoom::NavigationRoom()
    : crowd(nullptr, dtFreeCrowd)
    , wayfinder(nullptr, dtFreeNavMeshQuery)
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
        obstacle->cut = 0;
    groundLayers = settings.layers;
    tiles = std::make_unique<NavigationTiles>(
        settings, FindStillShapes(settings.layers), authored ? authored->Object().Position() : Vector3());
    crowd.reset(dtAllocCrowd());
    crowd->init(MostAgents, LargestRadius, &tiles->Mesh());
    wayfinder.reset(dtAllocNavMeshQuery());
    wayfinder->init(&tiles->Mesh(), MostNodes);
}

void NavigationRoom::Step()
{
    if (agents.empty())
        return;
    if (std::exchange(isStale, false))
        Build();
    for (NavigationObstacle* obstacle : obstacles)
        Follow(*obstacle);
    tiles->Update();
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
        GiveBack(obstacle);
        obstacle.position = object.Position();
        obstacle.rotation = object.Rotation();
        obstacle.stillSince = Clock::Time();
    } else if (!obstacle.cut && Clock::Time() - obstacle.stillSince >= RestSeconds) {
        obstacle.cut =
            tiles->Cut(object.ToWorld(obstacle.center), obstacle.size * object.Scale(), object.EulerAngles().y);
    }
}

void NavigationRoom::GiveBack(NavigationObstacle& obstacle)
{
    if (obstacle.cut && tiles)
        tiles->GiveBack(obstacle.cut);
    obstacle.cut = 0;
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
    const Footing footing(*agent.destination, *crowd);
    agent.requested = *agent.destination;
    agent.requestedAt = Clock::Time();
    agent.isUnderWay = footing.ground && crowd->requestMoveTarget(agent.number, footing.ground, footing.place);
}

std::optional<Vector3> NavigationRoom::NextTurn(Vector3 from, Vector3 goal) const
{
    constexpr int longest = 512;
    constexpr float behind = 0.4f; // Metres. A nearer turn is taken already.
    if (!tiles)
        return std::nullopt;
    const Footing start(from, *crowd);
    const Footing end(goal, *crowd);
    dtPolyRef way[longest];
    int length = 0;
    if (start.ground && end.ground) {
        if (LeadsToIt(start, end, goal, *wayfinder))
            return goal;
        wayfinder->findPath(
            start.ground, end.ground, start.place, end.place, crowd->getFilter(0), way, &length, longest);
    }
    if (length == 0)
        return std::nullopt;
    float turns[8][3];
    int count = 0;
    wayfinder->findStraightPath(
        start.place, end.place, way, length, *turns, nullptr, nullptr, &count, std::size(turns));
    for (int i = 1; i < count; i++) {
        const Vector3 turn = FromLibrary(turns[i]);
        if (Distance(turn, FromLibrary(end.place)) < 0.1f)
            break;
        if ((turn - from).Flat().Length() > behind)
            return turn;
    }
    return goal;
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
    if (walked < 1e-5f)
        return;
    if (agent.movesObject) {
        Vector3 place = FromLibrary(walker.npos);
        const auto ground =
            RaycastStill(place + Vector3::Up() * HighestStep, -Vector3::Up(), 2 * HighestStep, groundLayers);
        // Up and down a stair as on a ramp.
        place.y = MoveTowards(object.Position().y, ground.value_or(place).y, walked * 1.5f);
        object.SetPosition(place);
        agent.left = object.Position();
    }
    if (agent.turnsObject)
        object.SetRotation(RotateTowards(
            object.Rotation(), Quaternion::LookRotation(agent.velocity.Flat()), agent.angularSpeed * time));
}

} // namespace Engine
