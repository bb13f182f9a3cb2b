/*
 * Drives the emote wheel through simulated keys, mouse and touch, and checks what the player's
 * body then plays. EmoteWorld starts a screen world and supplies the gestures: PointAt holds the
 * key and moves the pointer, LetGo releases it, and Play does both. The emote begins on release,
 * so the tests look at the wheel between those two steps and at the animator after them. Later
 * tests cover what cancels or cuts short an emote: the centre, Escape, a window, walking, death, a
 * seat and a change of character.
 */
#include "Game/Front/Multiplayer/Emotes/EmoteWheel.h"

#include "Engine/Animation/Animator.h"
#include "Engine/Physics/Character/CharacterController.h"
#include "Engine/Render/Camera.h"
#include "Game/Front/Screens/Menus/SettingsWindow.h"
#include "Game/Town/Shell/Character/CharactersController.h"
#include "Game/Town/Shell/Character/Health.h"
#include "Game/Town/Shell/Character/PlayerInteraction.h"
#include "Game/Town/Vehicles/Seats/VehicleSync.h"
#include "ScreenWorld.h"
#include "UI/Controls/Label.h"

#include <gtest/gtest.h>

using namespace std::chrono_literals;

namespace {

// Screen points with y growing upwards. Measured from Middle, Above is 160 up, Below 340 down and
// 40 to the left, ToTheRight 260 across and 60 up, and ToTheLeft 160 across. The emotes are
// therefore chosen by rough direction, at quite different distances from the centre.
constexpr Vector2 Middle{640, 360}, Above{640, 520}, Below{600, 20}, ToTheRight{900, 420}, ToTheLeft{480, 360};

struct EmoteWorld : ScreenWorld {
    explicit EmoteWorld(const std::string& title = "Brevantor")
        : ScreenWorld(title)
    {
        Start();
    }

    static SceneObject& Body() { return Player::Instance->Object(); }
    static EmoteWheel& Wheel() { return *Body().GetComponent<EmoteWheel>(); }
    static bool CanWalk() { return Body().GetComponent<CharacterController>()->IsEnabled(); }

    // Leaves the key held when it returns, so the caller sees the open wheel. Whoever calls it
    // must follow with LetGo, unless the test wants the key to stay down.
    void PointAt(Vector2 point)
    {
        Input::Press(Key::Q);
        Input::MoveMouse(point);
        RunFrames(4);
    }
    void LetGo()
    {
        Input::Release(Key::Q);
        RunFrames(2);
    }
    void Play(Vector2 point)
    {
        PointAt(point);
        LetGo();
    }
};

} // namespace

TEST(EmoteWheel, PlaysWhatThePointerIsOnWhenTheKeyIsLetGo)
{
    struct Case {
        Vector2 point;
        const char* name;
        int layer;
    };
    EmoteWorld world;
    Animator& animator = *Player::Instance->animator;
    // Taken once before the loop, so a drift that adds up over several emotes would show as well
    // as one from a single emote.
    const Vector3 start = world.Body().Position();
    // The first twice: the pointer need not move.
    for (const auto& [point, name, layer] : {Case{Above, "Wave", 2}, Case{Above, "Wave", 2}, Case{Below, "Dance", 0},
             Case{ToTheRight, "Cheer", 0}, Case{ToTheLeft, "Flex", 2}}) {
        SCOPED_TRACE(name);
        world.PointAt(point);
        EXPECT_TRUE(EmoteWheel::isEmoteWheelActive());
        EXPECT_EQ(world.Wheel().currentEmoteName->Text(), name);
        EXPECT_FALSE(world.Wheel().isPlayingAnimation);
        world.LetGo();
        EXPECT_FALSE(EmoteWheel::isEmoteWheelActive() || world.Wheel().EmoteWheelUi->IsActive());
        // Two seconds in, the emote must still be running; six seconds after the release it must
        // be over. An emote whose length leaves that range breaks one half of this test.
        world.Run(2s);
        EXPECT_TRUE(animator.IsPlaying(name, layer));
        EXPECT_EQ(animator.LayerWeight(layer), 1);
        // An emote on layer 0 replaces the walking animation and so stops the walking. One on
        // layer 2 is laid over it, and the controller stays enabled.
        EXPECT_EQ(world.CanWalk(), layer != 0);
        // The dot product of two unit vectors is -1 when they point straight at each other. Below
        // -0.8 means more than about 143 degrees apart, so the camera looks him in the face.
        EXPECT_LT(Dot(Camera::Main()->Object().Forward(), world.Body().Forward()), -0.8f) << "He shows us his back.";
        world.Run(4s);
        EXPECT_TRUE(animator.IsPlaying("Idle Walk Run Blend") && world.CanWalk());
        // The weight has to return to 0, or the last pose of a layer 2 emote would stay mixed into
        // the walk.
        EXPECT_EQ(animator.LayerWeight(2), 0);
        EXPECT_LT(Distance(world.Body().Position(), start), 0.05f);
    }
}

