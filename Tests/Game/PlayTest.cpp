/*
 * Plays the small game in one go through keys and mouse: a walk to a townsman, blows, loot, a
 * guard shot from afar, death, and going on as somebody else. The helpers ask for the current
 * player each time, so they also work after the change of character. Each part builds on the state
 * the last one left, so their order matters.
 */
#include "Engine/Input/Input.h"
#include "Game/Base/Economy/EquippedWeapons.h"
#include "Game/Base/Economy/Wallet.h"
#include "Game/Town/People/PlayerAI.h"
#include "Game/Town/Shell/Character/CharactersController.h"
#include "Game/Town/Shell/Character/Health.h"
#include "Game/Town/Shell/Weapons/DroppedMoney.h"
#include "GameWorld.h"

#include <gtest/gtest.h>

using namespace std::chrono_literals;
using Engine::Input;
using Engine::Key;
using Engine::MouseButton;

namespace {

SceneObject& Body()
{
    return Player::Instance->Object();
}

// Walks there by the keys alone, as a person would: turns on the spot, then goes straight ahead.
void WalkTo(TestWorld& world, Vector3 goal, float distance)
{
    // Ends after 3000 frames even if the body is stuck somewhere; the check at the end then fails.
    for (int i = 0; i < 3000 && Distance(Body().Position().Flat(), goal.Flat()) > distance; i++) {
        const Vector3 way = (goal - Body().Position()).Flat();
        const float turn = Engine::SignedAngle(Body().Forward(), way, Vector3::Up());
        const auto hold = [](Key key, bool held) { held ? Input::Press(key) : Input::Release(key); };
        // Within 4 degrees neither turning key is held, which keeps the body from swinging to and
        // fro. At 90 degrees it only turns, at 10 it turns and walks, at 2 it only walks.
        hold(Key::A, turn < -4);
        hold(Key::D, turn > 4);
        hold(Key::W, std::abs(turn) < 20);
        world.RunFrames(1);
    }
    // A key left pressed would go on steering the body in the next part.
    for (const Key key : {Key::A, Key::D, Key::W})
        Input::Release(key);
    world.RunFrames(2);
    EXPECT_LE(Distance(Body().Position().Flat(), goal.Flat()), distance + 0.3f);
}

void TurnTo(TestWorld& world, const SceneObject& target)
{
    // Sets the rotation directly, without keys. The direction is flattened so that the body stays
    // upright when the target stands higher or lower.
    Body().SetRotation(Quaternion::LookRotation((target.Position() - Body().Position()).Flat()));
    world.RunFrames(1);
}

} // namespace

TEST(Play, WalkBeatShootCollectDieBeginAgainAndChange)
{
    GameWorld world;
    EquippedWeapons::SetEquipedGunName("pistol");
    Engine::Scenes::Load("SmallGame");
    world.Run(2s);

    // One of the townspeople gets blows until he lies.
    SceneObject& stranger = *Engine::Scenes::FindObject("Greta");
    const Ref<Health> strangersHealth = stranger.GetComponent<Health>();
    // At most 30 blows of a second each. The walk is repeated before each one, since the stranger
    // may have moved.
    for (int i = 0; i < 30 && strangersHealth && !strangersHealth->isDeath; i++) {
        WalkTo(world, stranger.Position(), 1.3f);
        TurnTo(world, stranger);
        Player::Instance->healthModule->currentHealth = 100; // He strikes back, and so may others.
        Input::Press(Key::Space);
        world.Run(1s);
        Input::Release(Key::Space);
        // The frame between release and the next press lets the game see the key as up.
        world.RunFrames(1);
    }
    ASSERT_TRUE(strangersHealth);
    EXPECT_TRUE(strangersHealth->isDeath);
    EXPECT_FALSE(Player::Instance->healthModule->isDeath);
    // Plenty for the fight with the guard, yet far below the 1e6 of damage that later has to kill
    // the player.
    Player::Instance->healthModule->UpdateHealth(10000);

    // What he left is picked up by walking there.
    if (const auto* loot = Engine::Scenes::FindFirst<Pickup>())
        WalkTo(world, loot->Object().Position(), 0.5f);
    world.Run(1s);
    EXPECT_FALSE(Engine::Scenes::FindFirst<Pickup>());

    // The guard falls to the pistol from afar.
    SceneObject& guard = *Engine::Scenes::FindObject("Guard");
    WalkTo(world, {20, 0, 0}, 1);
    for (int i = 0; i < 60 && !guard.GetComponent<Health>()->isDeath; i++) {
        TurnTo(world, guard);
        Input::Press(MouseButton::Right);
        world.Run(1s);
        Input::Release(MouseButton::Right);
        world.RunFrames(3);
    }
    EXPECT_TRUE(guard.GetComponent<Health>()->isDeath);

    // Death brings everything back; then somebody else plays on.
    Player::Instance->healthModule->TakeDamage(1e6f, AttackType::Gun, {}, false);
    world.Run(6s);
    EXPECT_FALSE(Player::Instance->healthModule->isDeath);
    // Looked up again by name, because the body beaten earlier may not be the one that stands here
    // after the new beginning.
    EXPECT_FALSE(Engine::Scenes::FindObject("Greta")->GetComponent<Health>()->isDeath);
    const int before = CharactersController::ChoosedCharacter();
    CharactersController::Ins->SelectCharacter(before + 1);
    world.RunFrames(2);
    EXPECT_NE(CharactersController::ChoosedCharacter(), before);
    WalkTo(world, {-40, 0, 0}, 1);
    EXPECT_EQ(world.problems, std::vector<std::string>());
}
