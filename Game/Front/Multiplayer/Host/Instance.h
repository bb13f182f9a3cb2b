#pragma once

#include "Game/Base/Names.h"

#include <map>
#include <string>
#include <vector>

class AIWaypointSystem;
class Player;

// One copy of a world area on a server, with its vehicles, things and people. It fills itself once: when it is created,
// or else when it starts.
class Instance final : public Component {
public:
    // What a server is meant for; nothing holds it to them.
    static constexpr int MaxNumOfPlayersPerInstance = 16;
    static constexpr int MaxNumOfInstances = 32;

    struct VehicleEntry {
        std::string name = "Vehicle0";
        Ref<SceneObject> vehicleTemplate;
        Ref<SceneObject> vehicleSpawnPoint;
        Ref<SceneObject> vehicleWayPoint; // For its CarAI. May be none.
        bool isNpc = false;               // A bot comes and drives it.
        Ref<SceneObject> vehicleNpcSpawnPoint;
    };
    struct WorldObjectEntry {
        std::string name = "WorldObject0";
        Ref<SceneObject> worldObjectTemplate;
        Ref<SceneObject> worldObjectSpawnPoint;
    };
    struct NpcEntry {
        std::string name = "Npc0";
        Ref<SceneObject> npcTemplate; // Carries a BotSpawner.
        Ref<SceneObject> npcSpawnPoint;
        Ref<AIWaypointSystem> npcWayPoint;
    };

    // Those that were created, by unique name.
    static std::map<std::string, Ref<Instance>>& instances();
    // A copy of the CustomNetManager's template, in a row with the others. It takes the place of one of the same name
    // in the list. None, with a warning, while no server is active.
    static Instance* Create(const std::string& uniqueName);

    // The copies are not spawned on the network.
    void CreateWorldObjects(Instance& instance);
    void AddPlayer(int id, Player* player);
    // Without players it leaves the list; its object stays.
    void RemovePlayer(int id);

    void OnStart() override;

    std::string uniqueName;
    std::vector<VehicleEntry> vehicles;
    std::vector<WorldObjectEntry> worldObjects;
    std::vector<NpcEntry> npcs;
    Ref<SceneObject> botSpawnerTemplate; // For the drivers.

    // Running state.
    std::vector<Ref<SceneObject>> instancedServerWorldObjects; // In the order of making.
    std::map<int, Ref<Player>> players;                        // By connection id.

private:
    void Record(SceneObject& object);

    bool isFilled = false;
};
