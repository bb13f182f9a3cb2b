/*
 * Lets small interface animations run in a bare world and checks the extremes or the values they
 * reach at given times. Sweeps and wobbles are sampled frame by frame, since their turning points
 * are what matters; bursts, loops and pulses are looked at after a set time. The components change
 * the position, turn or scale of their own object or of its children, so the tests read those
 * back.
 */
#include "Engine/Canvas/Layout/LayoutRect.h"
#include "Engine/Canvas/Picture.h"
#include "Game/Town/Shell/Effects/AnimRotation.h"
#include "Game/Town/Shell/Effects/AnimationMove.h"
#include "Game/Town/Shell/Effects/AnimationScale.h"
#include "Game/Town/Shell/Effects/ButtonShineSweepMasked.h"
#include "Game/Town/Shell/Effects/ButtonWoobleLoop.h"
#include "Game/Town/Shell/Effects/ScaleButton.h"
#include "Game/Town/Shell/Effects/Window_Confetti.h"
#include "GameWorld.h"

#include <gtest/gtest.h>

using namespace std::chrono_literals;

namespace {

Engine::LayoutRect& AddRect(const char* name, Vector2 size)
{
    auto& rect = SceneObject::Create(name).AddComponent<Engine::LayoutRect>();
    rect.SetSizeDelta(size);
    return rect;
}

// Counts direct children, whether shown or not, and adds those that are active; hidden flakes stay
// children of the window.
int CountActive(const SceneObject& parent)
{
    int count = 0;
    for (int i = 0; i < parent.ChildCount(); i++)
        count += parent.Child(i).IsActive();
    return count;
}

} // namespace

TEST(InterfaceEffects, StripeSweepsFromSideToSide)
{
    GameWorld world;
    // The stripe is 1.5 times as wide as the button and has 0.15 of its height, 9 for 60. For a
    // height of 10 that would be 1.5, but 2 is expected.
    for (const auto& [button, stripe] : {std::pair{Vector2{200, 60}, Vector2{300, 9}}, {{200, 10}, {300, 2}}}) {
        auto& rect = AddRect("Button", button);
        rect.Object().AddComponent<ButtonShineSweepMasked>();
        const auto& shine = *rect.Object().Find("ShineStripe")->GetComponent<Engine::LayoutRect>();
        EXPECT_EQ(shine.Size(), stripe);
        EXPECT_NEAR(shine.Object().LocalEulerAngles().z, 25, 0.01f);
        float farthestLeft = 0;
        float farthestRight = 0;
        for (int frame = 0; frame < 200; frame++) {
            world.RunFrames(1);
            farthestLeft = std::min(farthestLeft, shine.AnchoredPosition().x);
            farthestRight = std::max(farthestRight, shine.AnchoredPosition().x);
        }
        // Half the button and half the stripe, 100 + 150, make 250: at both ends the stripe has
        // passed the button's edge.
        EXPECT_NEAR(farthestLeft, -250, 1);
        EXPECT_NEAR(farthestRight, 250, 1);
    }
}

TEST(InterfaceEffects, ButtonsWobbleRoundTheirPlace)
{
    GameWorld world;
    auto& rect = AddRect("Button", {100, 100});
    rect.SetAnchoredPosition({30, 40});
    // A random start would make the samples differ from run to run.
    rect.Object().AddComponent<ButtonWoobleLoop>().randomStartPhase = false;
    float leastTurn = 0;
    float mostTurn = 0;
    float widest = 1;
    float highest = 0;
    for (int frame = 0; frame < 300; frame++) {
        world.RunFrames(1);
        // Angles may be read as 350 instead of -10; the signed difference from 0 keeps the least
        // and the most turn comparable.
        const float turn = Engine::DeltaAngle(0, rect.Object().LocalEulerAngles().z);
        leastTurn = std::min(leastTurn, turn);
        mostTurn = std::max(mostTurn, turn);
        widest = std::max(widest, rect.Object().LocalScale().x);
        highest = std::max(highest, rect.AnchoredPosition().y);
        EXPECT_EQ(rect.AnchoredPosition().x, 30);
    }
    EXPECT_NEAR(leastTurn, -10, 0.1f);
    EXPECT_NEAR(mostTurn, 10, 0.1f);
    EXPECT_NEAR(widest, 1.08f, 0.001f);
    // The button started at a height of 40, so it rises by 10 at most, while it never moves
    // sideways.
    EXPECT_NEAR(highest, 50, 0.1f);
}

