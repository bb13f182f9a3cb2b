/*
 * Opens the tester console's pages by type name and reads them as plain text. Open builds a page
 * into a fresh element tree, Press and Find work on that tree by visible text, and Shown turns it
 * into lines to compare. Remote values reach a page in a later frame, so those tests run frames
 * between pressing a button and reading the result. The event history is tested alone, on an
 * element of its own.
 */
#include "RemoteRun.h"

#include "Core/Serialization/ReflectionUtility.h"
#include "RemoteConfig/BusinessRules/EventHistory.h"
#include "RemoteConfig/Diff/TesterModeController.h"
#include "TesterGUI/Widgets/ElementFactory.h"

using namespace Halvern;
using TesterGUI::Element;

namespace {

// Shows one page as the console does.
struct TesterPagesTest : RemoteRun {
    // Replaces the page and its elements, so pointers from Find are no longer valid afterwards.
    // ASSERT_TRUE leaves only this method: with a type name that cannot be created, the calling
    // test goes on.
    void Open(const char* typeName)
    {
        page = Utility::ReflectionUtility::CreateInstance<TesterGUI::ITesterGUIFoldout>(typeName);
        ASSERT_TRUE(page);
        content = std::make_unique<Element>();
        page->FillContent(TesterGUI::ElementFactory::For(*content));
    }
    // All texts that can be seen or unfolded, one a line.
    std::string Shown() const { return Shown(*content); }
    // Goes depth first, with an element's own text before its children's. A hidden child drops out
    // together with everything below it.
    static std::string Shown(const Element& element)
    {
        std::string lines = element.text.empty() ? "" : element.text + "\n";
        for (const auto& child : element.Children()) {
            if (child->isVisible)
                lines += Shown(*child);
        }
        return lines;
    }
    // The text has to match a button's label exactly, and the button has to be on the page, since
    // the result is used unchecked.
    void Press(const std::string& text) { Find<TesterGUI::Button>(*content, text)->Click(); }
    // Returns the first element, depth first, that has both the type and the exact text, or null.
    // Hidden elements are found too. The tree keeps ownership.
    template<class T>
    static T* Find(Element& element, const std::string& text)
    {
        if (auto* found = dynamic_cast<T*>(&element); found && found->text == text)
            return found;
        for (const auto& child : element.Children()) {
            if (T* found = Find<T>(*child, text))
                return found;
        }
        return nullptr;
    }

    std::unique_ptr<TesterGUI::ITesterGUIFoldout> page;
    std::unique_ptr<Element> content;
};

} // namespace

TEST_F(TesterPagesTest, ShowRemoteValuesAndTheirOverrides)
{
    TestFolders::Write(folders.content / "Core/RemoteValues.json", R"({"a":"1","b":"2","c":"3"})");
    Start(
        R"("core_firebaseRemoteConfig":{"overrideValues":[{"key":"a","value":"x"},{"key":"b","value":"y","enabled":false}]})");
    constexpr const char* name = "Halvern.Firebase.FirebaseRemoteConfigFoldout";
    Open(name);
    // Two overrides are configured but only one is enabled, hence "Use 1 overrides".
    EXPECT_EQ(Shown(),
        "Remote Values\nNo values received (Please fetch).\nFetch Remote Config\nUse 1 overrides\n"
        "Use the toggle to enable overrides for this install.\n");
    // The page changes at once to an empty list, and the three values follow in the frames after
    // it.
    Press("Fetch Remote Config");
    EXPECT_TRUE(Shown().starts_with("Remote Values (0)\nFetch"));
    world.RunFrames(2);
    // Both a and b are marked, although the override for b is disabled: the mark only says that
    // one exists.
    EXPECT_TRUE(Shown().starts_with("Remote Values (3)\na\n1 [Override Available]\nb\n2 [Override Available]\nc\n3\n"))
        << Shown();

    Find<TesterGUI::Toggle>(*content, "Use 1 overrides")->SetValue(true);
    EXPECT_NE(Shown().find("Restart App to apply changes"), std::string::npos);
    // Opened anew, the page reflects the switch: a shows its override x, while b keeps the fetched
    // 2 because its override is disabled.
    Open(name);
    Press("Fetch Remote Config");
    world.RunFrames(2);
    EXPECT_EQ(Shown(),
        "Remote Values (3)\na\nx [Override]\nb\n2 [Override Available]\nc\n3\nFetch Remote Config\n"
        "Use 1 overrides\nUsed value overrides:\na: x\n");

    TestFolders::Write(folders.content / "Core/RemoteValues.json", "broken");
    Press("Fetch Remote Config");
    world.RunFrames(2);
    // On this page a failed fetch empties the list as well as adding the message at the end.
    EXPECT_TRUE(Shown().starts_with("Remote Values (0)\n"));
    EXPECT_TRUE(Shown().ends_with("Fetch failed.\n"));
    // The page object lives on while its elements are destroyed with a fetch still open, so its
    // callback has to cope with that.
    Press("Fetch Remote Config");
    content.reset(); // The answer finds the console closed.
    world.RunFrames(2);
    world.TakeProblems();
}

