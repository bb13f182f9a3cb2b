/*
 * Opens the pages of the tester console by their type names, presses their buttons and looks at
 * the log, the labels or the services for the effect. No console is drawn: Open fills a page into
 * a bare document, and Find searches the elements by type and text. The services have to be
 * started first, since the buttons work on them.
 */
#include "Core/Serialization/ReflectionUtility.h"
#include "Core/Services/Interfaces/TesterGUI/ITesterGUIFoldout.h"
#include "PlatformRun.h"
#include "TesterGUI/Describe.h"
#include "TesterGUI/Widgets/ElementFactory.h"

using namespace Halvern;
using namespace Halvern::TesterGUI;

namespace {

class PlatformPages : public PlatformRun {
protected:
    // A page as the console shows it.
    Element& Open(const std::string& typeName)
    {
        // Destroys the page opened before, so its buttons should not be pressed any more after
        // another Open.
        page = Utility::ReflectionUtility::CreateInstance<ITesterGUIFoldout>(typeName);
        ElementFactory& factory = ElementFactory::ForPage(*page, document);
        page->FillContent(factory);
        return factory.Content();
    }
    template<class T = Element>
    static T* Find(Element& element, const std::string& text)
    {
        // Both type and text have to match. The element itself is tried first, then its children
        // in depth, and the first match wins; without one the result is null.
        if (auto* found = dynamic_cast<T*>(&element); found && element.text == text)
            return found;
        for (const auto& child : element.Children()) {
            if (T* found = Find<T>(*child, text))
                return found;
        }
        return nullptr;
    }
    // Uses the result unchecked, so a button with exactly this text has to be on the page.
    static void Press(Element& content, const std::string& button) { Find<Button>(content, button)->Click(); }

    Element document;
    std::unique_ptr<ITesterGUIFoldout> page;
};

} // namespace

TEST_F(PlatformPages, DoWhatTheirButtonsSay)
{
    Start(R"({"consent":{}})");
    Element& analytics = Open("Halvern.TesterGUI.QuixSDK.FirebaseFoldout");
    Press(analytics, "Test Event");
    // Compares the whole list, so an event logged during the start would fail this too.
    EXPECT_EQ(Core::GetService<TestAnalytics>()->events, std::vector<std::string>{"testEvent"});
    EXPECT_TRUE(Find<Label>(analytics, "Core::GetService<IFirebaseService>() True"));
    Press(analytics, "Fetch Remote Config");
    EXPECT_TRUE(world.HasLogged("No FirebaseRemoteConfig"));

    Element& social = Open("Halvern.Social.FacebookFoldout");
    Press(social, "Initialize");
    world.RunFrames(2);
    Press(social, "Login");
    Engine::StandInScreen::Current()->Answer(0);
    EXPECT_TRUE(world.HasLogged("FACEBOOK LOGGED IN? :: True whole result LoginResult"));
    Press(social, "Send test event");
    EXPECT_TRUE(world.HasLogged("Social network: logAppEvent Test event"));

    Press(Open("Halvern.TesterGUI.QuixSDK.QuixSDKAdsTesterGUI"), "Is Rewarded ready");
    EXPECT_TRUE(world.HasLogged("False"));

    EXPECT_TRUE(Find(Open("Halvern.Metadata.ApplicationMetadataFoldout"), "App identifier"));

    Press(Open("Halvern.Firebase.FirebaseCrashlyticsFoldout"), "Crash");
    EXPECT_TRUE(world.HasLogged("The program ends: This is a test crash, ignore."));
    DescribeTesterGUI(Engine::Types::Registry());
    // Searches for the button inside one foldout instead of the whole page, so a "Confirm"
    // elsewhere is not pressed by mistake.
    Press(*Find<Foldout>(Open("Halvern.TesterGUI.CleanupFoldout"), "CrashTest"), "Confirm");
    EXPECT_TRUE(world.HasLogged("The program ends: This is a test crash, ignore."));
}
