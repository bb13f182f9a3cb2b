/*
 * Tests the console service as a whole: which pages it lists and when it fills them, how it opens,
 * closes and holds back the game's input, what remains when a page, a layout or the start fails,
 * and which strokes through the screen's corners open it. Further tests cover the remote flag and
 * the stored preferences. The service makes its pages from the type registry, so DescribePages has
 * to run before a ConsoleWorld is made, and the page types report back through static members.
 * Strokes are played frame by frame through the simulated mouse or touch input.
 */
#include "ConsoleWorld.h"
#include "Core/Services/Interfaces/IFirebaseRemoteConfigService.h"
#include "Core/Services/ServiceMarks.h"
#include "Engine/StandIns/StandInScreen.h"
#include "TesterGUI/Widgets/PrefsToggle.h"

#include <algorithm>
#include <vector>

using namespace Halvern::TesterGUI;
using Engine::Input;
namespace Firebase = Halvern::Firebase;

namespace {

// The test has no hold of the instance that the service makes, so the counts are static.
// DescribePages sets them back to zero.
struct TestPage : ITesterGUIFoldout {
    std::string Name() const override { return "A page of another module"; }
    void FillContent(IElementFactory& factory) override
    {
        fills++;
        // Runs when the content is taken down, as when the console is hidden.
        factory.SetDestroyed([] { ends++; });
        factory.AddButton("Ring", [] { rings++; });
    }
    static inline int fills = 0;
    static inline int ends = 0;
    static inline int rings = 0;
};

// Throws an int, which a handler for std::exception does not catch; the service needs a handler
// for everything to get past this page.
struct BrokenPage : ITesterGUIFoldout {
    BrokenPage() { throw 404; } // Whatever its type.
    std::string Name() const override { return "Broken"; }
    void FillContent(IElementFactory&) override { }
};

// Can be made and listed, but fails once it is unfolded. The text of the error then has to appear
// in the console.
struct ThrowingPage : ITesterGUIFoldout {
    std::string Name() const override { return "Throwing"; }
    void FillContent(IElementFactory&) override { throw std::runtime_error("no content"); }
};

// Hears of the end of the services; A throws.
template<char Title>
struct EndingPage : ITesterGUIFoldout, IStartOnTesterGUIServiceInitialize {
    // The braces make a string of one character out of Title.
    std::string Name() const override { return {Title}; }
    void FillContent(IElementFactory&) override { }
    void OnInitialize() override { }
    void OnDeinitialize() override
    {
        // Throws before the flag below is set, so isEnded tells whether the method ran to its end.
        if (Title == 'A' && isBroken)
            throw std::runtime_error("no end");
        isEnded = true;
    }
    // Each Title has its own copy of these two flags, so breaking A does not touch B.
    static inline bool isBroken = false;
    static inline bool isEnded = false;
};

// Registers the pages under names with the prefix "Tests."; the configurations name them without
// it. The broken and the ending pages are hidden by default, so a test that needs one enables it
// in its configuration.
void DescribePages()
{
    Engine::Types& types = Engine::Types::Registry();
    types.Add<ITesterGUIFoldout>("Halvern.TesterGUI.ITesterGUIFoldout").Interface();
    types.Add<TestPage>("Tests.TestPage").Base<ITesterGUIFoldout>();
    types.Add<ThrowingPage>("Tests.ThrowingPage").Base<ITesterGUIFoldout>();
    types.Add<BrokenPage>("Tests.BrokenPage").Base<ITesterGUIFoldout>().With(DefaultVisibilityAttribute(false));
    types.Add<EndingPage<'A'>>("Tests.EndingPageA").Base<ITesterGUIFoldout>().With(DefaultVisibilityAttribute(false));
    types.Add<EndingPage<'B'>>("Tests.EndingPageB").Base<ITesterGUIFoldout>().With(DefaultVisibilityAttribute(false));
    // Static counts outlive a test and would otherwise carry over into the next one.
    TestPage::fills = TestPage::ends = TestPage::rings = 0;
}

// Passes these corners without letting go, by the mouse or by a finger.
void Stroke(ConsoleWorld& world, const std::vector<Engine::Vector2>& corners, bool isFinger = false)
{
    using Engine::TouchPhase;
    const Engine::ScreenInfo& screen = Engine::Display::Screen();
    // Takes places as parts of the screen from 0 to 1: on a screen of 1000 by 500, {0.05, 0.95}
    // becomes the pixel {50, 475}.
    const auto to = [&](Engine::Vector2 part, TouchPhase phase = TouchPhase::Moved) {
        const Engine::Vector2 place =
            part * Engine::Vector2(static_cast<float>(screen.width), static_cast<float>(screen.height));
        isFinger ? Input::SetTouch(1, phase, place) : Input::MoveMouse(place);
    };
    constexpr Engine::Vector2 middle{0.5f, 0.5f};
    to(middle, TouchPhase::Began);
    // A finger is down from its Began phase on, whereas the mouse needs its button held to draw a
    // stroke.
    if (!isFinger)
        Input::Press(Engine::MouseButton::Left);
    world.RunFrames(2);
    for (const Engine::Vector2 corner : corners) {
        to(corner);
        world.RunFrames(1);
        // Goes back to the middle after each corner, so that the way to the next one does not lead
        // through a third.
        to(middle);
        world.RunFrames(1);
    }
    Input::ReleaseAll();
    world.RunFrames(3);
}

// Heights grow upwards, so 0.95 is near the top. The corners are entered by a twentieth of the
// screen and not at its very edge.
constexpr Engine::Vector2 TopLeft{0.05f, 0.95f};
constexpr Engine::Vector2 TopRight{0.95f, 0.95f};
constexpr Engine::Vector2 BottomLeft{0.05f, 0.05f};
constexpr Engine::Vector2 BottomRight{0.95f, 0.05f};

} // namespace

