/*
 * Checks a list of categories and items that marks the chosen category with a colour and reports
 * choices through two events. The test wires the list by hand and records both events in one
 * sequence, so their order is checked as well.
 */
#include "Game/Front/Multiplayer/Building/UICategory.h"

#include "Engine/Canvas/Picture.h"
#include "Game/Front/Multiplayer/Building/PlaceableSO.h"
#include "GameWorld.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

TEST(UICategory, HighlightsACategoryAndTakesAnyOtherNameForAnItem)
{
    GameWorld world;
    auto& list = SceneObject::Create("List").AddComponent<UICategory>();
    list.optionTemplate = Resources::Load<SceneObject>("Multiplayer/Building/Option");
    list.itemTemplate = Resources::Load<SceneObject>("Multiplayer/Building/Item");
    // Categories and items share one parent, so a single ChildCount covers both.
    list._content = list._itemContent = list.Object();
    list._selectedColor = {0, 1, 0, 1};
    std::vector<std::string> heard;
    list.Listen(list.onOptionSelect, [&](const std::string& name) { heard.push_back("option " + name); });
    list.Listen(list.onItemSelect, [&](PlaceableSO* item) { heard.push_back(item ? item->uniqueName : "none"); });
    const auto isHighlighted = [&list](const char* name) {
        return list.Object().Find(name)->GetComponent<Picture>()->color == list._selectedColor;
    };
    // The second House must add no entry: House, Garden and Bench make three.
    for (const char* name : {"House", "Garden", "House"})
        list.AddOption(name);
    list.AddOption("Bench", PlaceableSO::GetPlaceableSO("Bench"));
    EXPECT_EQ(list.Object().ChildCount(), 3);

    // Planter has no entry but is still found as a placeable. Moat is neither, so the item event
    // carries null, recorded as "none". Neither these two nor Bench take the highlight from
    // Garden.
    for (const char* name : {"House", "Garden", "Bench", "Planter", "Moat"})
        list.SelectOption(name);
    EXPECT_TRUE(isHighlighted("Garden"));
    EXPECT_FALSE(isHighlighted("House") || isHighlighted("Bench"));
    list.SelectOption("");
    EXPECT_FALSE(isHighlighted("Garden"));
    EXPECT_THAT(heard, ElementsAre("option House", "option Garden", "Bench", "Planter", "none"));

    list.ClearOptions();
    // The children are counted after a frame, so they need not be gone as soon as ClearOptions
    // returns.
    world.RunFrames(1);
    EXPECT_EQ(list.Object().ChildCount(), 0);
}
