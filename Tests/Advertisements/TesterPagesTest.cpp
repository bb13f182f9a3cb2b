/*
 * Opens the tester page for advertisements in two consoles, presses the same button in both and
 * closes one before the answers come. The other must still receive its answer, and the closed one
 * must not be touched any more.
 */
#include "AdUnitRun.h"

#include "Core/Serialization/ReflectionUtility.h"
#include "Core/Services/Interfaces/TesterGUI/ITesterGUIFoldout.h"
#include "TesterGUI/Widgets/ElementFactory.h"

namespace Halvern::Advertisements {
namespace {

using namespace TesterGUI;

class AdvertisementPages : public AdUnitRun {
protected:
    // What the page shows in a console of its own, which closes with the document.
    Element& Fill(Element& document) const
    {
        ElementFactory& factory = ElementFactory::ForPage(*page, document);
        page->FillContent(factory);
        return factory.Content();
    }
    template<class T>
    static T* Find(Element& element, const std::string& text)
    {
        if (auto* found = dynamic_cast<T*>(&element); found && element.text.starts_with(text))
            return found;
        for (const auto& child : element.Children()) {
            if (T* found = Find<T>(*child, text))
                return found;
        }
        return nullptr;
    }

    std::unique_ptr<ITesterGUIFoldout> page = Utility::ReflectionUtility::CreateInstance<ITesterGUIFoldout>(
        "Halvern.Advertisements.TesterGUI.AdvertisementsFoldout");
};

TEST_F(AdvertisementPages, AnswerUnlessTheyAreClosed)
{
    Element document;
    Element& open = Fill(document);
    auto closing = std::make_unique<Element>();
    // Both buttons are pressed while both documents live, so an answer is still due for the one
    // that is destroyed next.
    for (Element* page : {&open, &Fill(*closing)})
        Find<Button>(*Find<Foldout>(*page, "Rewarded"), "Prepare()")->Click();
    closing.reset();
    for (int i = 0; i < 100; i++) {
        world.RunFrames(5);
        // The document belongs to no screen, so its schedules are run by hand between frames.
        open.RunSchedules(Engine::Clock::RealTime());
    }
    EXPECT_TRUE(Find<Label>(open, "← PrepareResult Callback for Rewarded Ready : True"));
    EXPECT_TRUE(Find<Foldout>(open, "Rewarded Ready"));
    EXPECT_FALSE(world.HasLogged("isReady returning false")); // Ten times a second.
}

} // namespace
} // namespace Halvern::Advertisements
