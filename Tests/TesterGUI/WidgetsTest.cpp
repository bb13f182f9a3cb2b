/*
 * Tests the widgets the console is built from, then the pages that use them to inspect, tune and
 * clean up the game. Some tests work on elements outside a document and call SetValue or Click on
 * them directly. Others open the console and send keys, clicks and touches through the panel,
 * running frames so that each one is handled. The page tests describe a small component in the
 * type registry before the world is made, and check that changes in the widgets arrive in it.
 */
#include "ConsoleWorld.h"
#include "Core/Services/Interfaces/TesterGUI/ICustomParameter.h"
#include "Engine/Application/Application.h"
#include "TesterGUI/Document/Containers.h"
#include "TesterGUI/Document/DocumentBinding.h"
#include "TesterGUI/Document/UIStyles.h"
#include "TesterGUI/Widgets/ElementFactory.h"

using namespace Halvern::TesterGUI;
using Engine::Input;

namespace {

// The order of the members matters, as the section is made from the root and the factory from the
// section. The root is not part of the open document, so its widgets are driven by calls and not
// by the pointer.
struct WidgetWorld : ConsoleWorld {
    Element root;
    Foldout& section = root.Make<Foldout>("Section", true);
    ElementFactory& factory = ElementFactory::For(section);
};

// Goes depth first and lists a text before those below it. Empty texts are skipped, and the text
// of the given element itself is left out.
std::vector<std::string> TextsBelow(const Element& element)
{
    std::vector<std::string> texts;
    for (const auto& child : element.Children()) {
        if (!child->text.empty())
            texts.push_back(child->text);
        std::ranges::move(TextsBelow(*child), std::back_inserter(texts));
    }
    return texts;
}

} // namespace

TEST(ElementFactory, SlidersReachTheirStartingValue)
{
    WidgetWorld world;
    struct Case {
        float start, low, high;
    };
    // Without a given range the slider spans 0 to 1 and is stretched to hold the start: 5 gives 0
    // to 5, and -3 gives -3 to 1.
    for (const auto [start, low, high] : {Case{5, 0, 5}, Case{-3, -3, 1}, Case{0.5f, 0, 1}}) {
        // Setting the starting value must not count as a change, or the callback would fail the
        // test.
        const Slider& slider = world.factory.AddSlider("", start, [](float) { FAIL() << "nothing has changed"; });
        EXPECT_EQ(slider.Value(), start);
        EXPECT_EQ(slider.LowValue(), low);
        EXPECT_EQ(slider.HighValue(), high);
    }
    // The second slider of this key reads the stored 2 and not its default of 5.
    world.factory.GetSlider("", "stored", 5, {}).SetValue(2);
    EXPECT_EQ(world.factory.GetSlider("", "stored", 5, {}).Value(), 2);
}

TEST(ElementFactory, ChoicesAreToldByTheirText)
{
    WidgetWorld world;
    std::string chosen;
    // "green" is not among the choices, so the first one is selected.
    DropdownField& field = world.factory.AddDropdownField(
        "Sky", [&](const std::string& text) { chosen = text; }, {"clear", "cloudy"}, "green");
    EXPECT_EQ(field.SelectedText(), "clear");
    // Takes the index, while the callback is given the text.
    field.SetValue(1);
    EXPECT_EQ(chosen, "cloudy");
}

