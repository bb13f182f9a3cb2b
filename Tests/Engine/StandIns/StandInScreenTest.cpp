#include "Engine/StandIns/StandInScreen.h"

#include "Engine/Canvas/Layout/LayoutRect.h"
#include "Engine/Canvas/Picture.h"
#include "Engine/Canvas/Pointer.h"
#include "Engine/Display/Display.h"
#include "Engine/Input/Input.h"
#include "Engine/Names.h"
#include "Engine/Types/Types.h"
#include "TestSupport/TestFolders.h"
#include "TestSupport/TestWorld.h"

#include <gtest/gtest.h>

#include <optional>

using namespace Engine;
using namespace std::chrono_literals;

namespace {

class StandIns : public testing::Test {
protected:
    StandInScreen& Show(StandInRequest request)
    {
        StandInScreen& screen = StandInScreen::Show(std::move(request), [this](const StandInAnswer& answer) {
            answers++;
            last = answer;
        });
        world.RunFrames(2);
        return screen;
    }
    void Type(Key key)
    {
        // Press and release lie in different frames, so that whoever looks at the keys once a
        // frame gets to see both.
        Input::Press(key);
        world.RunFrames(1);
        Input::Release(key);
        world.RunFrames(1);
    }
    void Click(const SceneObject& control)
    {
        // The rectangle is in the control's own coordinates. Those of the world serve as the
        // mouse's place, so this needs a canvas whose units are the screen's pixels.
        const Vector2 middle = control.GetComponent<LayoutRect>()->Rectangle().Center();
        const Vector3 place = control.ToWorld({middle.x, middle.y, 0});
        Input::MoveMouse({place.x, place.y});
        Input::Press(MouseButton::Left);
        world.RunFrames(1);
        Input::Release(MouseButton::Left);
        world.RunFrames(1);
    }

    TestWorld world;
    int answers = 0;
    StandInAnswer last;
};

// A game that looks at the keys by itself.
struct KeyWatcher : Component {
    void OnUpdate() override { hasSeen = hasSeen || Input::WasPressed(Key::Escape); }
    bool hasSeen = false;
};

} // namespace

TEST_F(StandIns, AWholeScreenIsAnsweredByButtonsAndKeysWhileTheInterfaceIsOff)
{
    Types::Registry().Add<KeyWatcher>("Tests.KeyWatcher").Base<Component>();
    const auto& game = SceneObject::Create("Game").AddComponent<KeyWatcher>();
    // Neither the switched-off pointer nor the standing time may keep the screen from being
    // answered.
    Pointer::SetEnabled(false);
    Clock::SetTimeScale(0);
    const StandInRequest question{.title = "Rate us?", .text = "Please.", .buttons = {"Yes", "Later", "Never"}};

    Click(Show(question).buttons->Child(2));
    EXPECT_EQ(last.button, 2);
    Show(question);
    Type(Key::Return);
    EXPECT_EQ(last.button, 0);
    Show(question);
    Type(Key::Escape);
    EXPECT_EQ(last.button, StandInAnswer::Closed);
    EXPECT_EQ(answers, 3);
    EXPECT_FALSE(StandInScreen::Current());
    // The screen keeps Escape to itself; the same key reaches the game once no screen is left.
    EXPECT_FALSE(game.hasSeen);
    Type(Key::Escape);
    EXPECT_TRUE(game.hasSeen);
}

TEST_F(StandIns, TheCountdownRunsInRealTimeAndHoldsTheScreen)
{
    Clock::SetTimeScale(0.5f);
    const StandInRequest advertisement{.closing = StandInClosing::AfterCountdown, .countdown = 5, .pausesGame = true};
    StandInScreen& screen = Show(advertisement);
    EXPECT_EQ(Clock::TimeScale(), 0);
    // Time stands for the game, yet the countdown runs: after four of five seconds neither key nor
    // mark closes.
    world.Run(4s);
    Type(Key::Escape);
    Click(*screen.closingMark);
    EXPECT_EQ(answers, 0);
    Clock::SetTimeScale(0.25f); // As a window does that closes below.
    world.RunFrames(1);
    EXPECT_EQ(Clock::TimeScale(), 0);
    world.Run(1s);
    Click(*screen.closingMark);
    EXPECT_EQ(answers, 1);
    EXPECT_TRUE(last.hasCountdownEnded);
    // The scale set meanwhile was held back, and closing brings in 0.25 rather than the 0.5 from
    // before the screen.
    EXPECT_EQ(Clock::TimeScale(), 0.25f);

    StandInRequest rewarded = advertisement;
    rewarded.closing = StandInClosing::Always;
    Show(rewarded);
    // May be closed at once, and the answer tells that the five seconds were not waited for.
    Type(Key::Escape);
    EXPECT_EQ(answers, 2);
    EXPECT_FALSE(last.hasCountdownEnded);
}

