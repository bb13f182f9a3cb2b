/*
 * Builds copies of a world area on a server and keeps the list of them. Create copies the
 * manager's template, fills the copy and lists it by name; an instance that came into the world
 * otherwise is filled by OnStart and stays unlisted. Filling goes through vehicles, things and
 * people in turn and records each copy. When the last player is removed, the instance leaves the
 * list.
 */
#include "Game/Front/Multiplayer/Host/Instance.h"

#include "Engine/Network/Network.h"
#include "Engine/Objects/World.h"
#include "Engine/Types/Types.h"
#include "Game/Front/Multiplayer/Host/CustomNetManager.h"
#include "Game/Town/People/AIWaypointSystem.h"
#include "Game/Town/People/Spawners/BotSpawner.h"
#include "Game/Town/Shell/Character/Player.h"
#include "Game/Town/Shell/Placement/Spawn.h"
#include "Game/Town/Vehicles/Seats/VehicleSync.h"
#include "Game/Town/Vehicles/Traffic/CarAI.h"

#include <stdexcept>

namespace {

constexpr Vector3 BoundsSize{130, 130, 1500}; // Metres that one instance may take.

struct Statics {
    std::map<std::string, Ref<Instance>> instances;
};

SceneObject& CopyAt(const Instance& instance, const SceneObject& original, const SceneObject& place)
{
    return SpawnFor(instance, original, place.Position(), place.Rotation());
}

// Fails at once with the name of the copy and of the type, instead of handing on a null.
template<class T>
T& Needed(SceneObject& copy)
{
    if (T* component = copy.GetComponent<T>())
        return *component;
    throw std::logic_error("The template of \"" + copy.Name() + "\" has no " + Engine::TypeOf<T>().FullName() + ".");
}

} // namespace

std::map<std::string, Ref<Instance>>& Instance::instances()
{
    return World::Current().Room<Statics>().instances;
}

Instance* Instance::Create(const std::string& uniqueName)
{
    if (!Engine::Network::IsServerActive()) {
        Log::Warning("[Server] function 'Instance Instance::Create(System.String)' called when server was not active");
        return nullptr;
    }
    // The manager may be of another class, which has no instance template; the cast then gives
    // null.
    const auto* manager = dynamic_cast<CustomNetManager*>(Engine::NetworkManager::singleton.Get());
    if (!manager || !manager->instanceTemplate) {
        Log::Error("An instance needs a CustomNetManager with an instance template.");
        return nullptr;
    }
    // With two instances in the list the new one stands 2 times 1500, so 3000 metres forward; with
    // none it stands at the origin.
    const Vector3 position = Vector3::Forward() * BoundsSize.z * static_cast<float>(instances().size());
    auto& instance = Needed<Instance>(SpawnFor(*manager, *manager->instanceTemplate, position));
    instance.uniqueName = uniqueName;
    // Done here and not left to OnStart, so that the world objects exist when Create returns.
    instance.CreateWorldObjects(instance);
    // Comes last, so an instance whose filling throws is not listed.
    instances()[uniqueName] = instance;
    return &instance;
}

void Instance::OnStart()
{
    // Finds the flag already set on an instance from Create, which would otherwise be filled
    // twice.
    if (!isFilled)
        CreateWorldObjects(*this);
}

// The entries are read from the argument, but the copies are recorded in this object. Both callers
// pass the instance itself, which keeps the two together.
void Instance::CreateWorldObjects(Instance& instance)
{
    // Set before the work, so a filling that throws is not begun again by OnStart.
    instance.isFilled = true;
    for (const VehicleEntry& entry : instance.vehicles) {
        SceneObject& vehicle = CopyAt(instance, *entry.vehicleTemplate, *entry.vehicleSpawnPoint);
        // Only an entry with a waypoint needs a CarAI on its template.
        if (entry.vehicleWayPoint)
            Needed<CarAI>(vehicle).currentWaypoint = entry.vehicleWayPoint;
        // The driver comes from a spawner at a place of its own, which has to know its vehicle and
        // its instance. The vehicle is therefore copied first, though the spawner is recorded
        // before it, and its template needs a VehicleSync.
        if (entry.isNpc) {
            auto& spawner =
                Needed<BotSpawner>(CopyAt(instance, *instance.botSpawnerTemplate, *entry.vehicleNpcSpawnPoint));
            spawner.targetedVehicle = Needed<VehicleSync>(vehicle);
            spawner.instance = instance;
            Record(spawner.Object());
        }
        Record(vehicle);
    }
    for (const WorldObjectEntry& entry : instance.worldObjects)
        Record(CopyAt(instance, *entry.worldObjectTemplate, *entry.worldObjectSpawnPoint));
    // The template here is itself the spawner, while the drivers above share botSpawnerTemplate.
    for (const NpcEntry& entry : instance.npcs) {
        auto& spawner = Needed<BotSpawner>(CopyAt(instance, *entry.npcTemplate, *entry.npcSpawnPoint));
        spawner.targetedWaypoint = entry.npcWayPoint;
        spawner.instance = instance;
        Record(spawner.Object());
    }
    // A vehicle with a driver counts twice: one of those, two things and three people make 2 + 2 +
    // 3 = 7.
    Log::Info("Instanced world objects: " + std::to_string(instancedServerWorldObjects.size()));
}

void Instance::Record(SceneObject& object)
{
    instancedServerWorldObjects.emplace_back(object);
    Log::Info("World object '" + object.Name() + "' instantiated");
}

void Instance::AddPlayer(int id, Player* player)
{
    // A second player under the same id replaces the first.
    players[id] = player;
}

void Instance::RemovePlayer(int id)
{
    // An unknown id removes nobody, but an instance that has no players leaves the list even then.
    players.erase(id);
    // By now its name may belong to a later one.
    if (players.empty())
        std::erase_if(instances(), [this](const auto& entry) { return entry.second == this; });
}

void DescribeInstance(Engine::Types& types)
{
    using Vehicle = Instance::VehicleEntry;
    types.Add<Vehicle>("Instance.VehicleEntry")
        .Field("name", &Vehicle::name)
        .Field("vehicleTemplate", &Vehicle::vehicleTemplate)
        .Field("vehicleSpawnPoint", &Vehicle::vehicleSpawnPoint)
        .Field("vehicleWayPoint", &Vehicle::vehicleWayPoint)
        .Field("isNpc", &Vehicle::isNpc)
        .Field("vehicleNpcSpawnPoint", &Vehicle::vehicleNpcSpawnPoint);
    using WorldObject = Instance::WorldObjectEntry;
    types.Add<WorldObject>("Instance.WorldObjectEntry")
        .Field("name", &WorldObject::name)
        .Field("worldObjectTemplate", &WorldObject::worldObjectTemplate)
        .Field("worldObjectSpawnPoint", &WorldObject::worldObjectSpawnPoint);
    using Npc = Instance::NpcEntry;
    types.Add<Npc>("Instance.NpcEntry")
        .Field("name", &Npc::name)
        .Field("npcTemplate", &Npc::npcTemplate)
        .Field("npcSpawnPoint", &Npc::npcSpawnPoint)
        .Field("npcWayPoint", &Npc::npcWayPoint);
    // The players and the recorded copies are not described, as they come about only while the
    // server runs.
    types.Add<Instance>("Instance")
        .Base<Component>()
        .Field("uniqueName", &Instance::uniqueName)
        .Field("vehicles", &Instance::vehicles)
        .Field("worldObjects", &Instance::worldObjects)
        .Field("npcs", &Instance::npcs)
        .Field("botSpawnerTemplate", &Instance::botSpawnerTemplate);
}
