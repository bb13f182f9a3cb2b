/*
 * Covers instances, which are copies of a template that a server sets out in a row and fills with
 * vehicles, props and bot spawners. InstanceWorld writes small templates to disk and gives one to
 * the manager, whose StartHost must come before Instance::Create. The tests then follow an
 * instance through its life: creation and filling, its players, its entry in the static list, and
 * the report of that list to a master server. The last test concerns the trigger of a spawn point.
 */
#include "Game/Front/Multiplayer/Host/Instance.h"
#include "Engine/Application/Application.h"
#include "Engine/Objects/Resources.h"
#include "Game/Front/Multiplayer/Host/CustomNetManager.h"
#include "Game/Front/Multiplayer/Host/PlayerSpawnPoint.h"
#include "Game/Town/People/AIWaypointSystem.h"
#include "Game/Town/People/PlayerAI.h"
#include "Game/Town/People/Spawners/BotSpawner.h"
#include "Game/Town/Vehicles/Seats/VehicleSync.h"
#include "Game/Town/Vehicles/Traffic/CarAI.h"
#include "GameWorld.h"
#include "LocalMasterServer.h"

#include <gtest/gtest.h>

namespace {

// The manager is a member with its own initialiser, so it already exists when the constructor body
// assigns its template, although it is declared further down.
struct InstanceWorld : GameWorld {
    InstanceWorld()
    {
        TestFolders::Write(folders.content / "Templates/Spawner.json",
            R"({ "name": "Spawner", "components": [ { "type": "BotSpawner", "enabled": false } ] })");
        // The paths beginning with "./" name children of the yard itself, so every copy refers to
        // its own Bay and Gate. One vehicle with a driver, one prop and one npc make four objects:
        // the driver's spawner, the vehicle, the barrel and the npc's spawner.
        TestFolders::Write(folders.content / "Templates/Yard.json", R"({ "name": "Yard", "components": [
          { "type": "Instance", "botSpawnerTemplate": "template:Spawner",
            "vehicles": [ { "vehicleTemplate": "template:Vehicles/Cars/RaceCar", "vehicleSpawnPoint": "./Bay",
              "vehicleWayPoint": "./Gate", "isNpc": true, "vehicleNpcSpawnPoint": "./Gate" } ],
            "worldObjects": [ { "worldObjectTemplate": "template:Props/ExplosiveBarrel", "worldObjectSpawnPoint": "./Gate" } ],
            "npcs": [ { "npcTemplate": "template:Spawner", "npcSpawnPoint": "./Bay", "npcWayPoint": "./Gate" } ] } ],
          "children": [ { "name": "Bay", "position": [5, 0, 0] },
            { "name": "Gate", "position": [0, 0, 20], "components": [ { "type": "AIWaypointSystem" } ] } ] })");
        // Loaded after both files are written, as the yard refers to the spawner template by name.
        manager.instanceTemplate = Resources::Load<SceneObject>("Yard");
    }

    CustomNetManager& manager = SceneObject::Create("Manager").AddComponent<CustomNetManager>();
};

} // namespace

TEST(Instance, IsCreatedInARowOnAServerAndFilledOnce)
{
    InstanceWorld world;
    // Nothing has been started yet, so Create returns null and logs the reason.
    EXPECT_FALSE(Instance::Create("Early"));
    EXPECT_TRUE(world.HasLogged("called when server was not active"));

    world.manager.StartHost();
    const std::vector created{Instance::Create("A"), Instance::Create("B"), Instance::Create("C")};
    // The instances stand 1500 apart along z: 0, 1500 and 3000.
    for (int i = 0; i < 3; i++)
        EXPECT_EQ(created[i]->Object().Position(), (Vector3{0, 0, 1500.f * static_cast<float>(i)}));

    Instance& second = *created[1];
    const auto& made = second.instancedServerWorldObjects;
    ASSERT_EQ(made.size(), 4u);
    // The order of the list matters here: the driver's spawner comes before its vehicle, and the
    // spawner already points to that vehicle.
    EXPECT_EQ(made[0]->GetComponent<BotSpawner>()->targetedVehicle, made[1]->GetComponent<VehicleSync>());
    // The waypoint must be the Gate of this copy. One taken from the template or from the first
    // instance would send the car elsewhere.
    EXPECT_EQ(made[1]->GetComponent<CarAI>()->currentWaypoint, second.Object().Find("Gate"));
    // The second instance is at z 1500 and its Gate 20 further, which gives 1520: spawn points are
    // followed in world space.
    EXPECT_EQ(made[2]->Position(), (Vector3{0, 0, 1520}));
    EXPECT_EQ(&made[3]->GetComponent<BotSpawner>()->targetedWaypoint->Object(), second.Object().Find("Gate"));
    EXPECT_EQ(made[3]->GetComponent<BotSpawner>()->instance, &second);
    EXPECT_TRUE(world.HasLogged("Instanced world objects: 4"));

    // This one is placed by Spawn and not by Create, and it fills itself within the two frames.
    // The same frames must not fill the created one a second time, so its list still has four.
    const Instance& placed = *world.Spawn("Yard", {200, 0, 0}).GetComponent<Instance>();
    world.RunFrames(2);
    EXPECT_EQ(made.size(), 4u);
    EXPECT_EQ(placed.instancedServerWorldObjects.size(), 4u);
}

