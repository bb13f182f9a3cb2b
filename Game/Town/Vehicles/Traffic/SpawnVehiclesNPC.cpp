/*
 * Places copies of randomly picked cars between waypoints and hides the models of those far from
 * the player. Populate runs shortly after the start; SpawnNPCs removes the earlier cars and then
 * calls PlaceCar once for each one wanted. PlaceCar reads npcSpawned to keep its distance and adds
 * to it, and OnUpdate walks through the same list.
 */
#include "Game/Town/Vehicles/Traffic/SpawnVehiclesNPC.h"

#include "Engine/Types/Types.h"
#include "Game/Town/People/AIWaypointSystem.h"
#include "Game/Town/Shell/Character/Player.h"
#include "Game/Town/Vehicles/Traffic/VehicleNPC.h"

#include <algorithm>

namespace {

constexpr int TriesForAPlace = 5;
constexpr float LeastGap = 10; // Metres.
constexpr float ShownWithin = 100;

} // namespace

void SpawnVehiclesNPC::OnStart()
{
    CallLater(&SpawnVehiclesNPC::Populate, 0.5f);
}

void SpawnVehiclesNPC::SpawnNPCs(int number)
{
    // The exchange empties the list before the new cars are placed, so the destroyed ones do not
    // take up room in PlaceCar.
    for (const Ref<VehicleNPC>& car : std::exchange(npcSpawned, {})) {
        if (car)
            Destroy(&car->Object());
    }
    const auto waypoints = Object().GetComponentsInChildren<AIWaypointSystem>();
    // Random::Pick needs something to choose from, so without waypoints or prefabs no car is
    // placed.
    for (int i = 0; i < number && !waypoints.empty() && !npcPrefabs.empty(); i++)
        PlaceCar(waypoints);
}

void SpawnVehiclesNPC::PlaceCar(const std::vector<AIWaypointSystem*>& waypoints)
{
    // A try fails if a car is within LeastGap of the place, or if the chosen prefab is empty or
    // has no VehicleNPC. After five failures this car is left out.
    for (int i = 0; i < TriesForAPlace; i++) {
        AIWaypointSystem& from = *Random::Pick(waypoints);
        AIWaypointSystem& to = from.GetNextAIWaypoint({});
        // Somewhere on the straight line between the two waypoints, which is why the new car is
        // sent to the second one below.
        const Vector3 place = Lerp(from.Object().Position(), to.Object().Position(), Random::Value());
        const auto isNear = [&](const Ref<VehicleNPC>& car) {
            return Distance(car->Object().Position(), place) <= LeastGap;
        };
        const Ref<SceneObject>& original = Random::Pick(npcPrefabs);
        if (std::ranges::any_of(npcSpawned, isNear) || !original || !original->GetComponent<VehicleNPC>())
            continue;
        npcSpawned.emplace_back(Clone(*original, place, {}, &Object()).GetComponent<VehicleNPC>())->Initialize(&to);
        return;
    }
}

void SpawnVehiclesNPC::OnUpdate()
{
    interval -= Clock::FrameTime();
    // While there is no player the interval stays run down, so the first frame with one looks at
    // once.
    if (interval > 0 || !Player::Instance)
        return;
    interval = Random::Range(0.5f, 1.5f);
    for (const Ref<VehicleNPC>& car : npcSpawned) {
        // Only the model is switched, not the car's own object, so a hidden car can still be
        // measured and shown again when the player comes within 100 metres.
        if (SceneObject* model = car ? car->modelContainer.Get() : nullptr)
            model->SetActive(Distance(model->Position(), Player::Instance->Object().Position()) < ShownWithin);
    }
}

void DescribeSpawnVehiclesNPC(Engine::Types& types)
{
    types.Add<SpawnVehiclesNPC>("SpawnVehiclesNPC")
        .Base<Component>()
        .Field("npcPrefabs", &SpawnVehiclesNPC::npcPrefabs)
        .Field("npcAmount", &SpawnVehiclesNPC::npcAmount)
        .Field("interval", &SpawnVehiclesNPC::interval)
        .Operation("SpawnNPCs", &SpawnVehiclesNPC::SpawnNPCs);
}
