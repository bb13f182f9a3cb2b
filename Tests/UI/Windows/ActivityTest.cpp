/*
 * Enters and leaves the activity and checks when each caller gets its answer and whether the
 * activity window is still up. The answers go into the journal of the world in the order in which
 * they arrive. Many of them wait for the window, so checks stand before and after Settle to tell
 * an answer given at once from one that had to wait.
 */
#include "WindowWorld.h"

#include "Core/Services/Interfaces/IActivityService.h"
#include "UI/Windows/Predefined/ActivityWindow.h"
#include "UI/Windows/StandardWindow.h"

#include <stdexcept>

using namespace Halvern;
using UI::PredefinedWindows::ActivityWindow;

namespace {

struct ActivityTest : testing::Test {
    // Writes the name with "+" for true and "-" for false, so "a+ b-" means that a succeeded and
    // then b failed.
    std::function<void(bool)> Note(const std::string& name)
    {
        return [this, name](bool result) { world.Note(name + (result ? "+" : "-"))(); };
    }

    WindowWorld world;
    IActivityService& activity = *Core::Activity();
    ActivityWindow& window = *Core::UI()->GetWindow<ActivityWindow>();
};

} // namespace

TEST_F(ActivityTest, TheWindowStaysUntilTheLastHasLeft)
{
    activity.Enter(true, Note("a"));
    activity.Enter(true, Note("b"));
    EXPECT_EQ(world.journal, "");
    world.Settle();
    EXPECT_EQ(world.journal, "a+ b+");
    activity.Exit(true, Note("c"));
    Core::RequestBack();
    world.Settle();
    EXPECT_TRUE(window.IsVisible());
    // Two have entered, so the first Exit and the back key leave the window up; c is answered
    // together with d.
    activity.Exit(true, Note("d"));
    EXPECT_EQ(world.journal, "a+ b+");
    world.Settle();
    EXPECT_EQ(world.journal, "a+ b+ c+ d+");
    EXPECT_TRUE(window.IsHidden());

    // Nobody is inside any more, so this one fails at once, without a Settle.
    activity.Exit(true, Note("e"));
    EXPECT_EQ(world.journal, "a+ b+ c+ d+ e-");
    EXPECT_TRUE(world.HasLogged("Trying to exit Activity when it was not entered.\n Semaphore exception: Value is 0"));
    EXPECT_FALSE(activity.IsEntered());
}

TEST_F(ActivityTest, LeavingWhileTheWindowAppearsLosesNobody)
{
    activity.Enter(true, Note("a"));
    activity.Exit(true, Note("b"));
    // The Exit makes the waiting Enter fail at once, but is itself answered only after the window
    // has gone.
    EXPECT_EQ(world.journal, "a-");
    world.Settle();
    EXPECT_EQ(world.journal, "a- b+");

    // With no window left to wait for, both are answered immediately.
    Core::UI()->UnloadAndUnregisterWindow(&window);
    activity.Enter(true, Note("c"));
    activity.Exit(true, Note("d"));
    EXPECT_EQ(world.journal, "a- b+ c+ d+");
}

TEST_F(ActivityTest, AHideThatStillWaitsDoesNotUncoverTheNextActivity)
{
    activity.Enter(false);
    // The show of another window keeps the hide of the activity waiting, so the next Enter can
    // still overtake it.
    world.Add<UI::StandardWindow>("Busy").Show();
    activity.Exit(true, Note("exit"));
    activity.Enter(true, Note("enter"));
    world.Settle();
    EXPECT_EQ(world.journal, "exit- enter+");
    EXPECT_TRUE(window.IsVisible());
}

TEST_F(ActivityTest, ARestartAnswersWhoeverEntersOrLeaves)
{
    activity.Enter();
    activity.Enter(true, Note("enter"));
    activity.Exit(true, Note("exit"));
    Core::Deinitialize();
    Core::Initialize();
    world.Settle();
    // Those who still wait are answered with false by the restart; nobody is forgotten.
    EXPECT_EQ(world.journal, "exit- enter-");
}

TEST_F(ActivityTest, OneWhoThrowsKeepsNobodyElseWaiting)
{
    world.ExpectProblem("An exception left a callback of the activity: No door.");
    const auto stumble = [](bool) { throw std::runtime_error("No door."); };
    activity.Enter(true, stumble);
    activity.Enter(true, Note("enter"));
    world.Settle();
    activity.Exit(true, stumble);
    activity.Exit(true, Note("exit"));
    world.Settle();
    EXPECT_EQ(world.journal, "enter+ exit+");
}
