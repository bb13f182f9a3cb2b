/*
 * Checks that a gun echo picks its clip by the number of shots, 25 for the short one and 26 for
 * the long one, and sets it late. Each round must still lack the clip after 2.4 seconds and have
 * it after 2.6.
 */
#include "Game/Town/Shell/Weapons/GunEcho.h"

#include "Engine/Objects/Resources.h"
#include "Engine/Sound/AudioClip.h"
#include "Engine/Sound/AudioSource.h"
#include "GameWorld.h"

#include <gtest/gtest.h>

using namespace std::chrono_literals;

TEST(GunEcho, AnswersLateAndLongerAfterMoreThan25Shots)
{
    GameWorld world;
    auto& echo = SceneObject::Create("Echo").AddComponent<GunEcho>();
    echo.audioSource = echo.Object().AddComponent<Engine::AudioSource>();
    echo.shortEcho = Resources::Load<Engine::AudioClip>("Sounds/Screens/Click");
    echo.longEcho = Resources::Load<Engine::AudioClip>("Sounds/Screens/WheelWin");
    for (const auto& [shots, clip] : {std::pair{25, echo.shortEcho}, {26, echo.longEcho}}) {
        echo.StartEcho(shots);
        world.Run(2.4s);
        EXPECT_NE(echo.audioSource->clip, clip);
        world.Run(0.2s);
        EXPECT_EQ(echo.audioSource->clip, clip);
    }
}