TEST(Instance, TheShippedOneComesToLifeAwayFromTheOrigin)
{
    InstanceWorld world;
    // Replaces the yard before any instance is created, so the template under test is the one that
    // ships with the game.
    world.manager.instanceTemplate = Resources::Load<SceneObject>("Multiplayer/Host/Instance");
    world.manager.StartHost();
    Instance::Create("First");
    const auto& made = Instance::Create("Second")->instancedServerWorldObjects;
    world.Run(std::chrono::seconds(4));
    ASSERT_EQ(made.size(), 3u);
    // The second instance begins at z 1500, so the expected place is 7 across and 3 back from its
    // origin. The tolerance of 1 leaves room for settling during the four seconds.
    EXPECT_LT(Distance(made[0]->Position(), {7, 0, 1497}), 1);
    EXPECT_GT(made[2]->GetComponent<BotSpawner>()->spawnedBot->Object().Position().x, -7);
}

TEST(Instance, LeavesTheListWithItsLastPlayer)
{
    InstanceWorld world;
    world.manager.StartHost();
    // The second Create under the same name takes over the entry. The first instance is still
    // alive, and losing a player there must not remove an entry that now belongs to the other.
    Instance& replaced = *Instance::Create("A");
    Instance& instance = *Instance::Create("A");
    replaced.RemovePlayer(1);
    instance.AddPlayer(1, nullptr);
    // Player 2 was never added. Removing an unknown player leaves the entry alone, as player 1 is
    // still inside.
    instance.RemovePlayer(2);
    EXPECT_EQ(Instance::instances().at("A"), &instance);
    instance.RemovePlayer(1);
    EXPECT_TRUE(Instance::instances().empty());
}

TEST(CustomNetManager, ReportsItsInstancesAndReturnsToTheLobby)
{
    using MasterServer::MSClient;
    Engine::Application application({.isHeadless = true, .version = "1.2.3"});
    InstanceWorld world;
    LocalMasterServer master(world, SceneObject::Create("MasterServer").AddComponent<MSClient>());
    ASSERT_TRUE(master.LogIn());
    world.manager.StartHost();
    Instance::Create("Harbour")->AddPlayer(4, nullptr);
    // Destroyed straight away, so its entry must be gone before the report is built; otherwise the
    // master server would be told of two instances.
    DestroyNow(&Instance::Create("Gone")->Object());
    CustomNetManager::SendInstances();
    ASSERT_TRUE(master.RunUntil([&] { return !master.instances.empty(); }));
    ASSERT_EQ(master.instances.size(), 1u);
    EXPECT_EQ(master.instances[0].uniqueName, "Harbour");
    EXPECT_EQ(master.instances[0].numberOfPlayers, 1);

    // With its last player the instance leaves the static list, so the next report is empty, and
    // an empty report has to replace the earlier one on the server.
    Instance::instances().at("Harbour")->RemovePlayer(4);
    CustomNetManager::SendInstances();
    EXPECT_TRUE(master.RunUntil([&] { return master.instances.empty(); }));

    // Set by hand so that the return to Lobby is a visible change when the client stops.
    MSClient::SetState(MasterServer::NetworkState::InGame);
    world.manager.StopClient();
    EXPECT_EQ(MSClient::State(), MasterServer::NetworkState::Lobby);
}

TEST(PlayerSpawnPoint, NoticesACharacter)
{
    GameWorld world("FlatGround");
    const auto& point = *world.Spawn("Multiplayer/Host/SpawnPoint").GetComponent<PlayerSpawnPoint>();
    // These frames show that the trigger doesn't fire for the ground or for the point itself; the
    // character then appears at the same default position.
    world.RunFrames(3);
    EXPECT_FALSE(point.isPlayerInTrigger);
    world.Spawn("Characters/Player");
    world.RunFrames(5);
    EXPECT_TRUE(point.isPlayerInTrigger);
}