TEST(EmoteWheel, AFingerTapsTheButtonAndThenTheEmote)
{
    EmoteWorld world;
    // Frames run between the two phases so that the touch is seen to begin before it ends. Both
    // phases use the same point, which makes it a tap and not a drag.
    const auto tap = [&](Vector2 point) {
        Input::SetTouch(0, Engine::TouchPhase::Began, point);
        world.RunFrames(2);
        Input::SetTouch(0, Engine::TouchPhase::Ended, point);
        world.RunFrames(3);
    };
    tap(ScreenWorld::MiddleOf(world.Find("Shortcuts/Emotes")));
    EXPECT_TRUE(EmoteWheel::isEmoteWheelActive());
    EXPECT_TRUE(world.Shows("GameplayWindow/Hub"));
    // The same point that picks Dance with the mouse picks it by touch, and here no key is held:
    // the end of the tap makes the choice.
    tap(Below);
    EXPECT_FALSE(EmoteWheel::isEmoteWheelActive());
    world.Run(1s);
    EXPECT_TRUE(Player::Instance->animator->IsPlaying("Dance"));
    EXPECT_FALSE(world.Shows("GameplayWindow/Hub")) << "it would cover him";
}

TEST(EmoteWheel, TheCentreEscapeAndAWindowThatComesUpPlayNothing)
{
    EmoteWorld world;
    // The pointer rests on an emote first and then goes back to the centre, so an earlier choice
    // that was remembered would be played on release.
    world.PointAt(Above);
    world.Play(Middle);
    EXPECT_FALSE(world.Wheel().isPlayingAnimation);

    world.PointAt(Above);
    // The first pass closes a wheel held open by the key. Its closing click opens the wheel again
    // without the key, which is what the second pass closes. The click of the second pass leaves
    // it open once more, hence the Escape after the loop.
    for (int i = 0; i < 2; i++) { // Held by its key, then opened by its button.
        ASSERT_TRUE(EmoteWheel::isEmoteWheelActive());
        world.Press(Key::Escape);
        world.LetGo();
        EXPECT_FALSE(EmoteWheel::isEmoteWheelActive() || world.Wheel().isPlayingAnimation);
        world.Click("Shortcuts/Emotes");
    }
    world.Press(Key::Escape);

    // The key is still down when the window opens, so the wheel has to close without a release and
    // without playing what the pointer is on.
    world.PointAt(Above);
    world.Open<SettingsWindow>();
    EXPECT_FALSE(EmoteWheel::isEmoteWheelActive() || world.Wheel().isPlayingAnimation);
}

TEST(EmoteWheel, WalkingOffEndsADanceButNotAWave)
{
    // Below picks Dance on layer 0, which walking ends; Above picks Wave on layer 2, which goes on
    // while he walks.
    for (const auto& [point, goesOn] : {std::pair{Below, false}, std::pair{Above, true}}) {
        EmoteWorld world;
        world.Play(point);
        const Vector3 start = world.Body().Position();
        Input::Press(Key::W);
        world.Run(1s);
        EXPECT_EQ(world.Wheel().isPlayingAnimation, goesOn);
        // Both cases must cover the distance, so a dance gives the controller back at once and
        // doesn't hold him until it has finished.
        EXPECT_GT(Distance(world.Body().Position(), start), 4);
    }
}

TEST(EmoteWheel, ADancerWhoDiesOrTakesASeatDoesNotStandUpAgain)
{
    {
        // The inner scope destroys this world before the next one is built, as both use the same
        // static player instance.
        EmoteWorld world;
        world.Play(Below);
        Player::Instance->healthModule->TakeDamage(1e6f, AttackType::Gun, Vector3::Forward(), false);
        world.Run(1s);
        EXPECT_FALSE(world.Wheel().isPlayingAnimation || world.CanWalk());
        EXPECT_FALSE(Player::Instance->animator->IsPlaying("Idle Walk Run Blend"));
    }
    EmoteWorld world;
    SceneObject& car = world.Spawn("Vehicles/Cars/Hatchback", {3, 0, 0});
    world.Play(Below);
    Player::Instance->playerInteraction->GetInVehicle(*car.GetComponent<VehicleSync>());
    // Longer than the six seconds after which an emote is over in the first test, so the end of
    // the dance falls within this run. It must not enable the controller or bring back the idle
    // pose for someone who is seated.
    world.Run(7s);
    EXPECT_TRUE(Player::Instance->animator->IsPlaying("Seated1"));
    EXPECT_FALSE(world.CanWalk());
    world.PointAt(Above);
    EXPECT_FALSE(EmoteWheel::isEmoteWheelActive());
}

TEST(EmoteWheel, ABodyThatWasPutAwayWhileItDancedCanWalkAgain)
{
    EmoteWorld world;
    world.Play(Below);
    CharactersController::Ins->SelectCharacter(1);
    // Two frames are far shorter than the dance, so it can't have ended by itself. Putting the
    // body away has to end it, or the controller would still be disabled on return.
    world.RunFrames(2);
    CharactersController::Ins->SelectCharacter(0);
    world.RunFrames(2);
    EXPECT_TRUE(world.CanWalk() && Player::Instance->animator->IsPlaying("Idle Walk Run Blend"));
}

TEST(EmoteWheel, OpensInTheOtherTitles)
{
    for (const char* title : {"Farrowind", "Glenmorvy"}) {
        EmoteWorld world(title);
        world.Play(Above);
        EXPECT_TRUE(world.Wheel().isPlayingAnimation) << title;
    }
}
