/*
 * Creates the tester page by its type name, clicks its buttons against the packaged ads and checks
 * that the page adds a line for each of three ad events.
 */
#include "CrossPromoRun.h"

#include "Core/Serialization/ReflectionUtility.h"
#include "TesterGUI/Widgets/ElementFactory.h"

using namespace Halvern::TesterGUI;

using CrossPromoTesterPage = CrossPromoRun;

TEST_F(CrossPromoTesterPage, TellsOfEachAdThatItHasShown)
{
    serverAddress = "packaged:CrossPromo";
    Start("", R"("queryForMoreGames":true,)");
    const auto page = Halvern::Utility::ReflectionUtility::CreateInstance<ITesterGUIFoldout>(
        "Halvern.CrossPromo.CrossPromoTesterGUIFoldout");
    Element document;
    ElementFactory& factory = ElementFactory::ForPage(*page, document);
    page->FillContent(factory);
    const auto find = [&](const std::string& text) -> Element* {
        // Searches anew on each call, because the page adds its lines to the same content while it
        // runs. A null result means that no child has exactly this text.
        for (const auto& child : factory.Content().Children()) {
            if (child->text == text)
                return child.get();
        }
        return nullptr;
    };
    for (const char* button : {"Show Banner", "Show More Games", "Hide Banner"}) {
        dynamic_cast<Button&>(*find(button)).Click();
        world.RunFrames(3);
    }
    for (const char* event : {"Banner Shown", "More Games Shown", "Banner Hidden"})
        EXPECT_TRUE(find(std::string("[CrossPromoTesterGUI] ") + event)) << event;
}
