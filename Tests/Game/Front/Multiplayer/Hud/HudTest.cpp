/*
 * Tests three parts of the multiplayer overlay by running frames and reading the resulting
 * widgets. The loading screen is checked against the clock until it removes itself, the minimap
 * mark once for each kind of owner, and the waypoint marker by moving a plot around the player.
 * The marker needs a camera tagged as the main one, a player and a property area to be in the
 * world before it can show anything.
 */
#include "../Widgets/OverlayWorld.h"
#include "Core/Services/Core.h"
#include "Core/Services/Interfaces/ILocalizationService.h"
#include "Engine/Canvas/Picture.h"
#include "Engine/Display/Display.h"
#include "Engine/Render/Camera.h"
#include "Game/Front/Multiplayer/Building/PropertyArea.h"
#include "Game/Front/Multiplayer/Hud/LoadingScreen.h"
#include "Game/Front/Multiplayer/Hud/PlayerMiniMapCircle.h"
#include "Game/Front/Multiplayer/Hud/UIWaypoint.h"
#include "Game/Town/People/PlayerAI.h"

#include <gtest/gtest.h>

using namespace std::chrono_literals;

TEST(LoadingScreen, ShowsItsTextsInTurnAndGoes)
{
    GameWorld world;
    // Held as a Ref because the screen destroys its own object; the last check relies on the Ref
    // turning false.
    const Ref screen(world.Spawn("Multiplayer/Hud/LoadingScreen").GetComponent<LoadingScreen>());
    world.Run(0.1s);
    EXPECT_TRUE(screen->loadingScreenPicture->texture);
    EXPECT_EQ(screen->loadingTexts.size(), 4u);
    // Walks over a copy, since the frames run inside the loop belong to the screen that owns the
    // list. The checks fall at 2.1, 4.1, 6.1 and 8.1 seconds, a tenth after each change, and by
    // 8.3 the screen is gone.
    for (const std::string& key : std::vector(screen->loadingTexts)) {
        world.Run(2s);
        EXPECT_EQ(screen->loadingText->Text(), Core::Localization()->GetString(key));
    }
    world.Run(0.2s);
    EXPECT_FALSE(screen);
}

TEST(PlayerMiniMapCircle, ColoursPlayersAndLeavesBotsOut)
{
    struct Case {
        bool isPlayer, isBot;
    };
    for (const auto [isPlayer, isBot] : {Case{true, false}, {false, false}, {false, true}}) {
        GameWorld world;
        SceneObject& body = world.Spawn("Multiplayer/Hud/MiniMapMark");
        auto& mark = *body.GetComponent<PlayerMiniMapCircle>();
        mark.isPlayer = isPlayer;
        if (isBot) {
            auto& bot = body.AddComponent<PlayerAI>();
            // The component is switched off so that the body doesn't start acting as a bot; the
            // flag alone has to mark it as one.
            bot.SetEnabled(false);
            bot.isSetAsAi = true;
        }
        world.RunFrames(2);
        EXPECT_EQ(mark.MiniMap->IsActive(), isPlayer);
        // A bot's circle is removed altogether. This is an ASSERT because the colour check below
        // goes through the pointer.
        ASSERT_EQ(!mark.PlayerCicle, isBot);
        if (!isBot)
            EXPECT_EQ(mark.PlayerCicle->color, isPlayer ? mark.PlayerCircleColor : mark.EnemyCircleColor);
    }
}

TEST(UIWaypoint, PointsToTheOwnPropertyFromAfar)
{
    OverlayWorld world;
    SceneObject& player = world.Spawn("Characters/Player");
    SceneObject& eye = SceneObject::Create("Eye");
    eye.SetTag("MainCamera");
    eye.AddComponent<Camera>();
    SceneObject& plot = SceneObject::Create("Plot");
    plot.AddComponent("BoxCollider");
    auto& area = plot.AddComponent<PropertyArea>();
    world.RunFrames(2);
    const UIWaypoint& marker = *world.hud.GetComponentInChildren<UIWaypoint>();
    // Puts the eye back on the player on every call, so the offset is measured from both. Some
    // calls below ignore the result and use it just to move the plot and run a frame.
    const auto showsAt = [&](Vector3 way) {
        eye.SetPosition(player.Position());
        plot.SetPosition(player.Position() + way);
        world.RunFrames(1);
        return marker._image->IsEnabled();
    };

    EXPECT_FALSE(showsAt({0, 0, 50}));
    area.isMine = true;
    // The marker appears at a distance of about 11: at 10.9 it is hidden, while at 11.1 it shows,
    // with the distance cut to whole metres.
    EXPECT_FALSE(showsAt({0, 0, 10.9f}));
    EXPECT_TRUE(showsAt({0, 0, 11.1f}));
    EXPECT_EQ(marker._text->text, "Your Property\n<color=#aaa>[11m]</color>");

    const Engine::ScreenInfo& screen = Engine::Display::Screen();
    // A marker held at the edge keeps its centre this far inside the screen. The 88 is in canvas
    // units, hence the scale.
    const float half = 88 * world.hud.GetComponent<Engine::Canvas>()->Scale();
    // Far above the view, so the marker is held at the top edge.
    showsAt({0, 100, 20});
    EXPECT_NEAR(marker.Object().Position().y, static_cast<float>(screen.height) - half, 1);
    // Behind and slightly to the right. A point behind the camera projects mirrored, so without
    // special treatment the marker would land on the left.
    showsAt({5, 0, -20});
    EXPECT_NEAR(marker.Object().Position().x, static_cast<float>(screen.width) - half, 1);

    // Behind the player, but before the camera that follows him.
    showsAt({20, 0, -2});
    // The plot is 2 behind the player but the camera now 5 behind, which leaves the plot 3 in
    // front of the lens. Which side counts as behind must be judged from the camera, not from the
    // player.
    eye.SetPosition(player.Position() + Vector3{0, 0, -5});
    world.RunFrames(1);
    EXPECT_NEAR(marker.Object().Position().x, static_cast<float>(screen.width) - half, 1);
}
