#include "Game/Town/Vehicles/Machines/SteeringWheel.h"

#include "Engine/Canvas/Canvas.h"
#include "Engine/Canvas/Layout/LayoutRect.h"
#include "Engine/Canvas/Picture.h"
#include "GameWorld.h"
#include "UI/Effects/Effect.h"

#include <gtest/gtest.h>

using namespace std::chrono_literals;

TEST(SteeringWheel, FollowsTheFingerRoundToItsStopAndSpringsBack)
{
    GameWorld world;
    SceneObject& screen = SceneObject::Create("Screen");
    screen.AddComponent<Engine::Canvas>();
    SceneObject& graphic = SceneObject::Create("Wheel", &screen);
    graphic.AddComponent<LayoutRect>().SetSize({600, 600});
    graphic.AddComponent<Picture>();
    const auto& beckoning = graphic.AddComponent<Halvern::Effects::Effect>();
    SceneObject& hint = SceneObject::Create("Hint", &screen);
    auto& wheel = graphic.AddComponent<SteeringWheel>();
    wheel.steeringWheelGraphic = graphic;
    wheel.tutorialObjects = {hint};
    float steering = 0;
    int gear = 0;
    bool isHeld = false;
    Subscriptions listening;
    wheel.CurrentSteerValueEvent.Subscribe(listening, [&](float value) { steering = value; });
    wheel.CurrentGearEvent.Subscribe(listening, [&](int value) { gear = value; });
    wheel.OnChangingSteeringWheelHoldEvent.Subscribe(listening, [&](bool value) { isHeld = value; });
    const auto moveTo = [&](float degrees, float pixels = 80) {
        const Vector3 place = graphic.Position() + Quaternion::Euler(0, 0, -degrees) * Vector3(0, pixels, 0);
        Input::MoveMouse({place.x, place.y});
        world.RunFrames(1);
        return steering;
    };
    world.RunFrames(2);
    moveTo(0);
    EXPECT_TRUE(hint.IsActive() && beckoning.IsEnabled());
    EXPECT_EQ(gear, -1);
    wheel.ChangeGearButton();

    Input::Press(MouseButton::Left);
    world.RunFrames(1);
    EXPECT_TRUE(isHeld);
    EXPECT_EQ(gear, 1);
    EXPECT_FALSE(hint.IsActive() || beckoning.IsEnabled() || SteeringWheel::ShowSteeringTutorial());
    EXPECT_EQ(moveTo(10), 0);
    EXPECT_NEAR(moveTo(60), 0.5f, 0.01f);
    EXPECT_NEAR(moveTo(90, 3), 0.5f, 0.01f);
    EXPECT_EQ(moveTo(170), 1);
    EXPECT_NEAR(moveTo(10), -0.6f, 0.01f);
    EXPECT_NEAR(moveTo(-40), -0.9f, 0.01f);

    Input::Release(MouseButton::Left);
    world.Run(0.2s);
    EXPECT_FALSE(isHeld);
    EXPECT_NEAR(steering, -0.5f, 0.05f);
    world.Run(0.3s);
    EXPECT_EQ(steering, 0);
}