TEST(TesterGUIService, PagesOfAllModulesAreFilledWhenTheyAreUnfolded)
{
    DescribePages();
    ConsoleWorld world;
    world.Open();
    ASSERT_TRUE(world.Service().IsVisible());

    const auto& pages = world.Service().ToolFoldouts();
    EXPECT_TRUE(std::ranges::is_sorted(pages, {}, [](const auto& page) { return page->Name(); }));
    EXPECT_EQ(world.Find<Foldout>("Broken"), nullptr);
    // Opening the console lists the page but does not fill it; that waits for the click.
    EXPECT_EQ(TestPage::fills, 0);
    world.ClickOn(world.Get<Foldout>("A page of another module"));
    EXPECT_EQ(TestPage::fills, 1);
    world.ClickOn(world.Get<Button>("Ring"));
    EXPECT_EQ(TestPage::rings, 1);
    world.OpenPage("Throwing");
    EXPECT_NE(world.Find("no content"), nullptr);

    // The next opening begins anew, with the page that was unfolded last.
    world.OpenPage("Time");
    // "Time" was unfolded last, so folding and unfolding this page makes it the latest again.
    // Doing so does not refill it: the count reaches two just after the next opening.
    world.Get<Foldout>("A page of another module").SetValue(false);
    world.Get<Foldout>("A page of another module").SetValue(true);
    world.Service().Hide();
    EXPECT_EQ(TestPage::ends, 1);
    world.RunFrames(2);
    world.Open();
    EXPECT_EQ(TestPage::fills, 2);
}

TEST(TesterGUIService, PageThatCannotBeMadeIsLeftOut)
{
    DescribePages();
    ConsoleWorld world(R"({"enabledStatusConfiguration":{"foldoutStatus":[
        {"foldoutName":"BrokenPage","enabled":true},{"foldoutName":"TimeFoldout","enabled":false}]}})");
    // The page is enabled by name here, so its failure has to be reported, while the other pages
    // are still listed.
    world.ExpectProblem("Error while  creating foldout of type Tests.BrokenPage: An exception");
    world.Open();
    EXPECT_EQ(world.Find<Foldout>("Time"), nullptr);
    EXPECT_NE(world.Find<Foldout>("Cleanup"), nullptr);
}

