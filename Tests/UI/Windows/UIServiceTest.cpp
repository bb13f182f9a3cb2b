/*
 * Tests the service that keeps the windows: how they are registered from scenes, prefabs and code,
 * and what becomes of them when a scene changes, the services restart or a window fails. Further
 * tests cover the timing of transitions, the back key, focus and order on the screen, and the
 * history. Nearly every test builds a WindowWorld, whose frames have to be run before requests
 * take effect, and reads results from its journal and log. The last two look at the sharing of
 * canvases and at the repair of the configuration.
 */
#include "WindowWorld.h"

#include "Core/Services/Interfaces/IStagehandHostService.h"
#include "Engine/Canvas/Canvas.h"
#include "Engine/Canvas/CanvasGroup.h"
#include "Engine/Canvas/Controls/TextField.h"
#include "Engine/Canvas/Pointer.h"
#include "Engine/Input/Input.h"
#include "UI/Service/UIConfigNode.h"
#include "UI/Service/WindowGroup.h"
#include "UI/Windows/FreeWindow.h"
#include "UI/Windows/HudWindow.h"
#include "UI/Windows/StandardWindow.h"
#include "UI/Windows/WaitForWindow.h"

using namespace Halvern::UI;
using Engine::Ref;
using Engine::Scenes;

namespace {

// Inner lies inside another window, while Ask lies in a plain folder. The first must not be
// registered on its own, the second must be found at any depth.
constexpr const char* Level = R"({"objects": [{"name": "Windows", "components": [
    {"type": "Halvern.UI.WindowGroup"}, {"type": "Halvern.UI.PurgeableUIHierarchy"}], "children": [
    {"name": "Menu", "template": "UI/Window", "components": [{"type": "Halvern.UI.StandardWindow", "key": "Menu", "visibleOnActivation": true}],
     "children": [{"name": "Inner", "components": [{"type": "Halvern.UI.FreeWindow", "key": "Inner"}]}]},
    {"name": "Folder", "children": [
        {"name": "Ask", "template": "UI/Window", "components": [{"type": "Halvern.UI.ModalWindow", "key": "Ask"}]}]}]}]})";

// Writes the scene into the content folder of this world first. A second call replaces the loaded
// scene and its windows with new ones of the same keys.
void Load(WindowWorld& world)
{
    TestFolders::Write(world.folders.content / "Scenes/Level.json", Level);
    Scenes::Load("Level");
}

void Tap(WindowWorld& world, Engine::Key key)
{
    // No frame runs between press and release, so the service has to notice a key that is already
    // up again.
    Engine::Input::Press(key);
    Engine::Input::Release(key);
    world.Settle();
}

struct Faulty final : StandardWindow {
    // Throws at the end of the show, when the window is up but its request has not been answered.
    void OnShown() override { throw std::runtime_error("no such item"); }
};

// Begins when the services run, at once or later.
struct Eager final : StandardWindow {
    void Initialize() override
    {
        StandardWindow::Initialize();
        started = Core::InitializationSucceeded().Subscribe([this] { beginnings += "later "; });
        // Both ways leave a trace, so the text tells whether the window was initialized before the
        // services ran, after it, or wrongly both.
        if (Core::IsInitialized())
            beginnings += "at once ";
    }
    std::string beginnings;
    Engine::Subscription started;
};

// Key and callbacks are taken by value, since the routine goes on after the caller's arguments are
// gone. Waiting for the show also starts it; nothing else shows the window.
Engine::Routine ShowThenHide(std::string key, std::function<void()> shown, std::function<void()> hidden)
{
    co_await Halvern::WaitForWindowShow(key);
    shown();
    co_await Halvern::WaitForWindowHide(key);
    hidden();
}

} // namespace