TEST(Panel, TakesChoicesTypingAndDrags)
{
    ConsoleWorld world;
    world.Open();
    IElementFactory& page = ElementFactory::For(world.OpenPage("Cleanup"));
    page.Clear();
    DropdownField& sky = page.AddDropdownField("Sky", {}, {"clear", "cloudy", "red"});
    world.ClickOn(sky);
    // The list is open now; 2 is its third entry, counted from zero.
    world.ClickOn(sky, 2);
    EXPECT_EQ(sky.SelectedText(), "red");
    EXPECT_THROW(world.ClickOn(sky, 1), std::runtime_error) << "the list has closed";

    TextField& name = page.AddTextField("Name", "Mühle");
    world.ClickOn(name);
    // The text is short and ends left of the middle, where the click lands, so the caret stands at
    // its end.
    Engine::Input::Type("n");
    world.RunFrames(2);
    EXPECT_EQ(name.Value(), "Mühlen");
    // Home and Right put the caret behind the M. Delete then has to remove the whole "ü", which
    // takes two bytes.
    for (const Engine::Key key : {Engine::Key::Home, Engine::Key::Right, Engine::Key::Delete, Engine::Key::Escape}) {
        Engine::Input::Press(key);
        world.RunFrames(1);
        Engine::Input::Release(key);
        world.RunFrames(1);
    }
    EXPECT_EQ(name.Value(), "Mhlen");
    EXPECT_TRUE(world.Service().IsVisible()) << "the escape key has only ended the typing";

    Slider& rain = page.AddSlider("Rain", 0, 10, 0);
    world.ClickOn(rain);
    EXPECT_NEAR(rain.Value(), 5, 0.1f);
    Button& grey = page.AddButton("Grey", [] { FAIL() << "it is disabled"; });
    grey.isEnabled = false;
    world.ClickOn(grey);

    // A drag scrolls, and presses nothing.
    Toggle& toggle = page.AddToggle("Sun", false, {});
    // Makes the page longer than the screen, as there would be nothing to scroll otherwise.
    for (int i = 0; i < 40; i++)
        page.AddLabel("Line");
    world.RunFrames(2);
    const auto point = TesterGUIDocumentHandler::Instance().DocumentPanel()->PointOn(toggle);
    ASSERT_TRUE(point);
    Engine::Input::SetTouch(1, Engine::TouchPhase::Began, *point);
    world.RunFrames(1);
    // Moves 200 pixels up in ten steps. The finger came down on the toggle, which still must not
    // switch when it is lifted.
    for (int i = 1; i <= 10; i++) {
        Engine::Input::SetTouch(1, Engine::TouchPhase::Moved, *point + Engine::Vector2(0, static_cast<float>(i) * 20));
        world.RunFrames(1);
    }
    Engine::Input::SetTouch(1, Engine::TouchPhase::Ended, *point + Engine::Vector2(0, 200));
    world.RunFrames(2);
    EXPECT_FALSE(toggle.Value());
    EXPECT_GT(dynamic_cast<ScrollArea&>(*world.Document().Find(UIObjectNames::ToolbarPanelName)).offset, 100);
}

TEST(Panel, TextFieldsRepeatSelectAndTakeTheCaretWhereTheyAreClicked)
{
    ConsoleWorld world;
    world.Open();
    IElementFactory& page = ElementFactory::For(world.OpenPage("Cleanup"));
    page.Clear();
    const std::string line(200, 'a'); // Reaches beyond the field.
    TextField& field = page.AddTextField("Name", line);
    const auto strike = [&](Engine::Key key, int frames) {
        Input::Press(key);
        world.RunFrames(frames);
        Input::Release(key);
        world.RunFrames(1);
    };
    world.ClickOn(field);
    Input::Type("|");
    world.RunFrames(1);
    // The mark shows where the click put the caret. The field shows the beginning of the 200
    // letters, so its middle lies well before the hundredth.
    const std::size_t place = field.Value().find('|');
    EXPECT_GT(place, 5u);
    EXPECT_LT(place, 100u);
    strike(Engine::Key::Backspace, 40);
    // One strike would take away the mark and leave 200 letters. Fewer than 199 means that the
    // held key has repeated.
    EXPECT_LT(field.Value().size(), 199u);

    strike(Engine::Key::End, 1);
    const auto middle = *TesterGUIDocumentHandler::Instance().DocumentPanel()->PointOn(field);
    Input::MoveMouse(middle);
    Input::Press(Engine::MouseButton::Left);
    world.RunFrames(1);
    // Dragging over 50 pixels selects a few letters, and a single Delete removes them together:
    // more than 2 and fewer than 30.
    Input::MoveMouse(middle + Engine::Vector2(50, 0));
    world.RunFrames(3);
    Input::Release(Engine::MouseButton::Left);
    world.RunFrames(1);
    const std::size_t length = field.Value().size();
    strike(Engine::Key::Delete, 1);
    EXPECT_LT(field.Value().size(), length - 2);
    EXPECT_GT(field.Value().size(), length - 30);
}