TEST(TesterGUIService, RemembersThatItWasLeftOpen)
{
    for (const bool isClosedByTester : {false, true}) {
        ConsoleWorld world;
        world.Open();
        if (isClosedByTester)
            world.Service().Hide();
        // Restarts the services without hiding the console first. It has to come back by itself,
        // unless the tester had closed it.
        Core::Deinitialize([] { Core::Initialize(); });
        world.RunFrames(10);
        EXPECT_EQ(world.Service().IsVisible(), !isClosedByTester);
    }
}

TEST(TesterGUIService, GameGetsNoInputBelowTheOpenConsole)
{
    ConsoleWorld world;
    // Stays held through the whole test, so each change in what IsHeld reports comes from the
    // console.
    Input::Press(Engine::Key::W);
    world.RunFrames(1);
    ASSERT_TRUE(Input::IsHeld(Engine::Key::W));
    world.Open();
    EXPECT_FALSE(Input::IsHeld(Engine::Key::W));
    EXPECT_FALSE(Engine::Pointer::IsEnabled());

    Input::Press(Engine::Key::Escape);
    world.RunFrames(1);
    // The press that closes the console is used up by it and must not reach the game.
    EXPECT_FALSE(Input::WasPressed(Engine::Key::Escape));
    EXPECT_FALSE(world.Service().IsVisible());
    world.RunFrames(1);
    // The key was not let go, so the game sees it again after closing. The escape key must not
    // turn up one frame late as a new press.
    EXPECT_TRUE(Input::IsHeld(Engine::Key::W));
    EXPECT_FALSE(Input::WasPressed(Engine::Key::Escape));
    EXPECT_TRUE(Engine::Pointer::IsEnabled());
}

TEST(TesterGUIService, PageThatThrowsAtTheEndKeepsItFromNoOther)
{
    DescribePages();
    ConsoleWorld world(R"({"enabledStatusConfiguration":{"foldoutStatus":[
        {"foldoutName":"EndingPageA","enabled":true},{"foldoutName":"EndingPageB","enabled":true}]}})");
    world.Open();
    // Set after the opening and taken back below, since the static flag would make later tests
    // fail as well.
    EndingPage<'A'>::isBroken = true;
    Core::Deinitialize();
    world.RunFrames(2);
    EndingPage<'A'>::isBroken = false;
    // B is told of the end although A has thrown.
    EXPECT_TRUE(EndingPage<'B'>::isEnded);
    world.ExpectProblem("no end");
}

TEST(TesterGUIService, StaysClosedWhereTheStartHasFailed)
{
    // The text closes the console's own section with {} and goes on with a second one beside it,
    // whose unfitting service type makes the start fail.
    ConsoleWorld world(
        R"({},"servicesFacade":{"servicesConfig":{"stagehandHostServiceType":"Halvern.Input.InputService"}})");
    ASSERT_FALSE(Core::IsInitialized());
    // Sets aside the problems of the failed start, which are not what is tested here.
    world.TakeProblems();
    world.Open();
    EXPECT_FALSE(TesterGUIDocumentHandler::IsVisible());
    EXPECT_TRUE(Engine::Pointer::IsEnabled());
    EXPECT_TRUE(world.HasLogged("[TesterGUI] Could not show UI Document."));
    // Nothing is compared after these calls; the test is that they return without throwing while
    // there is no document to draw on.
    world.Service().ShowFPSCounter();
    world.Service().PlaceFPSMarker("here");
    world.Service().SetFPSPosition({0, 0, 1, 1});
    world.Service().HideFPSCounter();
}

