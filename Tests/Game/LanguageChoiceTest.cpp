/*
 * Checks that pressing a language button retranslates a label already on screen, and that the
 * saved choice is found again after the services are shut down and started anew.
 */
#include "Core/Services/Core.h"
#include "Core/Services/Interfaces/IDataService.h"
#include "Engine/Canvas/Canvas.h"
#include "GameWorld.h"
#include "UI/Controls/Button.h"
#include "UI/Controls/Label.h"

#include <gtest/gtest.h>

TEST(LanguageChoice, AButtonSetsItAndItOutlivesARestartOfTheFramework)
{
    GameWorld world;
    world.StartServices();
    auto& canvas = SceneObject::Create("Canvas").AddComponent<Engine::Canvas>();
    auto& label = SceneObject::Create("Label", &canvas.Object()).AddComponent<Halvern::UI::Label>();
    label.SetText("common.yes");
    SceneObject& list = world.Spawn("Samples/LanguageList");
    list.Find("Polish")->GetComponent<Halvern::UI::Button>()->Press();
    EXPECT_EQ(label.Text(), "Tak");

    Core::Data()->SaveAll({}, Halvern::Data::SaveUrgency::Immediate); // As a pause or the end of the program does.
    // The new start is the callback of the shutdown, so the two cannot overlap; the frames below
    // let it finish.
    Core::Deinitialize([] { Core::Initialize(); });
    world.RunFrames(30);
    ASSERT_TRUE(Core::IsInitialized());
    EXPECT_EQ(Core::Localization()->ActiveLanguage()->Name(), "Polish");
    // Label and button are older than the restart and must still work with the new services.
    list.Find("German")->GetComponent<Halvern::UI::Button>()->Press();
    EXPECT_EQ(label.Text(), "Ja");
}
