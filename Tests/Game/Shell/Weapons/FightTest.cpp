/*
 * Stages short fights, each in a fresh world, and judges them by health, position, shots counted
 * and money. Bodies are spawned at chosen distances, and the blows and shots come through the
 * game's input, the weapons controller or the guard's own behaviour. Mostly some time passes
 * between setting up and the first input, and the outcome is read only after enough game time has
 * run.
 */
#include "Engine/Physics/Colliders/BoxCollider.h"
#include "Engine/Store/Preferences.h"
#include "Game/Economy/EquippedWeapons.h"
#include "Game/Economy/Wallet.h"
#include "Game/People/PlayerAI.h"
#include "Game/Shell/Character/CharactersController.h"
#include "Game/Shell/Character/Health.h"
#include "Game/Shell/Character/MMAModule.h"
#include "Game/Shell/Weapons/DroppedMoney.h"
#include "Game/Shell/Weapons/Projectile.h"
#include "Game/Shell/Weapons/Weapon.h"
#include "Game/Shell/Weapons/WeaponsController.h"
#include "GameWorld.h"

#include <gtest/gtest.h>

using namespace std::chrono_literals;

namespace {

// The body must have a Health, since the component is used without a check.
Health& HealthOf(SceneObject& body)
{
    return *body.GetComponent<Health>();
}

} // namespace

TEST(Fight, HeldButtonBeatsAPedestrianBeforeHeBeatsThePlayer)
{
    GameWorld world("FlatGround");
    SceneObject& player = world.Spawn("Characters/Player");
    SceneObject& stranger = world.Spawn("Characters/Pedestrian", {0, 0, 1.2f});
    HealthOf(player).UpdateHealth(100);
    stranger.SetEulerAngles({0, 180, 0});
    // Kept idle so that he does not walk off; that he is a boxer two seconds later is his answer
    // to the blows.
    stranger.GetComponent<PlayerAI>()->ForceIdleState(true);
    world.RunFrames(10);
    GameInput::Ins->BeatButtonDown();
    world.Run(2s);
    EXPECT_EQ(stranger.GetComponent<PlayerAI>()->botType, PlayerAI::BotTypeEnum::Boxer);
    world.Run(18s);
    EXPECT_TRUE(HealthOf(stranger).isDeath);
    EXPECT_FALSE(HealthOf(player).isDeath);
    EXPECT_LT(HealthOf(player).currentHealth, 100);
}

TEST(Fight, TenBulletsFellAGuard)
{
    GameWorld world("FlatGround");
    SceneObject& shooter = world.Spawn("Characters/Guard");
    SceneObject& target = world.Spawn("Characters/Pedestrian", {0, 0, 10});
    target.GetComponent<PlayerAI>()->ForceIdle();
    auto& weapons = *shooter.GetComponent<WeaponsController>();
    // A pedestrian has 100 health, so nine bullets leave him 10 and the tenth kills him. The check
    // before each shot would notice a bullet that counts twice.
    weapons.currentWeapon->damage = 10;
    weapons.currentWeapon->BulletSpread = 0;
    world.RunFrames(5);
    for (int shot = 1; shot <= 10; shot++) {
        EXPECT_FALSE(HealthOf(target).isDeath) << shot;
        // Aims from the muzzle, not from the shooter's position, at a point 1 above the target's.
        weapons.ShootBullet((target.Position() + Vector3::Up() - weapons.currentWeapon->Muzzle()).Normalized());
        world.Run(0.3s);
    }
    EXPECT_TRUE(HealthOf(target).isDeath);
}