TEST(TesterGUIService, ScreensOfOtherProgramsCoverTheConsole)
{
    ConsoleWorld world;
    world.Open();
    int answers = 0;
    Engine::StandInScreen::Show({.title = "An advertisement", .buttons = {"Buy"}}, [&](const auto&) { answers++; });
    world.RunFrames(2);
    // The advertisement lies on top, so it has to take the key; the console below stays open.
    Input::Press(Engine::Key::Escape);
    world.RunFrames(2);
    EXPECT_EQ(answers, 1);
    EXPECT_TRUE(world.Service().IsVisible());
}

TEST(TesterGUIService, MissingLayoutLeavesTheGameAlone)
{
    ConsoleWorld world(R"({"displayConfiguration":{"uxmlFileName":"Missing"}})");
    world.ExpectProblem("Failed to load UXML Layout.");
    world.ExpectProblem("Could not show UI Document.");
    world.Open();
    EXPECT_FALSE(world.Service().IsVisible());
    EXPECT_TRUE(Engine::Pointer::IsEnabled());
}

TEST(TesterGUIService, LayoutWithoutItsPartsClosesAgain)
{
    ConsoleWorld world(R"({"displayConfiguration":{"uxmlFileName":"Bare"}})");
    // This layout loads, but consists of a lone element. The opening fails halfway, when the close
    // button is looked up, and has to be undone, including the pointer.
    TestFolders::Write(world.folders.content / "TesterGUI/Bare.json", R"({"name":"background"})");
    world.ExpectProblem("[TesterGUI] Exception The layout has no \"CloseButton\".");
    world.Open();
    EXPECT_FALSE(TesterGUIDocumentHandler::IsVisible());
    EXPECT_TRUE(Engine::Pointer::IsEnabled());
}

TEST(TesterGUILauncherService, OneStrokeThroughTheCornersOpensTheConsole)
{
    struct Case {
        const char* sequence;
        std::vector<Engine::Vector2> corners;
        bool opens;
    };
    const char* four = R"("TopLeft","BottomRight","TopRight","TopLeft")";
    // Starts like its own beginning a second time. In the stroke TopLeft, BottomRight, TopLeft,
    // BottomRight, TopLeft, TopRight the fourth corner is wrong, but the two latest already count
    // as a new beginning, so the last four open the console.
    const char* twice = R"("TopLeft","BottomRight","TopLeft","TopRight")";
    // A wrong corner in between spoils the stroke, extra corners before the sequence do not, and a
    // missing last one leaves the console closed. A sequence of just two corners does not open it,
    // though the same two do with "None" listed between them.
    for (const auto& [sequence, corners, opens] : {Case{four, {TopLeft, BottomRight, TopRight, TopLeft}, true},
             Case{four, {TopLeft, BottomRight, BottomLeft, TopRight, TopLeft}, false},
             Case{four, {TopRight, TopLeft, BottomRight, TopRight, TopLeft}, true},
             Case{four, {TopLeft, BottomRight, TopRight}, false},
             Case{twice, {TopLeft, BottomRight, TopLeft, BottomRight, TopLeft, TopRight}, true},
             Case{R"("TopLeft","None","TopRight")", {TopLeft, TopRight}, true},
             Case{R"("TopLeft","TopRight")", {TopLeft, TopRight}, false}}) {
        for (const bool isFinger : {false, true}) {
            ConsoleWorld world(std::string(R"({"launcherConfiguration":{"sequence":[)") + sequence + "]}}");
            Stroke(world, corners, isFinger);
            EXPECT_EQ(world.Service().IsVisible(), opens) << corners.size() << " corners of " << sequence;
        }
    }
}