TEST(UIService, WindowsComeAndGoWithTheirSceneEvenInMidTransition)
{
    WindowWorld world;
    Load(world);
    const Ref menu = Core::UI()->GetWindow("Menu");
    EXPECT_TRUE(menu->IsVisible() && menu->IsEnabled());
    EXPECT_FALSE(Core::UI()->GetWindow("Inner"));
    // A window from a scene belongs to that scene, so the service refuses to unload it and says so
    // in the log.
    Core::UI()->UnloadAndUnregisterWindow("Menu");
    EXPECT_TRUE(world.HasLogged("Can't unload window 'Menu' because it's bound to a scene"));
    // Three frames bring Ask into the middle of its show; the next Load then takes it away.
    Core::UI()->GetWindow("Ask")->Show(world.Note("shown"), world.Note("failed"));
    world.RunFrames(3);
    // The windows have moved out by now, and the object that brought them is no longer needed.
    EXPECT_FALSE(Scenes::FindObject("Windows"));

    Load(world);
    // The reference turns empty when its window is destroyed, while the key already leads to the
    // new Menu.
    EXPECT_FALSE(menu);
    EXPECT_EQ(world.journal, "failed");
    EXPECT_TRUE(Core::UI()->GetWindow("Menu")->IsEnabled());
    EXPECT_TRUE(Core::UI()->PredefinedWindows().ActivityWindow());
    // The show that was cut off must not block the queue for the new Ask.
    const IWindow* ask = Core::UI()->ShowWindow("Ask");
    world.Settle();
    EXPECT_TRUE(ask->IsVisible());
}

TEST(UIService, ARestartTakesAllWindowsAndBringsThePredefinedOnesBack)
{
    WindowWorld world;
    Load(world);
    Core::UI()->ShowWindow("Ask");
    // The services start again from the callback, which is called when the old ones have ended.
    Core::Deinitialize([] { Core::Initialize(); });
    world.Settle();
    EXPECT_TRUE(world.HasLogged("while deinitializing 'UIService' which has a source scene: 'Level'"));
    // Menu and Ask are gone with the restart; what is counted are the predefined windows.
    EXPECT_EQ(Core::UI()->GetWindows().size(), 3);
}

TEST(UIService, WhoHearsOfTheStartFindsTheWindowsOfAnEarlierScene)
{
    WindowWorld world;
    // The page and its group are built while no services run, so nothing can register the window
    // yet.
    Core::Deinitialize();
    world.RunFrames(1);
    Engine::SceneObject& page = world.Spawn("UI/Window");
    auto& window = page.AddComponent<Eager>();
    window.key = "Eager";
    Engine::SceneObject& group = Engine::SceneObject::Create("Windows");
    page.SetParent(&group);
    group.AddComponent<WindowGroup>();
    // This listener shows the window by its key, so the registration has to be done before the
    // start is announced.
    const auto started = Core::InitializationSucceeded().Subscribe([] { Core::UI()->ShowWindow("Eager"); });
    Core::Initialize();
    world.Settle();
    EXPECT_TRUE(window.IsVisible());
    // A window made too early waits with its initialization until the services run. It therefore
    // finds them running and does not hear of the start a second time.
    EXPECT_EQ(window.beginnings, "at once ") << "Sounds and texts come only from services that run.";
}

