/*
 * Keeps two measures of a chunk together: the pool that hits drain, and the visual durability,
 * which follows from the share of parts still fixed. A hit lowers the pool and then breaks out
 * parts until they match it; a part that falls by itself pulls the pool down instead. Once next to
 * nothing stands, FreeAll lets the rest go, a single time. InitializeChunk must come first, as it
 * finds the building and the parts.
 */
#include "Game/Missions/Demolition/DemolitionBuildingChunk.h"

#include "Engine/Types/Types.h"
#include "Game/Base/Absorbed.h"
#include "Game/Base/Sounds.h"
#include "Game/Missions/Demolition/DemolitionBuilding.h"
#include "Game/Missions/Demolition/DemolitionBuildingPart.h"

#include <algorithm>
#include <cmath>
#include <functional>

namespace {

constexpr float LeastDurability = 0.1f; // An amount, not a share.
constexpr float CheckInterval = 5;
constexpr double SoundInterval = 0.1;
constexpr float HeavySoundChance = 0.3f;

} // namespace

void DemolitionBuildingChunk::InitializeChunk(float durability)
{
    building = Object().GetComponentInParents<DemolitionBuilding>(true);
    maxDurability = currentDurability = durability;
    demolitionParts.clear();
    for (DemolitionBuildingPart* part : Object().GetComponentsInChildren<DemolitionBuildingPart>(true)) {
        demolitionParts.emplace_back(part);
        // Set before InitializePart, so the part has its chunk by then.
        part->demolitionChunk = this;
        part->InitializePart();
    }
}

void DemolitionBuildingChunk::Hit(DemolitionBuildingPart& demolitionPart, DemolitionVehicleController*, float dmg)
{
    currentDurability -= dmg;
    // With 10 parts and a durability of 10, a first hit of 0.4 frees the part, and 9 is left
    // standing. The second leaves the pool at 9.2 and frees nothing; the third brings it to 8.8
    // and frees the next.
    if (currentDurability <= GetVisualDurability())
        ActivateRigidBody(demolitionPart);
    if (dmg > 0)
        OnPlayerAbsorbedEvent().Raise();
    if (const float gap = GetVisualDurability() - currentDurability; gap > 0 && maxDurability > 0)
        CloseGap(demolitionPart.Object().Position(), gap);
    // The last remnant is written off, so that the building, which looks at the pool, does not
    // wait for it.
    if (GetVisualDurability() < LeastDurability)
        currentDurability = currentVisualDurability = 0;
    CheckIsDemolished();
    // The building makes its regular checks only once this is set.
    if (building)
        building->isHitting = true;
}

void DemolitionBuildingChunk::CloseGap(Vector3 hitPlace, float gap)
{
    using Part = Ref<DemolitionBuildingPart>;
    std::vector<Part> falling = demolitionParts;
    std::erase_if(falling, [](const Part& part) { return !part || !part->IsFixed(); });
    std::ranges::stable_sort(
        falling, {}, [&](const Part& part) { return (part->Object().Position() - hitPlace).SquaredLength(); });

    const float share = maxDurability / static_cast<float>(demolitionParts.size());
    // Rounded up, so that no more stands than the pool allows, and capped at the parts that are
    // left. With parts worth 1 each, a gap of 2.5 takes the 3 nearest.
    falling.resize(static_cast<std::size_t>(std::min(std::ceil(gap / share), static_cast<float>(falling.size()))));
    // Which parts fall is settled by now; this only sets their order, from the top down.
    std::ranges::stable_sort(falling, std::greater(), [](const Part& part) { return part->Object().Position().y; });
    for (const Part& part : falling) {
        if (part && part->IsFixed())
            ActivateRigidBody(*part);
    }
}

void DemolitionBuildingChunk::Free(DemolitionBuildingPart& demolitionPart)
{
    ActivateRigidBody(demolitionPart);
    // Otherwise later hits would first have to drain the worth of a part that is already gone.
    currentDurability = GetVisualDurability();
    CheckIsDemolished();
}

void DemolitionBuildingChunk::FreeAll()
{
    // The flag is set before any part is let go, so a call that comes back from one of them
    // returns at once.
    if (std::exchange(isDemolished, true))
        return;
    for (const auto& part : demolitionParts) {
        // Goes to the part directly, so a collapse does not play a sound for its parts. The limit
        // on loose parts is applied in the last loop, after the event.
        if (part)
            part->ActivateRigidBody();
    }
    currentDurability = GetVisualDurability();
    OnBuildingChunkDemolishedEvent.Raise();
    for (const auto& part : demolitionParts) {
        if (part)
            DisableObjectsToImprovePerformance(*part);
    }
}

float DemolitionBuildingChunk::GetVisualDurability()
{
    currentVisualDurability = maxDurability * FixedShareOf(demolitionParts);
    return currentVisualDurability;
}

void DemolitionBuildingChunk::CheckIsDemolished()
{
    if (!isDemolished && GetVisualDurability() < LeastDurability)
        FreeAll();
}

void DemolitionBuildingChunk::ActivateRigidBody(DemolitionBuildingPart& part)
{
    part.ActivateRigidBody();
    DisableObjectsToImprovePerformance(part);
    if (Clock::RealTime() <= audioInterval)
        return;
    // A chunk thus makes at most about ten hit sounds a second, however many parts break out
    // together.
    audioInterval = Clock::RealTime() + SoundInterval;
    PlaySound(Random::Value() < HeavySoundChance ? "car_hit" : "default_hit", &Object());
}

void DemolitionBuildingChunk::DisableObjectsToImprovePerformance(DemolitionBuildingPart& part)
{
    if (part.isDisabledAnimation || !building)
        return;
    // FreeAll also passes parts that were loose before it, and each may be listed only once.
    if (std::ranges::find(listActivatedParts, Ref(&part)) == listActivatedParts.end())
        listActivatedParts.emplace_back(part);
    const int count = static_cast<int>(listActivatedParts.size());
    if (count <= building->numberActivedRigidBodies2)
        return;
    // With a limit of 30, the 31st loose part makes one of the 31 leave at random, which may be
    // the newcomer itself.
    const auto chosen = listActivatedParts.begin() + Random::Range(0, count);
    // Copied out first, because erasing makes the iterator invalid.
    const Ref<DemolitionBuildingPart> leaving = *chosen;
    listActivatedParts.erase(chosen);
    if (leaving)
        leaving->DisablePart();
}

void DemolitionBuildingChunk::OnUpdate()
{
    // This slow check also notices losses that came through neither Hit nor Free.
    if (isDemolished || (interval -= Clock::FrameTime()) > 0)
        return;
    interval = CheckInterval;
    CheckIsDemolished();
}

void DescribeDemolitionBuildingChunk(Engine::Types& types)
{
    types.Add<DemolitionBuildingChunk>("DemolitionBuildingChunk")
        .Base<Component>()
        .Field("OnBuildingChunkDemolishedEvent", &DemolitionBuildingChunk::OnBuildingChunkDemolishedEvent)
        .Operation("FreeAll", &DemolitionBuildingChunk::FreeAll);
}
