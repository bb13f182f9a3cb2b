/*
 * Checks how placeables are filed into a tree of categories and how much free room each type asks
 * for. The first test adds to the static list of roots, which holds two loaded categories by then.
 */
#include "Game/Front/Multiplayer/Building/PlaceableSO.h"

#include "GameWorld.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

TEST(PlaceableSO, IsFiledByItsPathUnlessThatIsBlank)
{
    GameWorld world;
    auto& roots = PlaceableSO::globalCategories();
    EXPECT_TRUE(world.HasLogged("2 global categories have been loaded"));
    PlaceableSO deep, shallow, blank;
    // deep comes first, so A is made merely as the parent of B, and shallow must then reuse it.
    // The blank path adds no root: two loaded ones and A make three.
    deep.category = "A/B";
    shallow.category = "A";
    blank.category = " \t";
    for (PlaceableSO* placeable : {&deep, &shallow, &blank})
        PlaceableSO::Create(*placeable);

    ASSERT_EQ(roots.size(), 3u);
    PlaceableSO::Category& a = roots.back();
    EXPECT_EQ(a.name, "A");
    EXPECT_THAT(a.placeableSOs, ElementsAre(Ref(&shallow)));
    ASSERT_TRUE(PlaceableSO::GetCategory(a.subcategories, "B"));
    EXPECT_THAT(a.subcategories.front().placeableSOs, ElementsAre(Ref(&deep)));
    EXPECT_FALSE(PlaceableSO::GetCategory(roots, "B"));
}

TEST(PlaceableSO, NeedsALittleLessRoomThanItsSizeButNeverNone)
{
    using enum PlaceableSO::Type;
    // An object needs 0.18 less than its size on each axis, but at least 0.02: 2 gives 1.82, while
    // 0.1 would turn negative. Floor and Wall take no notice of the size set below.
    for (const auto& [type, room] : {std::pair(Object, Vector3(1.82f, 0.82f, 0.02f)), {Floor, {3.66f, 0.02f, 3.66f}},
             {Wall, {3.66f, 3.66f, 0.02f}}}) {
        PlaceableSO placeable;
        placeable.type = type;
        placeable.size = {2, 1, 0.1f};
        EXPECT_LT((placeable.Scalar() - room).Length(), 0.001f);
    }
    EXPECT_THROW(PlaceableSO::GetSize(Object), std::out_of_range);
}
