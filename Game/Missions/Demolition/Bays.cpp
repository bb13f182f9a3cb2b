#include "Game/Missions/Demolition/Bays.h"

#include "Game/Missions/Demolition/DemolitionBuilding.h"
#include "Game/Missions/Demolition/DemolitionBuildingChunk.h"
#include "Game/Missions/Demolition/DemolitionBuildingPart.h"

#include <algorithm>
#include <cmath>
#include <unordered_map>

void CutIntoBays(const SceneObject& building, std::vector<Ref<DemolitionBuildingPart>> foundations, int count)
{
    using Part = Ref<DemolitionBuildingPart>;
    std::erase_if(foundations, [](const Part& part) { return !part; });
    std::ranges::stable_sort(foundations, {}, [&](const Part& part) {
        const Vector3 place = building.ToLocal(part->Object().Position());
        return std::atan2(place.x, place.z);
    });
    std::unordered_map<const DemolitionBuildingPart*, std::size_t> bayOf;
    for (std::size_t i = 0; i < foundations.size(); i++)
        bayOf[foundations[i].Get()] = i * static_cast<std::size_t>(count) / foundations.size();

    std::vector<Part> reached = std::move(foundations);
    for (std::size_t i = 0; i < reached.size(); i++) {
        DemolitionBuildingPart& part = *reached[i];
        const std::size_t bay = bayOf[&part];
        std::erase_if(part.neighboringParts, [&](const Part& neighbor) {
            if (!neighbor->demolitionChunk || neighbor->demolitionChunk->building != part.demolitionChunk->building)
                return true;
            const auto [entry, isNew] = bayOf.try_emplace(neighbor.Get(), bay);
            if (isNew)
                reached.push_back(neighbor);
            return entry->second != bay;
        });
    }
}
