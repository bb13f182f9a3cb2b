/*
 * Checks the static list of property areas, the search in it for the player's own area, and the
 * overlap test of a single area. The list follows the order of siblings, whatever the order in
 * which the areas were activated.
 */
#include "Game/Front/Multiplayer/Building/PropertyArea.h"

#include "GameWorld.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

TEST(PropertyArea, IsListedInTheOrderOfSiblingsAndKeepsItsFirstIndex)
{
    GameWorld world;
    SceneObject& land = SceneObject::Create("Land");
    std::vector<Ref<PropertyArea>> areas;
    for (int i = 0; i < 3; i++) {
        SceneObject& plot = world.Spawn("Multiplayer/Building/Property");
        // Switched off here so that the loop below can activate the areas in an order that differs
        // from that of the siblings.
        plot.SetActive(false);
        plot.SetParent(&land);
        areas.emplace_back(plot.GetComponent<PropertyArea>());
    }
    for (const int sibling : {2, 0, 1}) {
        land.Child(sibling).SetActive(true);
        world.RunFrames(1);
    }
    EXPECT_EQ(PropertyArea::properties(), areas);
    // index is the place at the time of joining and is not renewed: area 2 joins first and gets 0,
    // area 0 goes before it and gets 0 too, area 1 lands between them and gets 1.
    EXPECT_THAT((std::vector{areas[2]->index, areas[0]->index, areas[1]->index}), ElementsAre(0, 0, 1));

    EXPECT_EQ(PropertyArea::myIndex(), -1);
    areas[2]->isMine = true;
    EXPECT_EQ(PropertyArea::myIndex(), 2);
    // myIndex counts in the present list, so area 2 moves from 2 to 1 when the middle one goes.
    DestroyNow(&land.Child(1));
    EXPECT_THAT(PropertyArea::properties(), ElementsAre(areas[0], areas[2]));
    EXPECT_EQ(PropertyArea::myIndex(), 1);
}

TEST(PropertyArea, ContainsWhatTouchesIt)
{
    GameWorld world;
    const auto& area = *world.Spawn("Multiplayer/Building/Property", {10, 0, 0}).GetComponent<PropertyArea>();
    EXPECT_TRUE(area.Contains({{10, 1, 0}, Vector3::One()}));
    // Touching is enough: 8.5 from the area's middle the box still counts, at 8.6 it does not.
    EXPECT_TRUE(area.Contains({{18.5f, 1, 0}, Vector3::One()}));
    for (const Vector3 outside : {Vector3(18.6f, 1, 0), Vector3(10, -1.1f, 0), Vector3(10, 1, -8.6f)})
        EXPECT_FALSE(area.Contains({outside, Vector3::One()}));
}
