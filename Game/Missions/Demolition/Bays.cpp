/*
 * Splits a building into slices that can fall on their own. Foundations are sorted by their angle
 * round the origin and shared out, then a search spreads from all of them at once through the
 * neighbours. The first slice to reach a part keeps it, and links to other slices or other
 * buildings are removed on the way. The count must be at least 1, and each foundation needs its
 * chunk.
 */
#include "Game/Missions/Demolition/Bays.h"

#include "Game/Missions/Demolition/DemolitionBuilding.h"
#include "Game/Missions/Demolition/DemolitionBuildingChunk.h"
#include "Game/Missions/Demolition/DemolitionBuildingPart.h"

#include <algorithm>
#include <cmath>
#include <unordered_map>

std::vector<std::vector<Ref<DemolitionBuildingPart>>> CutIntoBays(
    const SceneObject& building, std::vector<Ref<DemolitionBuildingPart>> foundations, int count)
{
    using Part = Ref<DemolitionBuildingPart>;
    std::erase_if(foundations, [](const Part& part) { return !part; });
    std::ranges::stable_sort(foundations, {}, [&](const Part& part) {
        const Vector3 place = building.ToLocal(part->Object().Position());
        return std::atan2(place.x, place.z);
    });
    std::vector<std::vector<Part>> feet(static_cast<std::size_t>(count));
    std::unordered_map<const DemolitionBuildingPart*, std::size_t> bayOf;
    for (std::size_t i = 0; i < foundations.size(); i++) {
        // Shares out evenly in whole numbers: 10 foundations in 4 bays give 3, 2, 3 and 2.
        const std::size_t bay = i * feet.size() / foundations.size();
        bayOf[foundations[i].Get()] = bay;
        feet[bay].push_back(foundations[i]);
    }

    std::vector<Part> reached = std::move(foundations);
    // The list grows during the loop, so it is walked by index. Parts are taken in the order in
    // which they were reached, which makes the fewest links win.
    for (std::size_t i = 0; i < reached.size(); i++) {
        DemolitionBuildingPart& part = *reached[i];
        const std::size_t bay = bayOf[&part];
        std::erase_if(part.neighboringParts, [&](const Part& neighbor) {
            if (!neighbor->demolitionChunk || neighbor->demolitionChunk->building != part.demolitionChunk->building)
                return true;
            const auto [entry, isNew] = bayOf.try_emplace(neighbor.Get(), bay);
            if (isNew)
                reached.push_back(neighbor);
            // A neighbour claimed earlier keeps its bay. The link is cut from this side here, and
            // from the other side when that part has its turn.
            return entry->second != bay;
        });
    }
    return feet;
}