TEST(UIService, BadKeysAndPathsAreReportedAndHarmNobody)
{
    // The first two paths are bad in different ways, and the third must be loaded all the same.
    WindowWorld world(R"({"predefinedWindowsConfiguration": {"preloadedWindowsPrefabsPaths":
        ["../Scenes/Game", "UI/Dimmer", "UI/PredefinedWindows/LoadingWindow"]}})");
    EXPECT_TRUE(world.HasLogged("Nothing was loaded from the path '../Scenes/Game'"));
    EXPECT_TRUE(world.HasLogged("'UI/Dimmer' has no Window component"));
    EXPECT_TRUE(Core::UI()->PredefinedWindows().LoadingWindow());
    EXPECT_TRUE(Core::UI()->LoadAndRegisterWindow("UI/PredefinedWindows/LoadingWindow", "Second"));
    // Loading under a key in use is an error of the caller and throws; the window of that name
    // stays.
    EXPECT_THROW(
        Core::UI()->LoadAndRegisterWindow("UI/PredefinedWindows/LoadingWindow", "Second"), std::invalid_argument);

    // A window that is added as an object can't throw at a caller. It stays unregistered, and its
    // requests fail at once.
    auto& twin = world.Add<FreeWindow>("Second");
    EXPECT_TRUE(world.HasLogged("A window with key Second is already registered"));
    twin.Show(world.Note("shown"), world.Note("failed"));
    EXPECT_EQ(world.journal, "failed");
    EXPECT_TRUE(world.HasLogged("can't show or hide, because it is not registered"));

    // A new key moves the registration along, so the old one no longer finds anything.
    Core::UI()->GetWindow<Window>("Second")->SetKey("Third");
    EXPECT_TRUE(Core::UI()->GetWindow("Third") && !Core::UI()->GetWindow("Second"));
}

TEST(UIService, AFaultyOrSwitchedOffWindowHoldsNobodyUp)
{
    // Makes the type known to the engine along with its base, before a window of it is created.
    Engine::Types::Registry().Add<Faulty>("Tests.Faulty").Base<StandardWindow>();
    WindowWorld world;
    world.Add<Faulty>("Faulty").Show(world.Note("faulty"));
    auto& off = world.Add<FreeWindow>("Off");
    off.Show(world.Note("off"));
    world.Add<FreeWindow>("Last").Show(world.Note("last"));
    // Off has to wait for Faulty, so frames run until its own show has begun; only then does
    // switching it off hit the middle of a transition.
    while (!off.IsShowing())
        world.RunFrames(1);
    off.Object().SetActive(false);
    world.Settle();
    // Each request is answered and in its order: neither the exception nor the inactive object
    // stops the queue.
    EXPECT_EQ(world.journal, "faulty off last");
    EXPECT_TRUE(world.HasLogged("no such item"));
}

TEST(UIService, TransitionsTakeTheirTimeWhileTheGameStandsStill)
{
    WindowWorld world;
    auto& window = world.Add<FreeWindow>("Window");
    window.showTransitionTime = 0.4f;
    window.hideTransitionTime = 0.1f;
    // Without this the hide would not use its own time of 0.1.
    window.equalTransitionTime = false;
    // The clock of the game stands still from here, so a transition that counted game time would
    // never end.
    Engine::Clock::SetTimeScale(0);
    Core::StagehandHost()->StartRoutine(ShowThenHide("Window", world.Note("shown"), world.Note("hidden")));
    world.RunFrames(9);
    EXPECT_NEAR(window.CanvasGroup().opacity, 0.5f, 0.01f);
    world.RunFrames(13);
    EXPECT_EQ(world.journal, "shown");
    // Nine frames took the show only halfway, so a hide of the same length could not be over after
    // seven.
    world.RunFrames(7);
    EXPECT_EQ(world.journal, "shown hidden");
}

TEST(UIService, TheBackKeyEndsTypingFirstAndCanBeSwitchedOff)
{
    for (const bool isEnabled : {true, false}) {
        WindowWorld world(isEnabled ? "{}" : R"({"enableBack": false})");
        auto& window = world.Add<StandardWindow>("Window");
        window.ShowWithoutTransition();
        auto& field = Engine::SceneObject::Create("Field", &window.Object()).AddComponent<Engine::TextField>();
        Engine::Pointer::Select(&field.Object());
        field.BeginEdit();
        world.RunFrames(1);
        // The first Escape goes to the text field and ends the typing, whether or not the back key
        // is enabled. Only the second one reaches the window.
        Tap(world, Engine::Key::Escape);
        EXPECT_TRUE(window.IsVisible());
        Tap(world, Engine::Key::Escape);
        EXPECT_EQ(window.IsHidden(), isEnabled);
    }
}

