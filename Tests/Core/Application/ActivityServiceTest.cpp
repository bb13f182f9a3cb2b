/*
 * Checks that overlapping calls to enter and leave an activity share one window and that each
 * caller gets its answer. The fixture names a test UI service in the config, and that service
 * offers the window theWindow points to. Show and Hide only store their callbacks until a test
 * calls End(), so a test can act in the middle of a transition. The answers gather in journal as a
 * name with + for success or - for failure.
 */
#include "Core/Application/ActivityService.h"
#include "Core/Describe.h"
#include "Core/Services/Core.h"
#include "Core/Services/Interfaces/IUIService.h"
#include "Core/Services/ServiceMarks.h"
#include "Engine/Types/Types.h"
#include "TestSupport/TestFolders.h"
#include "TestSupport/TestWorld.h"

#include <gtest/gtest.h>

using namespace Halvern;

namespace {

// Appears and goes when the test says so; hiding it breaks off its appearance.
struct SlowWindow final : UI::IWindow, UI::PredefinedWindows::IActivityWindow {
    using Callback = std::function<void()>;

    bool IsVisible() const override { return isVisible; }
    void Show(Callback success, Callback fail) override
    {
        requests++;
        // The window is marked visible before the callback runs, so whoever is told already sees
        // the new state.
        succeed = [this, success] { isVisible = true, success(); };
        giveUp = fail;
    }
    void Hide(Callback success, Callback) override
    {
        requests++;
        // giveUp stays set after a completed Show, so the check of isVisible is what keeps a
        // finished appearance from being reported as failed. It is emptied first and can therefore
        // run only once.
        if (const auto abandoned = std::exchange(giveUp, {}); abandoned && !isVisible)
            abandoned();
        succeed = [this, success] { isVisible = false, success(); };
    }
    void ShowWithoutTransition(Callback success, Callback fail) override { Show(success, fail), End(); }
    void HideWithoutTransition(Callback success, Callback fail) override { Hide(success, fail), End(); }
    // The callback is taken out before it is called, so that a request made from inside it is not
    // overwritten. Needs a pending Show or Hide, since calling an empty std::function throws.
    void End() { std::exchange(succeed, {})(); }

    bool isVisible = false;
    int requests = 0;
    Callback succeed;
    Callback giveUp;
};
// The UI service is created from its type name in the config and cannot be handed the window, so
// it finds it here. Null stands for a UI without an activity window.
SlowWindow* theWindow = nullptr;

struct OneWindowUI final : AsyncCoreService<UI::IUIService> {
    void Initialize(std::function<void(bool)> callback) override { callback(true); }
    void Deinitialize(std::function<void()> callback) override { callback(); }
    std::vector<UI::IWindow*> GetWindows() const override
    {
        return theWindow ? std::vector<UI::IWindow*>{theWindow} : std::vector<UI::IWindow*>();
    }
    UI::IWindow* HideWindow(const std::string&) override { return nullptr; }
    UI::IWindow* GetCurrentFocusedWindow() const override { return theWindow; }
    UI::IWindow* HideCurrentFocusedWindow() override { return hidden = theWindow; }
    Engine::Event<UI::IWindow&>& WindowWillHide() override { return windowWillHide; }

    UI::IWindow* hidden = nullptr;
    Engine::Event<UI::IWindow&> windowWillHide;
};

struct ActivityTest : testing::Test {
    ActivityTest()
    {
        DescribeCore(Engine::Types::Registry());
        // The name must match uiModuleType in the config below. The type has to be registered
        // before a test first asks Core for a service.
        Engine::Types().Add<OneWindowUI>("Tests.OneWindowUI").Base<UI::IUIService>().With(RequiredServices<>());
        TestFolders::Write(folders.content / "Core/config.json",
            R"({"servicesFacade":{"servicesConfig":{"uiModuleType":"Tests.OneWindowUI"}}})");
        theWindow = &window;
    }
    // Runs before the members are destroyed. The window goes before the world, and the service
    // must not be left with a pointer to it.
    ~ActivityTest() override { theWindow = nullptr; }

    std::function<void(bool)> Note(const std::string& name)
    {
        return [this, name](bool result) { journal += name + (result ? "+ " : "- "); };
    }

    TestWorld world;
    TestFolders folders;
    SlowWindow window;
    std::string journal;
};

} // namespace

TEST_F(ActivityTest, TheWindowStaysUntilTheLastHasLeft)
{
    IActivityService& activity = *Core::Activity();
    activity.Enter(true, Note("a"));
    // The second caller joins the appearance already under way; a single End() answers both.
    activity.Enter(true, Note("b"));
    EXPECT_EQ(journal, "");
    window.End();
    EXPECT_EQ(journal, "a+ b+ ");
    activity.Exit(true, Note("c"));
    // One of two has left, so the window has not been asked to hide: the only request so far is
    // the Show. The caller who left waits for the hiding too.
    EXPECT_EQ(window.requests, 1);
    activity.Exit(true, Note("d"));
    EXPECT_EQ(journal, "a+ b+ ");
    window.End();
    EXPECT_EQ(journal, "a+ b+ c+ d+ ");
    EXPECT_FALSE(world.HasLogged("interfering"));

    // One exit too many fails at once, is logged, and must not push the count below zero.
    activity.Exit(true, Note("e"));
    EXPECT_EQ(journal, "a+ b+ c+ d+ e- ");
    EXPECT_TRUE(world.HasLogged("Trying to exit Activity when it was not entered.\n Semaphore exception: Value is 0"));
    EXPECT_FALSE(activity.IsEntered());
}

TEST_F(ActivityTest, LeavingWhileTheWindowAppearsLosesNobody)
{
    IActivityService& activity = *Core::Activity();
    activity.Enter(true, Note("a"));
    // Hiding breaks off the unfinished appearance. That fails "a" at once, while "b" waits for the
    // hiding to end.
    activity.Exit(true, Note("b"));
    EXPECT_EQ(journal, "a- ");
    window.End();
    EXPECT_EQ(journal, "a- b+ ");
    EXPECT_FALSE(world.HasLogged("interfering"));

    // With no window to wait for, entering and leaving succeed immediately.
    theWindow = nullptr;
    activity.Enter(true, Note("c"));
    activity.Exit(true, Note("d"));
    EXPECT_EQ(journal, "a- b+ c+ d+ ");
}

TEST_F(ActivityTest, TheBackKeyHidesTheFocusedWindow)
{
    Core::RequestBack();
    // The cast holds because the fixture's config makes OneWindowUI the UI service.
    EXPECT_EQ(static_cast<OneWindowUI*>(Core::UI())->hidden, theWindow);
}
