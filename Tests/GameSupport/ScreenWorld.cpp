/*
 * Lets a test use the game's windows as a player would: it looks objects up by name, clicks them
 * through the pointer and waits for the windows to rest. The constructor chooses the title and
 * writes a changed game scene into the test's content folder; Start loads it. Most waiting rests
 * on RunUntil, which runs frames until a condition holds or real time is up.
 */
#include "ScreenWorld.h"

#include "Engine/Application/Application.h"
#include "Engine/Canvas/Layout/LayoutRect.h"
#include "Engine/Canvas/Pointer.h"
#include "Engine/Display/Display.h"
#include "Engine/Store/Preferences.h"
#include "Game/Front/Monetisation/OwnCrossPromotion/DisplayAppPanel.h"
#include "Game/Front/Screens/Play/LoadingWindow.h"
#include "Game/Town/Shell/World/MultiProjectTypeConfig.h"
#include "Game/Town/Shell/World/SceneLoader.h"
#include "UI/Controls/Label.h"

#include <algorithm>
#include <regex>

namespace {

// Those that lie below the object and have the names on their way, in that order.
void Collect(SceneObject& object, std::string_view names, std::vector<SceneObject*>& found)
{
    // For "CarStoreWindow/Close" the first match cuts the names down to "Close", which is then
    // sought at any depth below. An object that does not match passes the names on unchanged. One
    // that bears the last name is taken, and nothing below it is searched.
    const std::size_t slash = names.find('/');
    if (object.Name() == names.substr(0, slash)) {
        if (slash == std::string_view::npos)
            return found.push_back(&object);
        names.remove_prefix(slash + 1);
    }
    for (int i = 0; i < object.ChildCount(); i++)
        Collect(object.Child(i), names, found);
}

// Queued windows count too, or the pause between two of them would pass for rest.
bool IsMoving(const Halvern::UI::IWindow* window)
{
    return window->IsShowing() || window->IsHiding() || window->IsRegisteredInShowQueue()
        || window->IsRegisteredInHideQueue();
}

} // namespace

ScreenWorld::ScreenWorld(const std::string& title, const std::string& world)
{
    // The title comes first, since the game scene is asked for right after it.
    if (!MultiProjectTypeConfig::ChooseTitle(title))
        throw std::runtime_error("There is no title " + title);
    gameScene = MultiProjectTypeConfig::GameScene();
    const std::string text = Resources::Read("Scenes/" + gameScene, {".json"}).value_or("");
    // The written copy hides the game's own scene file. A list such as "scenes": ["A", "B"]
    // becomes "scenes": ["Lawn"], so just the small world is named there.
    TestFolders::Write(folders.content / "Scenes" / (gameScene + ".json"),
        std::regex_replace(text, std::regex(R"("scenes": \[[^\]]*\])"), R"("scenes": [")" + world + R"("])"));
    Preferences::SetInt("IsFirstShow", 1);
    SetScreen(1280, 720);
}

ScreenWorld::~ScreenWorld()
{
    // Lifts the simulated screen, which would otherwise outlast this world.
    Engine::Display::SimulateScreen(std::nullopt);
}

void ScreenWorld::FindNoVideo()
{
    Engine::Application::OverrideReachability(Engine::Reachability::None);
    DisplayAppPanel::Instance()->contents.clear();
}

void ScreenWorld::Start()
{
    Launch(gameScene);
    RunFrames(2);
    // Both must hold: the scene change is over and its cover is hidden.
    if (!RunUntil([this] { return !SceneLoader::IsChangingScene() && Window<LoadingWindow>().IsHidden(); }))
        throw std::runtime_error("The loading cover stays.");
    Settle();
}

void ScreenWorld::Settle()
{
    // Throws after the ten seconds that RunUntil allows by default, so a window that never rests
    // fails the test.
    if (!RunUntil([] { return std::ranges::none_of(Core::UI()->GetWindows(), IsMoving); }))
        throw std::runtime_error("The windows do not come to rest.");
    RunFrames(1);
}

bool ScreenWorld::RunUntil(const std::function<bool()>& condition, double seconds)
{
    // The condition is asked before the first frame, so one that already holds costs none.
    for (const double end = Clock::RealTime() + seconds; !condition(); RunFrames(1)) {
        if (Clock::RealTime() > end)
            return false;
    }
    return true;
}

void ScreenWorld::SetScreen(int width, int height)
{
    Engine::ScreenInfo screen;
    screen.width = width;
    screen.height = height;
    screen.safeArea = {0, 0, static_cast<float>(width), static_cast<float>(height)};
    Engine::Display::SimulateScreen(screen);
}

SceneObject& ScreenWorld::Find(std::string_view names)
{
    std::vector<SceneObject*> found;
    for (auto* window : Core::UI()->GetWindows<Halvern::UI::Window>())
        Collect(window->Object(), names, found);
    if (found.empty())
        throw std::runtime_error("No window has \"" + std::string(names) + "\".");
    // A name can fit several objects; a hidden one is returned only when none is shown, so that
    // Shows can answer false instead of throwing.
    const auto shown = std::ranges::find_if(found, &SceneObject::IsActiveInTree);
    return shown == found.end() ? *found.front() : **shown;
}

std::string ScreenWorld::TextOf(std::string_view names)
{
    const auto* label = Find(names).GetComponentInChildren<Halvern::UI::Label>();
    if (!label)
        throw std::runtime_error("\"" + std::string(names) + "\" shows no text.");
    return label->Text();
}

Vector2 ScreenWorld::MiddleOf(const SceneObject& object)
{
    // The rectangle is in the object's own space, so its centre still has to be carried over to
    // the screen.
    const Vector2 middle = object.GetComponent<LayoutRect>()->Rectangle().Center();
    const Vector3 onScreen = object.ToWorld({middle.x, middle.y, 0});
    return {onScreen.x, onScreen.y};
}

void ScreenWorld::Click(const SceneObject& object)
{
    // Checked beforehand, because ClickAt hits whatever lies on top and a covered button would go
    // unnoticed.
    const SceneObject* onTop = Engine::Pointer::ObjectAt(MiddleOf(object));
    if (!onTop || !onTop->IsBelow(object))
        throw std::runtime_error("A click on " + object.Path() + " would hit " + (onTop ? onTop->Path() : "nothing"));
    ClickAt(MiddleOf(object));
    Settle();
}

void ScreenWorld::ClickAt(Vector2 screenPoint)
{
    Input::MoveMouse(screenPoint);
    Input::Press(MouseButton::Left);
    // The game needs a frame with the button down and another with it up to see a whole click.
    RunFrames(1);
    Input::Release(MouseButton::Left);
    RunFrames(1);
}

void ScreenWorld::Press(Key key)
{
    Input::Press(key);
    RunFrames(1);
    Input::Release(key);
    RunFrames(1);
    Settle();
}