TEST(Panel, HeaderStaysOnTheScreenHoweverLargeEverythingIs)
{
    for (const auto [width, height] : {std::pair{960, 540}, {1280, 720}, {540, 960}, {2400, 1080}}) {
        ConsoleWorld world;
        Engine::Display::SimulateScreen(
            Engine::ScreenInfo{width, height, {0, 0, static_cast<float>(width), static_cast<float>(height)}});
        world.Open();
        // The low end of the range makes everything largest, which is the hardest case for the
        // header.
        world.Get<Slider>("DPI").SetValue(DocumentBinding::DPIScaleRange.x);
        world.RunFrames(3);
        const Panel& panel = *TesterGUIDocumentHandler::Instance().DocumentPanel();
        for (const char* text : {"Close", "DPI", "Basic App Info"})
            EXPECT_TRUE(panel.PointOn(world.Get(text))) << text << " on " << width << " x " << height;
        // The simulated screen is not tied to the world and would stay for the next round and for
        // later tests.
        Engine::Display::SimulateScreen({});
    }
}

TEST(Panel, SliderOfTheSizeStaysBelowThePointer)
{
    ConsoleWorld world;
    world.Open();
    const auto& slider = world.Get<Slider>("DPI");
    const auto point = TesterGUIDocumentHandler::Instance().DocumentPanel()->PointOn(slider);
    ASSERT_TRUE(point);
    Engine::Input::MoveMouse(*point);
    Engine::Input::Press(Engine::MouseButton::Left);
    world.RunFrames(1);
    Engine::Input::MoveMouse(*point + Engine::Vector2(20, 0));
    world.RunFrames(1);
    const float value = slider.Value();
    EXPECT_GT(value, 165);
    EXPECT_LT(value, 299);
    // The slider sets the size of everything, itself included. If its place were reckoned anew
    // under a resting mouse, the value would go on changing by itself.
    world.RunFrames(3);
    EXPECT_EQ(slider.Value(), value) << "the mouse has not moved";

    Engine::Input::Release(Engine::MouseButton::Left);
    world.RunFrames(2);
    EXPECT_EQ(slider.Value(), value);
    EXPECT_NE(TesterGUIDocumentHandler::Instance().DocumentPanel()->PointOn(slider), point) << "all is smaller now";
}

TEST(ElementFactory, RepeatsWhileTheWholeBranchIsOpen)
{
    ConsoleWorld world;
    world.Open();
    Element& page = world.OpenPage("Cleanup");
    IElementFactory& outer = ElementFactory::For(page);
    IElementFactory& inner = outer.AddSubFactory("Inner");
    int ticks = 0;
    world.ExpectProblem("The vane is stuck.");
    // Throws whenever it runs, and must not keep the second job from its turn.
    inner.ExecuteEvery([] { throw std::runtime_error("The vane is stuck."); }, 0, true);
    inner.ExecuteEvery([&] { ticks++; }, 100, true);
    world.Run(std::chrono::seconds(1));
    EXPECT_EQ(ticks, 0);
    inner.SetIsExpanded(true);
    world.Run(std::chrono::seconds(1));
    // An interval of 100 milliseconds gives about ten runs in a second.
    EXPECT_NEAR(ticks, 10, 1);
    // The inner section is still unfolded, but folding the one around it has to stop its jobs as
    // well.
    outer.SetIsExpanded(false);
    ticks = 0;
    world.Run(std::chrono::seconds(1));
    EXPECT_EQ(ticks, 0);
    EXPECT_FALSE(outer.AddRow().IsBranchExpanded());
}

