/*
 * Keeps a crowd on the waypoints below its object and switches each pedestrian on or off by his
 * distance from the player. Live rebuilds the crowd when the wanted number changes and then visits
 * the pedestrians one at a time through LookAfter, which also swaps one who lies unconscious out
 * of range for a new one. Spawn makes them inactive, so a newcomer wakes only when his slot is
 * visited. Live goes by index and reads the size anew, because SpawnNPCs may replace the whole
 * list during one of its waits.
 */
#include "Game/Town/People/Spawners/SpawnNPC.h"

#include "Engine/Types/Types.h"
#include "Game/Town/People/AIWaypointSystem.h"
#include "Game/Town/People/PlayerAI.h"
#include "Game/Town/Shell/Character/Health.h"
#include "Game/Town/Shell/Character/Player.h"
#include "Game/Town/Shell/World/RemoteParametersController.h"

#include <algorithm>

Routine SpawnNPC::Live()
{
    constexpr float secondsForEach = 0.1f;
    co_await Seconds(0.5f);
    for (bool isEmpty = npcSpawned.empty(); IsEnabled(); isEmpty = false) {
        const int wanted = useRemoteParameters ? RemoteParametersController::PedestriansDensity() : npcAmount;
        // The exchange remembers the number last acted on: if the remote number goes from 10 to
        // 15, it returns 10, and 15 are spawned. An empty list forces the first filling even when
        // the numbers agree.
        if (std::exchange(npcAmount, wanted) != wanted || isEmpty)
            SpawnNPCs(wanted);
        for (std::size_t i = 0; i < npcSpawned.size(); i++) {
            if (!npcSpawned[i])
                continue;
            LookAfter(i);
            // The work is spread over time: ten pedestrians take about 1.1 seconds a round, the
            // wait after the loop included.
            co_await Seconds(secondsForEach);
        }
        // Without this wait the routine would never yield while the list holds nobody.
        co_await Seconds(secondsForEach);
    }
}

void SpawnNPC::LookAfter(std::size_t index)
{
    if (!Player::Instance)
        return;
    PlayerAI& pedestrian = *npcSpawned[index];
    SceneObject& body = pedestrian.Object();
    const auto* health = body.GetComponent<Health>();
    // One who was flung lies far from his own object.
    const SceneObject& middle = health && health->ragdollMainRigidbody ? *health->ragdollMainRigidbody : body;
    const bool isNear =
        Distance(middle.Position(), Player::Instance->Object().Position()) < activatePedestriansInDistance;
    body.SetActive(isNear);
    // Only one who is out of range is replaced, so that nobody vanishes beside the player.
    if (isNear || !health || !health->IsUnconscious())
        return;
    // The new one starts from the waypoint the old one was heading for, or from a random one if he
    // had none. If Spawn fails, the slot becomes null, and Live skips it from then on.
    npcSpawned[index] = Spawn(pedestrian.targetedWaypoint.Get());
    Destroy(&body);
}

void SpawnNPC::SpawnNPCs(int number)
{
    for (const Ref<PlayerAI>& pedestrian : std::exchange(npcSpawned, {})) {
        if (pedestrian)
            Destroy(&pedestrian->Object());
    }
    const auto found = Object().GetComponentsInChildren<AIWaypointSystem>();
    waypoints.assign(found.begin(), found.end());
    for (int i = 0; i < number; i++) {
        if (PlayerAI* pedestrian = Spawn(nullptr))
            npcSpawned.emplace_back(pedestrian);
    }
}

PlayerAI* SpawnNPC::Spawn(AIWaypointSystem* at)
{
    if (!at && !waypoints.empty())
        at = Random::Pick(waypoints).Get();
    const SceneObject* original = npcPrefabs.empty() ? nullptr : Random::Pick(npcPrefabs).Get();
    // The crowd can therefore be smaller than the number asked for.
    if (!at || !original || !original->GetComponent<PlayerAI>())
        return nullptr;
    const Vector3 place = at->Object().Position();
    const Quaternion unturned;
    auto* pedestrian =
        Clone(*original, {.parent = &Object(), .position = &place, .rotation = &unturned, .isActive = false})
            .GetComponent<PlayerAI>();
    pedestrian->targetedWaypoint = at->GetNextAIWaypoint({});
    // Farther away it would fall asleep, and never come back to one who stays.
    constexpr float besideWaypoint = 4; // Metres, at most, that it passes one.
    // With the default of 60 metres this is 56.
    pedestrian->farthestFromPlayer = activatePedestriansInDistance - besideWaypoint;
    return pedestrian;
}

int SpawnNPC::activePedestrians() const
{
    return static_cast<int>(
        std::ranges::count_if(npcSpawned, [](const Ref<PlayerAI>& one) { return one && one->Object().IsActive(); }));
}

void DescribeSpawnNPC(Engine::Types& types)
{
    types.Add<SpawnNPC>("SpawnNPC")
        .Base<Component>()
        .Field("npcPrefabs", &SpawnNPC::npcPrefabs)
        .Field("useRemoteParameters", &SpawnNPC::useRemoteParameters)
        .Field("npcAmount", &SpawnNPC::npcAmount)
        .Field("activatePedestriansInDistance", &SpawnNPC::activatePedestriansInDistance)
        .Operation("SpawnNPCs", &SpawnNPC::SpawnNPCs);
}
