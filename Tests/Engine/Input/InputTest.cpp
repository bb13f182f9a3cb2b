/*
 * Checks what Input reports after keys, buttons, touches and the mouse were changed from outside.
 * Such changes wait until the next frame begins, and the tests look at how several of them in
 * between are summed up, withheld or cancelled. The last test feeds Input from a script through
 * InputPlayback instead of calling it directly.
 */
#include "Engine/Input/Input.h"

#include "Engine/Input/Playback.h"
#include "Engine/Names.h"
#include "TestSupport/TestWorld.h"

#include <gtest/gtest.h>

using namespace Engine;

TEST(Input, KeysChangeAtTheBeginningOfAFrame)
{
    TestWorld world;
    Input::Press(Key::W);
    EXPECT_FALSE(Input::IsHeld(Key::W));
    world.RunFrames(1);
    EXPECT_TRUE(Input::WasPressed(Key::W) && Input::IsHeld(Key::W));
    world.RunFrames(1);
    EXPECT_TRUE(!Input::WasPressed(Key::W) && Input::IsHeld(Key::W));

    // Both changes fall between two frames and neither is lost: the key was released and pressed
    // in the same frame. The last change decides whether it is held, so W is and the mouse button
    // below is not.
    Input::Release(Key::W);
    Input::Press(Key::W);
    Input::Press(MouseButton::Left);
    Input::Release(MouseButton::Left);
    world.RunFrames(1);
    EXPECT_TRUE(Input::WasReleased(Key::W) && Input::WasPressed(Key::W) && Input::IsHeld(Key::W));
    EXPECT_TRUE(Input::WasPressed(MouseButton::Left) && Input::WasReleased(MouseButton::Left));
    EXPECT_FALSE(Input::IsHeld(MouseButton::Left));
}

TEST(Input, AShortTapShowsItsBeginningAndItsEnd)
{
    TestWorld world;
    // Two taps of one finger, both over before the first frame runs.
    for (const float x : {10.0f, 20.0f}) {
        Input::SetTouch(3, TouchPhase::Began, {x, 0});
        Input::SetTouch(3, TouchPhase::Moved, {x + 5, 0});
        Input::SetTouch(3, TouchPhase::Ended, {x + 5, 0});
    }
    std::vector<std::pair<TouchPhase, float>> seen;
    // The move is merged into the beginning, so the first tap shows at 15 and not at 10. Its end
    // waits for a later frame, and the second tap waits for that end. Six frames are more than the
    // four phases need, so a surplus one would be seen.
    for (int frame = 0; frame < 6; frame++) {
        world.RunFrames(1);
        for (const Touch& touch : Input::Touches())
            seen.emplace_back(touch.phase, touch.position.x);
    }
    const std::vector<std::pair<TouchPhase, float>> expected = {
        {TouchPhase::Began, 15}, {TouchPhase::Ended, 15}, {TouchPhase::Began, 25}, {TouchPhase::Ended, 25}};
    EXPECT_EQ(seen, expected);
}

TEST(Input, WithheldInputComesBackWithTheNextReading)
{
    TestWorld world;
    Input::Press(Key::Escape);
    Input::SetTouch(1, TouchPhase::Began, {1, 1});
    world.RunFrames(1);
    // Hides the input for the rest of this frame at once. The next frame shows what is still held,
    // but not the press again.
    Input::Withhold();
    EXPECT_FALSE(Input::WasPressed(Key::Escape) || Input::IsHeld(Key::Escape) || !Input::Touches().empty());
    world.RunFrames(1);
    EXPECT_TRUE(!Input::WasPressed(Key::Escape) && Input::IsHeld(Key::Escape) && Input::Touches().size() == 1);
}

TEST(Input, LosingFocusLetsGoOfAll)
{
    TestWorld world;
    Input::Press(Key::LeftShift);
    Input::Press(MouseButton::Right);
    Input::SetTouch(1, TouchPhase::Began, {1, 1});
    world.RunFrames(1);
    // Begins after the last frame, so nobody has seen this touch yet. Losing focus drops it
    // altogether, while the first one is reported once more as cancelled.
    Input::SetTouch(2, TouchPhase::Began, {1, 1});
    World::Current().Focus(false);
    world.RunFrames(1);
    EXPECT_TRUE(Input::WasReleased(Key::LeftShift) && Input::WasReleased(MouseButton::Right));
    ASSERT_EQ(Input::Touches().size(), 1u);
    EXPECT_EQ(Input::Touches()[0].phase, TouchPhase::Cancelled);
    world.RunFrames(1);
    EXPECT_TRUE(Input::Touches().empty());
}

TEST(Input, PlaysBackATextAtItsTimes)
{
    TestWorld world;
    // Each line has a time in seconds and a command. Lines need not be in order of time, and
    // comments, empty lines and both kinds of line end are accepted.
    const InputPlayback playback(
        "# Walk, then look around.\n0.1 key press W\n\n0.2 key release W\r\n"
        "0.1 mouse to 100 50\n0.2 mouse by -10 5\n0 text Grüße an alle\n0.3 touch 1 Began 5 6\n0.3 wheel 0 -1");
    world.RunFrames(1);
    EXPECT_EQ(Input::TypedText(), "Grüße an alle");
    // Frames are 0.02 seconds apart and the first one read time 0, so five more reach 0.1, and the
    // fives below reach 0.2 and 0.3.
    world.RunFrames(5);
    EXPECT_TRUE(Input::WasPressed(Key::W));
    EXPECT_EQ(Input::MousePosition(), Vector2(100, 50));
    Clock::SetTimeScale(0);
    world.RunFrames(5);
    EXPECT_TRUE(Input::WasReleased(Key::W)) << "Input goes on while game time stands still.";
    EXPECT_EQ(Input::MousePosition(), Vector2(90, 55));
    EXPECT_EQ(Input::MouseMovement(), Vector2(-10, 5));
    world.RunFrames(5);
    EXPECT_EQ(Input::Wheel(), Vector2(0, -1));
    EXPECT_EQ(Input::Touches().size(), 1u);

    // Each line has one mistake: no number as time, no command, an unknown key, an unknown action,
    // a missing button, too few numbers, too many, an unknown device.
    for (const char* line : {"x key press W", "1", "1 key press Ä", "1 key hold W", "1 mouse press", "1 mouse to 1",
             "1 wheel 1 2 3", "1 pedal 4"}) {
        try {
            const InputPlayback broken("# First\n" + std::string(line));
            ADD_FAILURE() << line;
        } catch (const std::runtime_error& error) {
            EXPECT_TRUE(std::string(error.what()).starts_with("Line 2 ")) << error.what();
        }
    }
}
