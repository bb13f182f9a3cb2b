/*
 * Builds small walls for demolition tests from a drawing in text and draws them again as they
 * stand later. The constructor creates the building switched off and adds a block for each letter,
 * so a test can still change fields before it calls Wake. Row 0 is the lowest, though the drawing
 * starts at the top; Row and Standing both turn the order round.
 */
#pragma once

#include "Engine/Navigation/NavigationObstacle.h"
#include "Engine/Physics/Colliders/BoxCollider.h"
#include "Game/Missions/Demolition/DemolitionBuilding.h"
#include "Game/Missions/Demolition/DemolitionBuildingChunk.h"
#include "Game/Missions/Demolition/DemolitionBuildingPart.h"

#include <map>
#include <string>
#include <vector>

// A wall of metre cubes, drawn row by row from the top. Each letter is a chunk; a dot is a gap. It sleeps until Wake.
struct BlockFrame {
    // The parameter is moved into the member of the same name. The body reads the drawing only
    // through Height and Row, which see the member, not the emptied parameter.
    explicit BlockFrame(std::vector<std::string> rows, float durability = 10, const std::string& name = "Frame")
        : rows(std::move(rows))
    {
        SceneObject& root = SceneObject::Create(name);
        root.SetActive(false);
        root.AddComponent<Engine::NavigationObstacle>();
        building = root.AddComponent<DemolitionBuilding>();
        building->totalBuildingDurability = durability;
        for (int y = 0; y < Height(); y++) {
            for (int x = 0; x < static_cast<int>(Row(y).size()); x++) {
                if (Row(y)[x] != '.')
                    AddBlock(x, y);
            }
        }
    }

    DemolitionBuilding& Wake()
    {
        building->Object().SetActive(true);
        return *building;
    }
    // Works only for a block that still exists: a gap throws from the map, and a destroyed part
    // leaves a reference that must not be followed.
    DemolitionBuildingPart& At(int x, int y) { return *parts.at({x, y}); }
    // Drawn in the same way.
    std::vector<std::string> Standing() const
    {
        std::vector<std::string> standing = rows;
        for (const auto& [place, part] : parts) {
            // A part that was destroyed and one that has come loose both count as a gap.
            if (!part || !part->IsFixed())
                standing[Height() - 1 - place.second][place.first] = '.';
        }
        return standing;
    }

    std::vector<std::string> rows;
    Ref<DemolitionBuilding> building;
    std::map<std::pair<int, int>, Ref<DemolitionBuildingPart>> parts;

private:
    int Height() const { return static_cast<int>(rows.size()); }
    const std::string& Row(int y) const { return rows[Height() - 1 - y]; }
    void AddBlock(int x, int y)
    {
        const std::string name(1, Row(y)[x]);
        // Blocks with the same letter share one chunk, made when the letter first appears.
        SceneObject* chunk = building->Object().Find(name);
        if (!chunk)
            chunk = &SceneObject::Create(name, &building->Object()).AddComponent<DemolitionBuildingChunk>().Object();
        SceneObject& block = SceneObject::Create("Block", chunk);
        block.SetLocalPosition({static_cast<float>(x), static_cast<float>(y) + 0.5f, 0});
        // Small enough that blocks which meet at an edge are no neighbours.
        block.AddComponent<BoxCollider>().SetSize(Vector3::One() * 0.9f);
        parts[{x, y}] = block.AddComponent<DemolitionBuildingPart>();
    }
};