TEST(UIService, AClickOrAWishBringsAWindowForward)
{
    WindowWorld world;
    auto& lower = world.Add<FreeWindow>("Lower");
    auto& upper = world.Add<FreeWindow>("Upper");
    auto& display = world.Add<HudWindow>("Display");
    for (Window* window : std::initializer_list<Window*>{&lower, &upper, &display})
        window->ShowWithoutTransition();
    Engine::PointerEvent click;
    // The click gives Lower the focus and moves it to the top, index 2 of three. Upper is then at
    // 0, so placing the display above it gives 1, still below Lower.
    lower.OnPointerClick(click);
    EXPECT_TRUE(lower.IsFocused() && !upper.IsFocused());
    EXPECT_EQ(lower.Object().SiblingIndex(), 2);
    display.PlaceAbove(upper);
    EXPECT_EQ(display.Object().SiblingIndex(), 1);
}

TEST(UIService, TheHistoryCanBeFilledAndCleared)
{
    WindowWorld world;
    auto& home = world.Add<StandardWindow>("Home");
    auto& store = world.Add<StandardWindow>("Store");
    // Home enters the history without being shown, as if the player had come from there.
    Core::UI()->PushWindowToHistory("Home");
    store.ShowWithoutTransition();
    // Returned is the window that comes next, not the one that is hidden.
    EXPECT_EQ(Core::UI()->HideCurrentFocusedWindow(), &home);
    world.Settle();
    EXPECT_TRUE(home.IsVisible());

    const auto args = std::make_shared<ShowCallArgs>();
    // Home would stay below Store in the history; with this, Store is the only entry left.
    args->clearHistoryWhenShown = true;
    store.Show(args);
    world.Settle();
    EXPECT_EQ(Core::UI()->GetWindowsHistory(), std::vector<IWindow*>{&store});
}

TEST(CanvasHierarchy, SplitsAndMergesRunsOfWindows)
{
    WindowWorld world(R"({"useCanvasHierarchy": true, "alternativeCanvases": [{"name": "wide"}]})");
    std::vector<HudWindow*> windows;
    // Offsets 0 and 2 share a canvas of order 0 at first. Then 1 comes between them and wants the
    // canvas "wide", so the run is split: 0 stays at order 0, 1 gets 10 and 2 moves to 20.
    for (const int place : {0, 2, 1}) {
        windows.push_back(&world.Add<HudWindow>(std::to_string(place), [place](HudWindow& window) {
            window.renderOffset = place;
            window.alternativeCanvas = place == 1 ? "wide" : "";
            window.visibleOnActivation = true;
        }));
        EXPECT_EQ(windows.back()->Canvas()->order, place == 1 ? 10 : 0);
    }
    EXPECT_EQ(windows[1]->Canvas()->order, 20);
    // Without the window in the middle, the outer two are neighbours again and share one canvas.
    // The hidden one waits on an inactive canvas of its own kind.
    windows[2]->HideWithoutTransition();
    EXPECT_EQ(windows[0]->Canvas(), windows[1]->Canvas());
    EXPECT_EQ(windows[2]->Canvas()->Object().Name(), "Canvas - wide(inactive)");
}

TEST(UIConfigNode, UpgradesAndRepairsItself)
{
    const TestWorld world;
    UIConfigNode node;
    PredefinedWindowsConfiguration& windows = node.predefinedWindowsConfiguration;
    windows.preloadedWindowsPrefabsPaths = {"A"};
    windows.activityWindow.windowPrefabPath = "A";
    windows.messageDialogPrefabPath = "B";
    node.mainCanvas.name = "Main";
    // True means that something was changed: "B" joins the preloaded paths, "A" is already there
    // and is not doubled, and the name becomes lower case. The second call finds nothing left to
    // do.
    EXPECT_TRUE(node.Validate());
    EXPECT_EQ(windows.preloadedWindowsPrefabsPaths, (std::vector<std::string>{"A", "B"}));
    EXPECT_EQ(node.mainCanvas.name, "main");
    EXPECT_FALSE(node.Validate());
}