TEST(ElementFactory, ButtonMayRemoveItself)
{
    WidgetWorld world;
    Button& button = world.factory.AddButton("Begin anew", [&] {
        // Removes the button whose callback is just running, so the callback has to outlive it.
        // The reference to the button must not be used after the click.
        world.factory.Clear();
        world.factory.AddLabel("New");
    });
    button.Click();
    EXPECT_EQ(TextsBelow(world.section), std::vector<std::string>{"New"});
}

TEST(LogFoldout, KeepsTheLatestLinesAndCountsAll)
{
    WidgetWorld world;
    ILogFoldout& log = world.factory.AddLogFoldout("");
    // Leaves the times out, so that the lines can be compared word for word.
    log.SetLogTimes(false);
    for (int i = 1; i <= 11; i++)
        log.LogSent(std::to_string(i));
    const auto texts = TextsBelow(log.Foldout());
    EXPECT_EQ(log.Foldout().text, "Logs (11)");
    ASSERT_EQ(texts.size(), 11u);
    // Ten lines are kept. The eleventh pushes out the first, and a note in front tells how many
    // are gone, while the title counts all eleven.
    EXPECT_EQ(texts[0], "<color=#888888>1 lines removed</color>");
    EXPECT_EQ(texts[1], "→ 2");
    EXPECT_EQ(texts[10], "→ 11");
    log.Clear();
    EXPECT_EQ(log.Foldout().text, "Logs (0)");
    EXPECT_TRUE(TextsBelow(log.Foldout()).empty());
}

TEST(ProgressBar, RoundsHalvesToEvenAndHoldsItsRange)
{
    WidgetWorld world;
    IProgressBar& bar = world.factory.AddProgressBar("Loading");
    // 12.5 percent goes down to 12 and 37.5 up to 38, each to the even neighbour. Values outside 0
    // to 1 end at 100 and 0.
    for (const auto [value, percent] : {std::pair{0.125f, 12}, {0.375f, 38}, {1.5f, 100}, {-1.0f, 0}}) {
        bar.SetNormalizedValue(value);
        EXPECT_EQ(bar.Percent(), percent);
    }
}

namespace {

// The speed starts above the upper end of Range. The inspector reads the field itself and shows
// 40; the page of custom parameters goes by the range.
struct Windmill : Engine::Component, ICustomParameter {
    float speed = 40;
    int blades = 4;
    bool isBraked = false;
    void Stop() { speed = 0; }

    std::string ParameterName() const override { return "Speed"; }
    float Value() const override { return speed; }
    void SetValue(float value) override { speed = value; }
    Engine::Vector2 Range() const override { return {0, 30}; }
};

// The inspector finds fields and operations through these names, which are also the texts of the
// widgets it makes.
void DescribeWindmill()
{
    Engine::Types::Registry()
        .Add<Windmill>("Tests.Windmill")
        .Base<Engine::Component>()
        .Field("speed", &Windmill::speed)
        .Field("blades", &Windmill::blades)
        .Field("isBraked", &Windmill::isBraked)
        .Operation("Stop", &Windmill::Stop);
}

constexpr const char* AllPages = R"({"enabledStatusConfiguration":{"foldoutStatus":[
    {"foldoutName":"CustomParameters","enabled":true},{"foldoutName":"BasicInspectorFoldout","enabled":true},
    {"foldoutName":"InspectorFoldout","enabled":true},{"foldoutName":"ConsoleLogReplayFoldout","enabled":true}]}})";

} // namespace