TEST(TesterGUILauncherService, AMouseThatTheGameHasCapturedDrawsTheStrokeToo)
{
    ConsoleWorld world(R"({"launcherConfiguration":{"sequence":["TopLeft","BottomRight","TopRight"]}})");
    Input::Press(Engine::MouseButton::Left);
    Input::CaptureMouse(true);
    world.RunFrames(2);
    // Each step is far larger than needed, so the followed position has to be held at the edges of
    // the screen: top left, bottom right, then straight up to top right. Without that, the second
    // step would merely undo the first.
    for (const Engine::Vector2 movement : {Engine::Vector2{-5000, 5000}, {5000, -5000}, {0, 5000}}) {
        EXPECT_FALSE(world.Service().IsVisible());
        Input::MoveMouseBy(movement);
        world.RunFrames(1);
    }
    EXPECT_TRUE(world.Service().IsVisible());
}

TEST(TesterGUILauncherService, LiftingTheFingerBeginsAnew)
{
    ConsoleWorld world(R"({"launcherConfiguration":{"sequence":["TopLeft","BottomRight","TopRight"]}})");
    // The two strokes together make the whole sequence, but the lift between them has to discard
    // the first two corners.
    Stroke(world, {TopLeft, BottomRight});
    Stroke(world, {TopRight});
    EXPECT_FALSE(world.Service().IsVisible());

    // Also where another one is down already, as with a player's thumbs.
    const Engine::ScreenInfo& screen = Engine::Display::Screen();
    const Engine::Vector2 size(static_cast<float>(screen.width), static_cast<float>(screen.height));
    Engine::Vector2 last = BottomLeft;
    int finger = 0;
    for (const Engine::Vector2 corner : {TopLeft, BottomRight, TopRight}) {
        Input::SetTouch(finger, Engine::TouchPhase::Began, corner * size);
        world.RunFrames(1);
        // The finger that drew the previous corner is lifted after the new one has come down. So
        // there is a touch on the screen all the time, yet no single finger passes more than one
        // corner.
        finger = 1 - finger;
        Input::SetTouch(finger, Engine::TouchPhase::Ended, last * size);
        world.RunFrames(2);
        last = corner;
    }
    EXPECT_FALSE(world.Service().IsVisible());
}

namespace {

// Answers as the test says.
struct RemoteValuesStandIn : Halvern::CoreService<Firebase::IFirebaseRemoteConfigService> {
    // Static, because the service asks an instance made from the registry and not one that the
    // test holds.
    static inline std::optional<Firebase::RemoteValues> answer;
    static inline double delay = 0;

    Engine::Event<>& FirebaseRemoteConfigInitializedSuccessful() override { return event; }
    Engine::Event<const Firebase::RemoteValues&>& RemoteConfigLoadingSucceeded() override { return loaded; }
    Engine::Event<>& RemoteConfigLoadingFailed() override { return event; }
    Engine::Event<const Firebase::RemoteValues&, const std::vector<std::string>&>& RemoteConfigUpdated() override
    {
        return updated;
    }
    bool IsRemoteConfigInitialized() const override { return true; }
    bool IsRemoteConfigLoaded() const override { return true; }
    bool IsFetching() const override { return false; }
    const Firebase::RemoteValues& RemoteConfig() const override { return values; }
    void FetchRemoteConfig() override { }
    void FetchRemoteConfig(FetchSucceeded, std::function<void()>) override { }
    Engine::Task<std::optional<Firebase::RemoteValues>> FetchRemoteConfigAsync() override { return Answer(); }
    // Being static, the coroutine does not depend on the object that started it. It reads the
    // answer after the delay, so the answer has to stay set until then.
    static Engine::Task<std::optional<Firebase::RemoteValues>> Answer()
    {
        co_await Engine::Delay(delay);
        co_return answer;
    }
    std::string GetCoreDiffKey() const override { return ""; }
    void Initialize() override { }
    void Deinitialize() override { }

    Firebase::RemoteValues values;
    Engine::Event<> event;
    Engine::Event<const Firebase::RemoteValues&> loaded;
    Engine::Event<const Firebase::RemoteValues&, const std::vector<std::string>&> updated;
};

} // namespace