TEST_F(TesterPagesTest, DriveTheConfigurationService)
{
    // Without this setting the download would wait for consent instead of starting with the
    // button.
    Start(R"("ConfigServiceConfigNode":{"waitForConsentBeforeDiffDownload":false})");
    Open("Halvern.WebConfigurator.RemoteConfigTesterGui");
    EXPECT_EQ(
        Shown(), "Tester Mode Status: Off\nToggle Tester Mode\nDownload remote config\nDownload status: : Unknown\n");
    Press("Toggle Tester Mode");
    EXPECT_TRUE(Shown().starts_with("Tester Mode Status: On\n"));
    EXPECT_TRUE(WebConfigurator::TesterModeController::IsTesterModeEnabled());
    Press("Download remote config");
    // No frame runs after the press: without a service address the download fails within the click
    // itself.
    EXPECT_NE(Shown().find("Download status: : Failure ("), std::string::npos);
    EXPECT_TRUE(world.HasLogged("Remote Config Service url is not set up"));
}

TEST_F(TesterPagesTest, SendMadeUpEvents)
{
    Start();
    Consents().Answer(ConsentStatus::Granted);
    // Throws away what the start and the consent have logged, so that the comparison below sees
    // the test event alone.
    TakeAnalytics();
    Open("Halvern.Firebase.FirebaseSDKFoldout");
    Press("Test Event");
    EXPECT_EQ(TakeAnalytics(), "event: testEvent {keyA=1, keyB=val2, keyC=15}\n");

    Open("Halvern.BusinessLogic.TesterGUIFoldouts.BusinessLogicFoldout");
    EXPECT_TRUE(Shown().starts_with("Ad Impression Tracking Event Log\nNothing logged yet.\n"));
    Press("Track Ad Impression");
    Press("Track Dummy Ad Fail");
    EXPECT_TRUE(Shown().starts_with("Ad Impression Tracking Event Log (")) << Shown();
    // The revenue is 0.1 held as a float and printed with the digits of a double, which gives
    // 0.10000000149011612.
    EXPECT_NE(
        Shown().find("ad impression :TesterGUI revenue 0.10000000149011612 (Custom/TesterGUI) "), std::string::npos);
    EXPECT_NE(Shown().find("ad_fail: dummy_ad - dummy_placement"), std::string::npos);
    EXPECT_NE(Shown().find("Additional Data"), std::string::npos);
}

TEST_F(TesterPagesTest, KeepTheLatestTwentyEvents)
{
    BusinessLogic::EventHistory history("SomeTracker");
    Element page;
    // Attached while still empty, so the page has to follow each event as it is added.
    history.AddTo(TesterGUI::ElementFactory::For(page));
    for (int i = 0; i < 25; i++)
        history.AddToHistory(Format("event {0}", i));
    const std::string shown = Shown(page);
    // Events 0 to 24 make 25, and the last 20 stay: 5 to 24. The title counts all 25, and the line
    // below it accounts for the five dropped, 0 to 4. The name is split into words for the title.
    EXPECT_TRUE(shown.starts_with("Some Tracker Event Log (25)\n(5 earlier entries removed)\n")) << shown;
    EXPECT_EQ(shown.find("event 4\n"), std::string::npos);
    EXPECT_NE(shown.find("event 5\n"), std::string::npos);
    EXPECT_TRUE(shown.ends_with("event 24\n"));
}