TEST(InterfaceEffects, ConfettiBurstsAndGoesAway)
{
    GameWorld world;
    SceneObject& flake = AddRect("Flake", {10, 20}).Object();
    flake.AddComponent<Engine::Picture>();
    SceneObject& window = AddRect("Window", {800, 600}).Object();
    // The window stays off until the confetti has its flake and its colours, so that it does not
    // start without them.
    window.SetActive(false);
    auto& confetti = window.AddComponent<Window_Confetti>();
    confetti.pfConfetti = flake;
    confetti.colorArray = {{1, 0, 0, 1}};
    window.SetActive(true);
    // Repeated shows prove that the component can start again after it has switched itself off.
    for (int show = 0; show < 3; show++) {
        confetti.Show(4);
        world.Run(0.2s);
        EXPECT_GT(CountActive(window), 30);
        confetti.Show(100); // Changes nothing.
        world.Run(3.7s);
        // This is 3.9 s into a show of 4. By 6.9 s the last flakes must be gone, which would fail
        // if the second call had prolonged the show to 100.
        EXPECT_GT(CountActive(window), 0);
        world.Run(3s);
        EXPECT_EQ(CountActive(window), 0);
        EXPECT_FALSE(confetti.IsEnabled());
    }
    for (int i = 0; i < window.ChildCount(); i++) {
        // The flake is 10 wide, so its copies vary by up to a fifth either way.
        const float width = window.Child(i).GetComponent<Engine::LayoutRect>()->Size().x;
        EXPECT_TRUE(width >= 8 && width <= 12) << width;
    }
}

TEST(InterfaceEffects, MotionKeepsTimeAtAnyFrameRate)
{
    for (const double framesPerSecond : {30, 144}) {
        GameWorld world;
        world.SetFrameSeconds(1 / framesPerSecond);
        SceneObject& wheel = SceneObject::Create("Wheel");
        wheel.AddComponent<AnimRotation>().rotateSpeed = {0, 0.5f, 0};
        SceneObject& lift = SceneObject::Create("Lift");
        lift.AddComponent<AnimationMove>().moveOffset = {0, 4, 0};
        SceneObject& heart = SceneObject::Create("Heart");
        heart.AddComponent<AnimationScale>();
        world.Run(1s);
        // A speed of 0.5 gives 30 degrees in a second, as if it were added 60 times a second, at
        // both frame rates.
        EXPECT_NEAR(wheel.LocalEulerAngles().y, 30, 0.5f);
        EXPECT_NEAR(lift.LocalPosition().y, 4, 0.05f);
        EXPECT_NEAR(heart.LocalScale().x, 1, 0.02f);
        world.Run(0.5s);
        // The lift reached its full offset of 4 after one second and is half way back by now.
        EXPECT_NEAR(lift.LocalPosition().y, 2, 0.25f);
        EXPECT_NEAR(heart.LocalScale().x, 1.2f, 0.02f);
    }
}

TEST(InterfaceEffects, PulseEndsAfterOneCurve)
{
    GameWorld world;
    SceneObject& heart = SceneObject::Create("Heart");
    heart.SetLocalScale({2, 2, 2});
    auto& pulse = heart.AddComponent<ScaleButton>();
    pulse.animCurve = Curve::Linear(0, 1, 1.5f, 2);
    // Switched off first, so that PlayOnce has to switch the component on by itself.
    pulse.Disable();
    pulse.PlayOnce();
    world.Run(0.75s);
    // Half way through, the curve stands at 1.5 and multiplies the scale the heart had at the
    // start: 2 * 1.5 = 3.
    EXPECT_NEAR(heart.LocalScale().x, 3, 0.1f);
    world.Run(0.9s);
    EXPECT_FALSE(pulse.IsEnabled());
    // At 1.65 s the curve of 1.5 s is over. The heart keeps the size it ended with until Reset
    // brings back the first one.
    const Vector3 last = heart.LocalScale();
    world.Run(0.5s);
    EXPECT_EQ(heart.LocalScale(), last);
    pulse.Reset();
    EXPECT_EQ(heart.LocalScale(), (Vector3{2, 2, 2}));
}