TEST(Fight, NoBulletPassesAWallAndTheRateOfFireKeepsTime)
{
    for (const double framesPerSecond : {30, 50, 144}) {
        GameWorld world("FlatGround");
        // At 30 frames a second a bullet travels almost five times as far per frame as at 144, and
        // could jump over a wall only 0.2 thick if it were tested just where each frame ends.
        world.SetFrameSeconds(1 / framesPerSecond);
        EquippedWeapons::SetEquipedGunName("pistol");
        SceneObject& player = world.Spawn("Characters/Player");
        SceneObject& behind = world.Spawn("Characters/Pedestrian", {0, 0, 8});
        behind.GetComponent<PlayerAI>()->ForceIdle();
        SceneObject& wall = SceneObject::Create("Wall");
        // Stands between the player at 0 and the pedestrian at 8. With a height of 4 around its
        // centre at 2 it reaches from the ground upwards.
        wall.SetPosition({0, 2, 5});
        wall.AddComponent<Engine::BoxCollider>().SetSize({10, 4, 0.2f});
        world.Run(0.5s);
        GameInput::Ins->ChangelAimInput(true);
        world.Run(0.5s);
        int shots = 0;
        Ref<Projectile> last;
        const double end = Clock::Time() + 3;
        while (Clock::Time() < end) {
            world.RunFrames(1);
            const auto bullets = Engine::Scenes::FindAll<Projectile>();
            // A shot counts when the last bullet in the list is another one than before. The
            // reference is kept across frames without a bullet, so a gap is not taken for a shot.
            if (!bullets.empty() && last != bullets.back()) {
                last = bullets.back();
                shots++;
            }
        }
        // Three seconds must give 9 to 11 shots at each frame rate; the leeway covers where the
        // time span happens to cut the rhythm.
        EXPECT_NEAR(shots, 10, 1) << framesPerSecond;
        EXPECT_EQ(HealthOf(behind).currentHealth, 100);
        EXPECT_TRUE(player.IsActive());
    }
}

TEST(Fight, GuardReactsByDistance)
{
    struct Case {
        float distance;
        bool isHurt;
        bool isFollowed;
    };
    // At 20 the guard shoots, at 50 he comes closer without having hurt the player within the
    // three seconds, and at 95 he does neither.
    for (const auto& [distance, isHurt, isFollowed] : {Case{20, true, false}, {50, false, true}, {95, false, false}}) {
        GameWorld world("FlatGround");
        SceneObject& treasure = SceneObject::Create("Treasure");
        SceneObject& guard = world.Spawn("Characters/Guard");
        guard.GetComponent<PlayerAI>()->protectedObject = treasure;
        SceneObject& player = world.Spawn("Characters/Player", {0, 0, distance});
        HealthOf(player).UpdateHealth(1000);
        world.Run(3s);
        EXPECT_EQ(HealthOf(player).currentHealth < 1000, isHurt) << distance;
        // He starts at 0 with the player straight ahead along z, so more than 3 means that he has
        // followed.
        EXPECT_EQ(guard.Position().z > 3, isFollowed) << distance;
    }
}

TEST(Fight, BodiesCanStrikeAgainAfterAChangeInMidBlow)
{
    GameWorld world("SmallGame");
    world.Run(2s);
    const Ref<Player> first = Player::Instance;
    const auto isStriking = [] { return Player::Instance->mmaModule->IsHitting(); };
    // The button is never released in this test, so each body should go on striking by itself once
    // it is in control.
    GameInput::Ins->BeatButtonDown();
    world.RunFrames(5);
    EXPECT_TRUE(isStriking());
    CharactersController::Ins->SelectCharacter(1);
    EXPECT_NE(Player::Instance, first);
    world.Run(1s);
    bool strikes = false;
    // Between two blows IsHitting may be false, so 50 frames are watched and one hit among them is
    // enough.
    for (int i = 0; i < 50; i++, world.RunFrames(1))
        strikes |= isStriking();
    EXPECT_TRUE(strikes);
    CharactersController::Ins->SelectCharacter(0);
    EXPECT_EQ(Player::Instance, first);
    // This body was left in the middle of a blow, and must not come back still counting as
    // striking.
    EXPECT_FALSE(isStriking());
    strikes = false;
    for (int i = 0; i < 50; i++, world.RunFrames(1))
        strikes |= isStriking();
    EXPECT_TRUE(strikes);
}

TEST(Fight, LootFliesToThePlayerAndCounts)
{
    GameWorld world("FlatGround");
    world.Spawn("Characters/Player");
    // The money lies 3 away from the player and the other piece about 30, so within two seconds
    // only the first is collected.
    world.Spawn("DroppedMoney", {0, 1, 3});
    world.Spawn("DroppedRubin", {30, 1, 0});
    world.Run(2s);
    EXPECT_EQ(Wallet::MoneyAmount(), 35);
    EXPECT_EQ(Wallet::RedDiamondsAmount(), 0);
}
