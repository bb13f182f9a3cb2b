/*
 * Runs tweens in a TestWorld and checks the values they hand on, what they do to their object and
 * when they end. A tween steps as the world runs frames, so the tests start their tweens first and
 * then run frames or seconds. Unless a test sets another length, a frame lasts 0.02 s, so 25
 * frames make half a second.
 */
#include "Engine/Animation/Tweens/Tween.h"

#include "Engine/Names.h"
#include "TestSupport/TestWorld.h"

#include <gtest/gtest.h>

using namespace Engine;

TEST(Tween, GoesThroughItsLegsInItsLoops)
{
    struct Case {
        TweenLoop loop;
        int loops;
        double seconds;
        // What the setter received last. One way takes 3 s, so to and fro repeats after 6 s: 303.5
        // s leaves 3.5 s, which is 0.5 s into the way back from -10 at 10 units a second, hence
        // -5.
        float value;
    };
    // 0 to 10 in 1 s, then to -10 in 2 s.
    for (const auto& [loop, loops, seconds, value] : {Case{TweenLoop::Restart, 1, 0.5, 5},
             {TweenLoop::Restart, 1, 2, 0}, {TweenLoop::Restart, 1, 9, -10}, {TweenLoop::Restart, 2, 3.5, 5},
             {TweenLoop::ToAndFro, 2, 4, 0}, {TweenLoop::ToAndFro, 2, 5.5, 5}, {TweenLoop::ToAndFro, 2, 9, 0},
             {TweenLoop::ToAndFro, 3, 9, -10}, {TweenLoop::Restart, TweenOptions::Endless, 300.5, 5},
             {TweenLoop::ToAndFro, TweenOptions::Endless, 303.5, -5}}) {
        // Short and long frames must arrive at the same value at the same time.
        for (const double frame : {0.02, 0.25}) {
            TestWorld world;
            world.SetFrameSeconds(frame);
            float now = 0;
            int completed = 0;
            const Tween tween = Tween::Start(SceneObject::Create("Thing"), 0, {{10, 1}, {-10, 2}},
                [&](float next) { now = next; }, {Ease::Linear, loops, loop, [&] { completed++; }});
            world.Run(std::chrono::duration<double>(seconds));
            EXPECT_NEAR(now, value, 0.01f) << seconds;
            // An endless tween never completes; one that ended must have said so exactly once,
            // however long the world ran on.
            EXPECT_EQ(completed, tween.IsRunning() ? 0 : 1);
        }
    }
}

TEST(Tween, MovesScalesAndTurnsItsObject)
{
    TestWorld world;
    SceneObject& thing = SceneObject::Create("Thing");
    thing.SetLocalPosition({1, 0, 0});
    Tween::Move(thing, {3, 4, 0}, 1, {Ease::InOutSine});
    Tween::Scale(thing, {1, 2, 1}, 1, {Ease::InOutSine});
    Tween::TurnZ(thing, -90, 1, {Ease::InOutSine});
    world.RunFrames(25);
    EXPECT_LT(Distance(thing.LocalPosition(), {2, 2, 0}), 0.001f);
    EXPECT_NEAR(thing.LocalScale().y, 1.5f, 0.001f);
    // Half of the turn to -90 is -45, which the Euler angles give as 315.
    EXPECT_NEAR(thing.LocalEulerAngles().z, 315, 0.1f);
    world.RunFrames(25);
    EXPECT_LT(Distance(thing.LocalPosition(), {3, 4, 0}), 0.001f);
}

TEST(Tween, GoesOnInRealTimeWhileTheGameStandsStill)
{
    TestWorld world;
    SceneObject& object = SceneObject::Create("Thing");
    Clock::SetTimeScale(0);
    Tween::Move(object, {1, 0, 0}, 0.1f);
    // Ten frames are 0.2 s of real time, enough for either tween, but the one without this flag
    // follows the stopped clock.
    Tween::Scale(object, {2, 2, 2}, 0.1f, {.isInRealTime = true});
    world.RunFrames(10);
    EXPECT_EQ(object.LocalPosition().x, 0);
    EXPECT_EQ(object.LocalScale().x, 2);
}

TEST(Tween, EndsWhenKilledOrWithItsObject)
{
    TestWorld world;
    SceneObject& thing = SceneObject::Create("Thing");
    int steps = 0;
    const auto start = [&] {
        return Tween::Start(thing, 0, {{1, 1}}, [&](float) { steps++; }, {.loops = TweenOptions::Endless});
    };
    Tween first = start();
    Tween second = start();
    world.RunFrames(1);
    EXPECT_EQ(steps, 2);
    first.Kill();
    world.RunFrames(1);
    EXPECT_EQ(steps, 3);
    Tween::KillAll(thing);
    EXPECT_FALSE(second.IsRunning());
    second = start();
    Destroy(&thing);
    world.RunFrames(5);
    // Destroy takes effect only during the first of the five frames, so the tween makes one more
    // step, from 3 to 4.
    EXPECT_EQ(steps, 4);
    EXPECT_FALSE(second.IsRunning());
}