TEST(FirebaseRemoteEnableCheck, RemoteFlagOverrulesTheConfiguration)
{
    struct Case {
        std::optional<Firebase::RemoteValues> answer;
        double delay;
        bool isDisabledBefore;
        bool isDisabledAfter;
    };
    const auto flag = [](const char* value) { return Firebase::RemoteValues{{"testergui_enabled", value}}; };
    RemoteValuesStandIn service;
    // The flag says "enabled" and the setting "disabled", so "FALSE" turns the console off. Case
    // and surrounding spaces do not matter. An unknown word, a missing key or no answer keeps the
    // setting as it was. An answer after one second still counts, one after four seconds does not.
    for (const auto& [answer, delay, before, after] :
        {Case{flag("FALSE"), 0, false, true}, Case{flag(" true "), 1, true, false}, Case{flag("yes"), 0, true, true},
            Case{Firebase::RemoteValues{}, 0, false, false}, Case{std::nullopt, 0, true, true},
            Case{flag("false"), 4, false, false}}) {
        RemoteValuesStandIn::answer = answer;
        RemoteValuesStandIn::delay = delay;
        Engine::Types::Registry().Add<Halvern::ICoreService>("Halvern.ICoreService").Interface();
        Engine::Types::Registry()
            .Add<RemoteValuesStandIn>("Tests.RemoteValuesStandIn")
            .Base<Halvern::ICoreService>()
            .With(Halvern::RequiredServices<>());
        ConsoleWorld world;
        TesterGUIConfigNode& node = world.Service().ConfigNode();
        node.generalConfiguration.disableTesterGUI = before;
        const auto check = node.UpdateRemoteConfigAsync();
        // Longer than the longest delay, so the last case also shows that a late answer is not
        // applied afterwards.
        world.Run(std::chrono::seconds(5));
        ASSERT_TRUE(check.IsDone());
        EXPECT_EQ(node.generalConfiguration.disableTesterGUI, after);
    }
    // The answer is static and would otherwise be left for later tests.
    RemoteValuesStandIn::answer = std::nullopt;
}

TEST(PrefsParam, KeepsValuesAsTextsWithoutALocale)
{
    TestWorld world;
    FloatParam number("number", 5);
    EXPECT_FALSE(number.HasValue());
    // Equal to the default, so nothing is stored.
    number.SetValue(5);
    EXPECT_FALSE(number.HasValue()) << "nothing has changed";
    number.SetValue(0.86f);
    // The text has a dot whatever the locale, and as few digits as are needed to read 0.86f back
    // exactly.
    EXPECT_EQ(Engine::Preferences::GetText("TesterGuiPrefs_number"), "0.86");
    EXPECT_EQ(FloatParam("number").Value(), 0.86f);
    BoolParam("flag").SetValue(true);
    EXPECT_EQ(Engine::Preferences::GetText("TesterGuiPrefs_flag"), "True");
    StringParam colour("colour", "red");
    colour.SetValue("red");
    EXPECT_FALSE(colour.HasValue()) << "nothing has changed";
    StringParam("colour").SetValue("");
    EXPECT_TRUE(colour.HasValue()) << "it had no value";

    // The stored value is true. Setting the widget's default has to be compared with that and
    // written; if it were compared with the default, the old value would stay.
    PrefsToggle("flag", false).SetValue(false);
    EXPECT_FALSE(BoolParam("flag", true).Value());
    PrefsParamPrefs<float>("shared").SetValue(2);
    EXPECT_EQ(PrefsParamPrefs<float>("shared", 1).Value(), 2);

    // A stored text that is no number is reported, and the default is used in its place.
    Engine::Preferences::SetText("TesterGuiPrefs_number", "many");
    world.ExpectProblem("Failed to parse stored value for key TesterGuiPrefs_number=many");
    EXPECT_EQ(FloatParam("number", 3).Value(), 3);
}