TEST(BasicInspectorFoldout, ChangesFieldsAndCallsOperations)
{
    DescribeWindmill();
    ConsoleWorld world(AllPages);
    Engine::SceneObject& mill = Engine::SceneObject::Create("Mill");
    auto& windmill = mill.AddComponent<Windmill>();
    world.Open();
    world.OpenPage("Basic Inspector");
    // The blank at the end belongs to the title of the page.
    world.OpenPage("Mill ");
    world.OpenPage("[Components (1)]");

    auto& speed = world.Get<Slider>("speed");
    EXPECT_EQ(speed.Value(), 40);
    speed.SetValue(60);
    EXPECT_EQ(windmill.speed, 60);
    world.Get<Slider>("blades").SetValue(5.7f);
    // Whole numbers lose their fraction and are not rounded, so 5.7 becomes 5.
    EXPECT_EQ(windmill.blades, 5);
    world.Get<Toggle>("isBraked").SetValue(true);
    EXPECT_TRUE(windmill.isBraked);
    world.Press("Stop");
    EXPECT_EQ(windmill.speed, 0);
    world.Get<Toggle>("Active").SetValue(false);
    EXPECT_FALSE(mill.IsActive());

    // The slider outlives the object it belongs to. Setting it now has to notice that and must not
    // write to the destroyed component.
    Engine::DestroyNow(&mill);
    speed.SetValue(10); // Nothing is there any more.
}

TEST(InspectorFoldout, MovesObjects)
{
    DescribeWindmill();
    ConsoleWorld world(AllPages);
    Engine::SceneObject& mill = Engine::SceneObject::Create("Mill");
    mill.SetLocalPosition({1, 2, 3});
    mill.AddComponent<Windmill>();
    world.Open();
    world.OpenPage("Inspector");
    world.OpenPage("Mill ");
    EXPECT_NE(world.Find("[Windmill] Component foldout not declared"), nullptr);
    // The slider reaches two units to either side of the starting position, so from 2 a wish for
    // 10 ends at 4.
    world.Get<Slider>("Pos Y").SetValue(10);
    EXPECT_EQ(mill.LocalPosition(), Engine::Vector3(1, 4, 3)) << "up to two metres";
}

TEST(CustomParameters, BringsValuesIntoTheirRange)
{
    DescribeWindmill();
    ConsoleWorld world(AllPages);
    auto& windmill = Engine::SceneObject::Create("Mill").AddComponent<Windmill>();
    world.Open();
    world.OpenPage("Custom Params");
    EXPECT_NE(world.Find("[Mill] Speed"), nullptr);
    // Opening the page is enough to bring the component's own value from 40 down to 30.
    EXPECT_EQ(windmill.speed, 30);
}

TEST(CustomParameters, HidesWhenThereAreNone)
{
    ConsoleWorld world(AllPages);
    world.Open();
    EXPECT_FALSE(world.OpenPage("Custom Params").isVisible);
}

TEST(CleanupFoldout, ClearsOnlyAFolderOfTheGameItself)
{
    for (const bool hadLetters : {false, true}) {
        ConsoleWorld world;
        const std::filesystem::path data = world.folders.root / "Data";
        // Lies in the folder before the application first uses it, so the folder does not count as
        // the game's own and nothing in it may be deleted.
        if (hadLetters)
            TestFolders::Write(data / "Letter.txt", "Dear");
        const Engine::Application application({.isHeadless = true, .dataFolder = data});
        Halvern::Vantor::Application::CacheRuntimeValues();
        TestFolders::Write(data / "Temp/Film", "Film");
        world.Open();
        world.OpenPage("Cleanup");
        world.Service().Console().StartRecordingLog(false);
        // The button is the last child of its section; the cast throws if that changes.
        dynamic_cast<Button&>(*world.Get<Foldout>("Clear Persistent Data Path").Children().back()).Click();
        EXPECT_TRUE(world.HasLogged(hadLetters ? "Nothing was deleted" : "Deleted everything in"));
        EXPECT_EQ(Engine::Application::OwnsFolder(data), !hadLetters);
        // Clearing the folder ends a running recording, whereas a refusal leaves it running.
        EXPECT_EQ(world.Service().Console().IsRecording(), hadLetters);
        EXPECT_EQ(std::filesystem::exists(data / "Temp"), hadLetters);
        // The preferences stay in both cases, even when everything else is deleted.
        EXPECT_TRUE(std::filesystem::exists(data / "Preferences.db"));
    }
}
