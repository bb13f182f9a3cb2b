/*
 * Fills the town with driving cars, walking people and goats, and compares two views with the
 * pictures under Grounds/. WaypointNear finds the waypoint at which a car or a walker begins its
 * way, and ExpectView adds a camera for the one picture its test takes. The world is run before
 * the camera is made, so the run time fixes how far everyone has moved.
 */
#include "Engine/Application/Application.h"
#include "Engine/Render/Camera.h"
#include "Engine/Render/Screenshot.h"
#include "Game/Town/People/AIWaypointSystem.h"
#include "Game/Town/People/PlayerAI.h"
#include "Game/Town/Vehicles/Traffic/TrafficCar.h"
#include "GameWorld.h"
#include "StoredPicture.h"

#include <gtest/gtest.h>

#include <algorithm>

using namespace std::chrono_literals;

namespace {

AIWaypointSystem& WaypointNear(const SceneObject& ways, Vector3 place)
{
    // Picks the waypoint with the smallest distance to the place. There has to be at least one
    // below ways, since the smallest of an empty range is undefined.
    return *std::ranges::min(ways.GetComponentsInChildren<AIWaypointSystem>(), {},
        [&](const AIWaypointSystem* waypoint) { return Distance(waypoint->Object().Position(), place); });
}

void ExpectView(const char* name, Vector3 position, Vector3 target)
{
    auto& camera = SceneObject::Create("Camera").AddComponent<Camera>();
    camera.fieldOfView = 45;
    camera.Object().SetPosition(position);
    camera.Object().LookAt(target);
    const auto picture = Engine::TakePicture();
    ASSERT_TRUE(picture);
    ExpectAsStored(*picture, std::string("Grounds/") + name);
}

} // namespace

TEST(Picture, AStreetInUseLooksAsStored)
{
    const Engine::Application application({.isHeadless = true, .drawsHeadless = true});
    GameWorld world;
    const SceneObject& streets = *world.Spawn("Grounds/Town").Find("Streets");
    const SceneObject& lanes = *streets.Find("Lanes");
    // A place serves only to choose the nearest lane waypoint; the car is spawned without it.
    for (const auto& [make, place] : {std::pair("Hatchback", Vector3{67.5f, 0, -12}), {"Van", {67.5f, 0, 12}},
             {"Coupe", {40, 0, -52.5f}}, {"Hatchback", {100, 0, -47.5f}}, {"Coupe", {72.5f, 0, -40}}}) {
        auto& car = *world.Spawn(std::string("Vehicles/Traffic/") + make).GetComponent<TrafficCar>();
        car.StartDriving(WaypointNear(lanes, place), 0);
    }
    for (const auto& [name, place] :
        {std::pair("Greta", Vector3{63.5f, 0.1f, -12}), {"Hugo", {77, 0.1f, -22}}, {"Kira", {76.5f, 0.1f, -10}}}) {
        // The target is the footpath waypoint nearest to a point 10 further down the z axis: for
        // Greta at z -12, the one nearest to z -22.
        world.Spawn(std::string("Characters/Pedestrians/") + name, place).GetComponent<PlayerAI>()->targetedWaypoint =
            WaypointNear(*streets.Find("Footpaths"), place + Vector3{0, 0, -10});
    }
    world.Run(4s);
    ExpectView("TownTraffic", {70, 2.2f, -38}, {69.5f, 1, -25});
}

TEST(Picture, GoatsLookAsStored)
{
    const Engine::Application application({.isHeadless = true, .drawsHeadless = true});
    GameWorld world;
    world.Spawn("Grounds/Town");
    world.Spawn("Worlds/TownLife/Farm", {-76, 0, 74});
    world.Run(1.2s);
    ExpectView("TownGoats", {-76, 1.3f, 70.5f}, {-75, 0.5f, 77});
}
