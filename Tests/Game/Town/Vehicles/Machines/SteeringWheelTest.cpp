/*
 * Feeds simulated touches to a steering wheel on a canvas and checks the steering, gear and hold
 * values that it reports through its events. The lambdas copy each reported value into a local, so
 * an expectation sees the latest one after a frame has run. Steering runs from -1 to 1 and follows
 * the sideways travel of the finger since it came down.
 */
#include "Game/Town/Vehicles/Machines/SteeringWheel.h"

#include "Engine/Canvas/Canvas.h"
#include "Engine/Canvas/Layout/LayoutRect.h"
#include "Engine/Canvas/Picture.h"
#include "GameWorld.h"
#include "UI/Effects/Effect.h"

#include <gtest/gtest.h>

using namespace std::chrono_literals;
using Engine::TouchPhase;

TEST(SteeringWheel, FollowsTheFingerFromWhereverItCameDownAndSpringsBack)
{
    GameWorld world;
    SceneObject& screen = SceneObject::Create("Screen");
    screen.AddComponent<Engine::Canvas>().referenceSize = {960, 540};
    SceneObject& graphic = SceneObject::Create("Wheel", &screen);
    graphic.AddComponent<LayoutRect>().SetSize({240, 240});
    graphic.AddComponent<Picture>();
    const auto& beckoning = graphic.AddComponent<Halvern::Effects::Effect>();
    SceneObject& hint = SceneObject::Create("Hint", &screen);
    auto& wheel = graphic.AddComponent<SteeringWheel>();
    wheel.steeringWheelGraphic = graphic;
    wheel.tutorialObjects = {hint};
    wheel.maximumSteeringAngle = 90;
    float steering = 0;
    int gear = 0;
    bool isHeld = false;
    Subscriptions listening;
    wheel.CurrentSteerValueEvent.Subscribe(listening, [&](float value) { steering = value; });
    wheel.CurrentGearEvent.Subscribe(listening, [&](int value) { gear = value; });
    wheel.OnChangingSteeringWheelHoldEvent.Subscribe(listening, [&](bool value) { isHeld = value; });
    world.RunFrames(2);
    EXPECT_TRUE(hint.IsActive() && beckoning.IsEnabled());
    EXPECT_EQ(gear, -1);
    // The gear starts at -1 and one press turns it to 1, which the loop then expects on each grip.
    wheel.ChangeGearButton();

    const Vector2 hub{graphic.Position().x, graphic.Position().y};
    // The grips are above the hub, exactly on it and to its lower right. On the hub there is no
    // direction from centre to finger, so the steering cannot rest on that angle.
    for (const Vector2 grip : {Vector2{0, 100}, Vector2{}, Vector2{60, -80}}) {
        SCOPED_TRACE(grip.y);
        const auto slide = [&](Vector2 way) {
            Input::SetTouch(1, TouchPhase::Moved, hub + grip + way);
            world.RunFrames(1);
            return steering;
        };
        Input::SetTouch(1, TouchPhase::Began, hub + grip);
        world.RunFrames(1);
        EXPECT_TRUE(isHeld);
        EXPECT_EQ(gear, 1);
        EXPECT_FALSE(hint.IsActive() || beckoning.IsEnabled() || SteeringWheel::ShowSteeringTutorial());
        EXPECT_EQ(steering, 0);
        EXPECT_NEAR(slide({-20, 5}), -0.21f, 0.01f);
        EXPECT_NEAR(slide({20, 70}), 0.21f, 0.01f);
        // A slide of 300 is cut off at full lock. Coming back to the sideways start must then give
        // exactly 0, so the excess is not stored up.
        EXPECT_EQ(slide({300, 0}), 1);
        EXPECT_EQ(slide({0, -10}), 0);
        slide({-300, 0});

        // The ball of the thumb.
        Input::SetTouch(2, TouchPhase::Began, hub);
        // Finger 1 is still down at full left. A second finger that lands and lifts must neither
        // take over the steering nor end the hold.
        world.RunFrames(1);
        Input::SetTouch(2, TouchPhase::Ended, hub + Vector2{50, 0});
        world.RunFrames(1);
        EXPECT_TRUE(isHeld);
        EXPECT_EQ(steering, -1);

        Input::SetTouch(1, TouchPhase::Ended, hub);
        world.RunFrames(1);
        EXPECT_FALSE(isHeld);
        // The wheel must be back at exactly 0 within 0.3 s, and the next grip starts from there.
        world.Run(0.3s);
        EXPECT_EQ(steering, 0);
    }
}
