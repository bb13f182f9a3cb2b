/*
 * Clicks through the building menu and compares the header and the listed labels after each step.
 * The menu has to be opened with X first, and its parts are then found by their path below its
 * content. A choice is checked both in the building system and in the label that names it.
 */
#include "Game/Front/Multiplayer/Building/BSystemUI.h"

#include "BuildingWorld.h"
#include "Engine/Canvas/Layout/LayoutRect.h"
#include "Game/Front/Multiplayer/Building/UICategory.h"
#include "Game/Front/Screens/Kit/UIButton.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

namespace {

const SceneObject& InMenu(std::string_view path)
{
    return *Ref(BSystemUI::Instance->_content->Find(path));
}

// The header, then the options.
std::vector<std::string> Listed()
{
    const UICategory& list = *BSystemUI::Instance->_uICategory;
    std::vector<std::string> texts{list.headerText->text};
    for (const Ref<SceneObject>& content : {list._content, list._itemContent}) {
        for (const Engine::Label* label : content->GetComponentsInChildren<Engine::Label>())
            texts.push_back(label->text);
    }
    return texts;
}

} // namespace

TEST(BSystemUI, ClicksWalkTheCategoriesAndChooseAThing)
{
    BuildingWorld world;
    world.Press(Key::X);
    EXPECT_THAT(Listed(), ElementsAre("Choose Category", "Garden", "House"));
    world.Click(InMenu("List/Options/Rows/Categories/House"));
    world.Click(InMenu("List/Options/Rows/Categories/Walls"));
    EXPECT_THAT(Listed(), ElementsAre("Walls <color=#27ae60>(Category)</color>", "Plain Wall", "Window Wall"));

    world.Click(InMenu("List/Options/Rows/Items/Window Wall"));
    EXPECT_EQ(BSystem::currentPlaceableSO(), PlaceableSO::GetPlaceableSO("Window Wall"));
    EXPECT_EQ(BSystemUI::Instance->_currentPlaceableSOUniqueNameText->text, "Window Wall");

    // Return climbs one level at a time, from Walls to House and then to the top, and the choice
    // made before is kept until Clear.
    world.Click(InMenu("List/TitleBar/Return"));
    EXPECT_THAT(Listed(), ElementsAre("House <color=#27ae60>(Category)</color>", "Walls", "Floors"));
    world.Click(InMenu("List/TitleBar/Return"));
    EXPECT_THAT(Listed(), ElementsAre("Choose Category", "Garden", "House"));

    world.Click(InMenu("List/Clear"));
    EXPECT_FALSE(BSystem::currentPlaceableSO());
    EXPECT_EQ(BSystemUI::Instance->_currentPlaceableSOUniqueNameText->text, "");
}

TEST(BSystemUI, ResetBringsTheListHome)
{
    BuildingWorld world;
    world.Press(Key::X);
    auto& rect = *BSystemUI::Instance->_uICategory->Object().GetComponent<LayoutRect>();
    // Taken before the list is moved, as the place that Reset has to restore.
    const Vector2 home = rect.AnchoredPosition();
    rect.SetAnchoredPosition({300, 200});
    world.Click(InMenu("Reset"));
    EXPECT_EQ(rect.AnchoredPosition(), home);
}