TEST_F(StandIns, SwitchesTellHowTheyWereLeft)
{
    // Crashes and Statistics begin off. Two clicks turn Ads off and Statistics on, while Crashes
    // is left alone.
    StandInScreen& screen = Show({.buttons = {"Save"}, .switches = {{"Ads", true}, {"Crashes"}, {"Statistics"}}});
    Click(screen.switches->Child(0));
    Click(screen.switches->Child(2));
    Type(Key::Return);
    ASSERT_EQ(last.switches.size(), 3);
    EXPECT_FALSE(last.switches[0].isOn || last.switches[1].isOn);
    EXPECT_TRUE(last.switches[2].isOn);
}

TEST_F(StandIns, AStripStaysAndLeavesTheRestToTheGame)
{
    StandInScreen& strip = Show({.title = "Other game", .buttons = {"Get"}, .place = StandInPlace::Bottom});
    EXPECT_FALSE(StandInScreen::Current());
    Click(strip.buttons->Child(0));
    Click(strip.buttons->Child(0));
    EXPECT_EQ(answers, 2);
    const auto& screen = Display::Screen();
    EXPECT_FALSE(Pointer::ObjectAt({screen.width / 2.0f, screen.height / 2.0f}));
    EXPECT_TRUE(Pointer::ObjectAt({screen.width / 2.0f, 5}));
    strip.Close();
    world.RunFrames(1);
    EXPECT_FALSE(Pointer::ObjectAt({screen.width / 2.0f, 5}));
}

TEST_F(StandIns, ALongTextShrinksToTheScreen)
{
    std::string text;
    for (int i = 0; i < 200; i++)
        text += "All of this must be readable. ";
    const StandInScreen& screen = Show({.title = "Terms", .text = text, .buttons = {"Accept"}});
    // The scale is what shrinks, so it has to be multiplied in. The 0.9 below keeps it from
    // shrinking further than needed.
    const float height = screen.panel->Size().y * screen.panel->Object().LocalScale().y;
    EXPECT_LE(height, screen.safeArea->Size().y);
    EXPECT_GT(height, screen.safeArea->Size().y * 0.9f);
}

TEST_F(StandIns, APictureOrAVideoIsShownAboveTheCard)
{
    const TestFolders folders;
    const auto file = (folders.persistent / "film.y4m").string();
    // One frame: 16 * 8 bytes of brightness and half as many again for colour, 192 in all, grey
    // throughout.
    TestFolders::Write(file, "YUV4MPEG2 W16 H8 F10:1 Ip A1:1 C420jpeg\nFRAME\n" + std::string(16 * 8 * 3 / 2, '\x80'));
    StandInScreen& screen = Show({.title = "Other game", .file = file});
    ASSERT_TRUE(screen.picture->Object().IsActiveInTree());
    EXPECT_EQ(screen.picture->texture->Width(), 16);
    EXPECT_GT(screen.picture->texture->Pixels()[0], 100);
    EXPECT_EQ(screen.panel->Pivot().y, 0);

    TestFolders::Write(file, "P5 2 2 255\nabcd"); // A picture, but of a kind that no server should send.
    for (const std::string& unfit : {file, std::string("/nowhere.png")}) {
        EXPECT_FALSE(Show({.title = "Other game", .file = unfit}).picture->Object().IsActive());
        EXPECT_TRUE(world.HasLogged("is no video that can be played."));
    }
}
